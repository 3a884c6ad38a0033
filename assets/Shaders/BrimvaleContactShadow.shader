program unlit
queue 2980
blend alpha
depth test
cull off
set _Density 2.2
