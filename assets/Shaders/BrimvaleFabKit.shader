name Brimvale/Fab Kit
program athlete
queue 2000
set _Stuff 4
set _Smoothness 0.1
