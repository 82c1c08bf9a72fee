_MainTex: white
_Noise: white
_Traction: -14.23
_Turbulence: 1.7
_Range: 0.4
_Range2: 0.2
_Power: 0.578
_Time: vector
--- paint
// The picture's alpha is the heat; uv1 goes from 0 to 1 across it.
vec4 Paint() {
    vec2 rising = uv1 * _Turbulence * 0.5 + vec2(0.0, fract(_Traction * _Time.x));
    float heat = texture(_MainTex, uv0).a - texture(_Noise, _Noise_placement.xy + fract(rising) * _Noise_placement.zw).r * uv1.y * _Power;
    vec3 flame = mix(vec3(0.93, 0.42, 0.36), vec3(1.0, 0.75, 0.29), smoothstep(_Range, _Range + 0.1, heat));
    return vec4(flame, 1.0) * smoothstep(_Range2, _Range2 + 0.05, heat) * color;
}
