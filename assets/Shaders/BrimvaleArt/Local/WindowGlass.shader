program unlit
queue 2950
blend alpha
depth test
cull off
set _Color 0.6 0.72 0.85 0.06
