blend: one one
_MainTex: white
--- place
void Place() { uv0 = _MainTex_placement.xy + uv0 * _MainTex_placement.zw; }
--- paint
vec4 Paint() { return texture(_MainTex, uv0) * color; }
