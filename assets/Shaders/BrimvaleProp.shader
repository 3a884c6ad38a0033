program lit
queue 2000
set _MapStrength 1
set _Lamps 8 8 8 0
