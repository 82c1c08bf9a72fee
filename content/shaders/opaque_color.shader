blend: one zero
--- paint
vec4 Paint() { return color; }
