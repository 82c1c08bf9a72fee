_MainTex: white
_Noise: white
_Strength: 0.3
--- paint
vec4 Paint() {
    float noise = texture(_Noise, _Noise_placement.xy + fract(uv1) * _Noise_placement.zw).r;
    return texture(_MainTex, uv0) * color * vec4(vec3(1.0 - noise * _Strength), 1.0);
}
