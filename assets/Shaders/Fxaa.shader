program fxaa
depth off
cull off
