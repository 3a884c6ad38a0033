program unlit
queue 3000
blend add
depth test
cull off
set ROUND 1
set _Color 1 0.82 0.55 0.22
