_MainTex: white
_OutlineOffset: 0.05
_BlackAndWhite: 1
_OutlineColor: 1 1 1 1
_ContentColor: 1 1 1 1
--- paint
float AlphaTowards(float x, float y) {
    vec2 low = _MainTex_placement.xy, size = _MainTex_placement.zw;
    return texture(_MainTex, clamp(uv0 + vec2(x, y) * _OutlineOffset * size, low, low + size)).a;
}
vec4 Paint() {
    vec4 content = texture(_MainTex, uv0);
    content.rgb = mix(content.rgb, vec3(dot(content.rgb, vec3(0.3, 0.59, 0.11))), _BlackAndWhite);
    content *= vec4(_ContentColor.rgb, 1.0) * _ContentColor.a;
    float around = max(max(AlphaTowards(1.0, 0.0), AlphaTowards(-1.0, 0.0)), max(AlphaTowards(0.0, 1.0), AlphaTowards(0.0, -1.0)));
    return (content + vec4(_OutlineColor.rgb, 1.0) * _OutlineColor.a * around * (1.0 - content.a)) * color;
}
