program unlit
queue 3000
blend alpha
depth test
cull off
