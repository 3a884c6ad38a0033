name Brimvale/Athlete Rim
program rim
queue 2450
blend add
depth test
