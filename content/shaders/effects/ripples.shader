_MainTex: white
_NormalMask: white
_NormalMap: white
_Time: vector
--- place
flat out vec4 light, light_color;
flat out vec2 power;
vec4 Unpacked(float number) { return vec4(ivec4(int(number)) >> ivec4(0, 6, 12, 18) & 63); }
void Place() {
    if (tangent.z == 0.0) tangent = vec4(0.0, 0.0, 1.0, 1.0); // the effect is off, and has written nothing
    vec4 motion = Unpacked(uv3.y);
    light = Unpacked(uv3.x) / 63.0;
    light_color = Unpacked(uv4.x) / 63.0;
    power = motion.zw / 63.0 * 0.25 * tangent.zw;
    vec2 speed = (motion.xy - 31.0) / 32.0; // no speed is packed as 31
    uv2 = (uv0 - tangent.xy) / tangent.zw + fract(uv2 + speed * _Time.y);
}
--- paint
flat in vec4 light, light_color;
flat in vec2 power;
vec4 Paint() {
    float mask = abs(light.w - texture(_NormalMask, uv1).r);
    vec2 bump = texture(_NormalMap, _NormalMap_placement.xy + fract(uv2) * _NormalMap_placement.zw).xy * 2.0 - 1.0;
    vec4 seen = texture(_MainTex, clamp(uv0 + bump * power * mask, tangent.xy, tangent.xy + tangent.zw));
    float crest = smoothstep(1.0 - light.x, 1.001 - light.x + light.y, bump.y * 0.5 + 0.5);
    seen.rgb = mix(seen.rgb, light_color.rgb * seen.a, crest * light.z * light_color.a * mask);
    return seen * color;
}
