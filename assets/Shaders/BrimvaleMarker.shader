program marker
queue 2990
blend alpha
depth test
cull off
