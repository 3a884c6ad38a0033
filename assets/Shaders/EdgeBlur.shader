program edgeblur
depth off
cull off
