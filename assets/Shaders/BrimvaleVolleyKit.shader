name Brimvale/Volley Kit
program athlete
queue 2000
set _Stuff 3
set _Smoothness 0.14
