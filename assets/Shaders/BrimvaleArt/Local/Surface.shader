program lit
queue 2000
