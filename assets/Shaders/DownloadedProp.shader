name Brimvale/Downloaded prop
program lit
queue 2000
