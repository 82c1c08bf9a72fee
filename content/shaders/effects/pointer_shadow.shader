_MainTex: white
_Vec0: -400 -400 0 0
_Vec1: -400 -400 0 0
_Vec2: -400 -400 0 0
_Vec3: -400 -400 0 0
_Vec4: -400 -400 0 0
_Vec5: -400 -400 0 0
_Vec6: -400 -400 0 0
_Vec7: -400 -400 0 0
_Vec10: 540 1920 0 0
_Length: 14
--- paint
// The finger is a light, _Vec10, and there can be eight more; one that is left of the screen is out. For overlay
// canvases, whose units of the world are pixels.
vec2 AwayFrom(vec4 light) { return light.x < 0.0 ? vec2(0.0) : normalize(position.xy - light.xy + 0.001); }
vec4 Paint() {
    vec2 sum = AwayFrom(_Vec10) + AwayFrom(_Vec0) + AwayFrom(_Vec1) + AwayFrom(_Vec2) + AwayFrom(_Vec3) +
               AwayFrom(_Vec4) + AwayFrom(_Vec5) + AwayFrom(_Vec6) + AwayFrom(_Vec7);
    vec2 up = vec2(1.0, sign(dFdy(position.y))); // the frame's rows run downward
    vec2 away = sum / max(length(sum), 1.0) * up * _Length;
    vec2 caster = uv0 - dFdx(uv0) * away.x - dFdy(uv0) * away.y;
    vec2 low = _MainTex_placement.xy;
    float shadow = texture(_MainTex, clamp(caster, low, low + _MainTex_placement.zw)).a * 0.35 * color.a;
    vec4 content = texture(_MainTex, uv0) * color;
    return content + vec4(0.0, 0.0, 0.0, shadow) * (1.0 - content.a);
}
