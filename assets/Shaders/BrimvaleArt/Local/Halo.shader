program airlight
queue 3000
blend add
depth test
cull off
set HALO 1
set _Color 1 0.78 0.48 1
set _Strength 0.26
