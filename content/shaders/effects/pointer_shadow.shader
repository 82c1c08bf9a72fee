_MainTex: white
_Vec10: 540 1920 0 0
_Length: 14
--- paint
// The light is the finger. For overlay canvases, whose units of the world are pixels.
vec4 Paint() {
    vec2 up = vec2(1.0, sign(dFdy(position.y))); // the frame's rows run downward
    vec2 away = normalize(position.xy - _Vec10.xy + 0.001) * up * _Length;
    vec2 caster = uv0 - dFdx(uv0) * away.x - dFdy(uv0) * away.y;
    vec2 low = _MainTex_placement.xy;
    float shadow = texture(_MainTex, clamp(caster, low, low + _MainTex_placement.zw)).a * 0.35 * color.a;
    vec4 content = texture(_MainTex, uv0) * color;
    return content + vec4(0.0, 0.0, 0.0, shadow) * (1.0 - content.a);
}
