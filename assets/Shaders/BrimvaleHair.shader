name Brimvale/Hair
program hair
queue 2000
set _Smoothness 0.45
