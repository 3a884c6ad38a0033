name Brimvale/Fab Kit
program fabkit
queue 2000
set _Smoothness 0.1
