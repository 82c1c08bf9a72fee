_MainTex: white
_AnimationTex: white
_AddBlendFactor: 0
_Weather: number
--- place
// The normal holds speed, intensity and shear.
void Place() {
    uv0.x = uv0.x * mix(normal.z, 1.0, uv0.y) + fract(normal.x * _Weather);
    color *= normal.y;
    color.a *= 1.0 - _AddBlendFactor; // light without alpha is added
}
--- paint
vec4 Paint() {
    float noise = texture(_AnimationTex, _AnimationTex_placement.xy + fract(uv0) * _AnimationTex_placement.zw).r;
    return color * (texture(_MainTex, uv1).a * noise);
}
