name Brimvale/Imported Kit
program body
queue 2000
set _Smoothness 0.35
