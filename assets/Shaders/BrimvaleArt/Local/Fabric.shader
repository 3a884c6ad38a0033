name Brimvale/Local Fabric
program cloth
queue 2000
