program unlit
queue 2990
blend darken
depth test
cull off
