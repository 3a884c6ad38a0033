name Brimvale/Ball
program ball
queue 2000
