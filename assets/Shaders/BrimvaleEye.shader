name Brimvale/Eye
program eye
queue 2000
set _Smoothness 0.9
