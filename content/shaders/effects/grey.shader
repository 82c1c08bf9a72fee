_MainTex: white
--- paint
vec4 Paint() {
    vec4 seen = texture(_MainTex, uv0) * color;
    return vec4(vec3(dot(seen.rgb, vec3(0.3, 0.59, 0.11))), seen.a);
}
