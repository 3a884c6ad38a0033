program outside
queue 2400
set _Heights 2 14
