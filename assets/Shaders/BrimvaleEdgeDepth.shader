name Brimvale/Edge depth
program edgedepth
queue 2995
blend keep
