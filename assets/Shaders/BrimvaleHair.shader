name Brimvale/Hair
program athlete
queue 2000
set _Stuff 1
set _Smoothness 0.45
