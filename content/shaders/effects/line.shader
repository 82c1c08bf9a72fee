_MainTex: white
_Factor: -1
--- place
void Place() {
    uv0 = _MainTex_placement.xy + uv0 * _MainTex_placement.zw;
    color.a *= clamp(-_Factor, 0.0, 1.0); // light without alpha is added
}
--- paint
vec4 Paint() { return texture(_MainTex, uv0) * color; }
