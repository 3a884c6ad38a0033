program airlight
queue 2970
blend add
depth test
cull off
set PATCH 1
set _Strength 0.36
set _Color 1 0.78 0.5 1
