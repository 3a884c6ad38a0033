program airlight
queue 3010
blend add
depth test
cull off
