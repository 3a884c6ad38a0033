name Brimvale/Imported Kit
program athlete
queue 2000
set _Stuff 0
set _Smoothness 0.35
