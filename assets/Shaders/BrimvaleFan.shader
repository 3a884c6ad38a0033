name Brimvale/Fan
program fan
queue 2000
