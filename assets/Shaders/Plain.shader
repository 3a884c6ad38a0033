program unlit
queue 2000
