name Brimvale/Ball panel
program ball
queue 2000
set _Modelled 1
