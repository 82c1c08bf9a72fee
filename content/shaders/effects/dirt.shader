_MainTex: white
_Dirt: white
--- paint
// uv2 holds the brightness of the dirt and the softness of its edge; neither, while the effect is off.
vec4 Paint() {
    float dirt = texture(_Dirt, _Dirt_placement.xy + fract(uv1) * _Dirt_placement.zw).r;
    float covered = uv2 == vec2(0.0) ? 0.0 : smoothstep(0.5 - uv2.y / 2.0, 0.501 + uv2.y / 2.0, dirt);
    vec4 clean = texture(_MainTex, uv0) * color;
    return mix(clean, vec4(vec3(0.45, 0.33, 0.22) * uv2.x, 1.0) * clean.a, covered);
}
