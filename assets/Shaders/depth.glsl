// Shadows: common.glsl draws them by itself.
