name Brimvale/Volley Kit
program volleykit
queue 2000
set _Smoothness 0.14
