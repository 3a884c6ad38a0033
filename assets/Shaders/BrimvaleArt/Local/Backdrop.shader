program outside
queue 2400
set _Heights 3 12
