program puff
queue 3000
blend alpha
depth test
cull off
