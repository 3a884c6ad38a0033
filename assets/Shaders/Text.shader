program unlit
queue 3000
blend alpha
depth off
cull off
