program smaa
depth off
cull off
