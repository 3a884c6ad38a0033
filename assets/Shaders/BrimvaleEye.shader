name Brimvale/Eye
program athlete
queue 2000
set _Stuff 2
set _Smoothness 0.9
