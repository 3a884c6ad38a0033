program cloth
queue 2900
blend alpha
depth test
set INK 1
set _NormalStrength 0.55
