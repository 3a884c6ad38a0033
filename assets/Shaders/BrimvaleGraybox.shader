name Brimvale/Graybox
program lit
queue 2000
