name Brimvale/Ball panel
program ball
queue 2000
set _Modelled 1
set _Glow 0.6
