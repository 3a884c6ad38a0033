program puff
queue 2985
blend alpha
depth test
cull off
