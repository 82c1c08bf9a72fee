blend: one zero
_MainTex: white
--- paint
vec4 Paint() { return texture(_MainTex, uv0) * color; }
