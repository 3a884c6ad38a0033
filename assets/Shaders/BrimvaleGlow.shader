program unlit
queue 3000
blend add
depth test
cull off
