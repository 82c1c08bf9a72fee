_MainTex: white
_Pattern: white
_Scroll: white
--- paint
// Atlases do not repeat, so what scrolls is the offset of "_Scroll", which has no picture.
vec4 Paint() {
    vec2 place = _Pattern_placement.xy + fract(uv1 + _Scroll_placement.xy) * _Pattern_placement.zw;
    return texture(_Pattern, place) * texture(_MainTex, uv0).a * texture(_Scroll, uv1) * color;
}
