program outside
queue 2400
