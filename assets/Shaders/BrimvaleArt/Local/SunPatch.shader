program daylight
queue 2970
blend add
depth test
cull off
set PATCH 1
set _Strength 0.26
