program lit
queue 2000
set _MapStrength 1
