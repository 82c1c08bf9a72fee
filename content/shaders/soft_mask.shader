_Screen: 1080 1920 0 0
_Vec0: -200 0 0 0
_Vec1: -200 0 0 0
_Vec2: -200 0 0 0
_Vec3: -200 0 0 0
_IsCircle0: 0
_IsCircle1: 0
_IsCircle2: 0
_IsCircle3: 0
_circleAlphaMin: 0
_circleAlphaMax: 0.01
_squareAlphaMin: 0
_squareAlphaMax: 0.01
--- paint
// The shade of a tutorial step, with up to four soft holes. It covers the screen; a hole's place is in pixels, and one
// that is left of the screen is out. A size of 50 reaches half the screen's width from the middle.
float Dark(vec4 hole, float is_circle) {
    if (hole.x < -100.0) return 1.0;
    vec2 way = abs(uv0 * _Screen.xy - hole.xy) * 100.0 / _Screen.x;
    return is_circle > 0.5 ? smoothstep(_circleAlphaMin, _circleAlphaMax, length(way))
                           : smoothstep(_squareAlphaMin, _squareAlphaMax, max(way.x, way.y));
}
vec4 Paint() {
    return color * Dark(_Vec0, _IsCircle0) * Dark(_Vec1, _IsCircle1) * Dark(_Vec2, _IsCircle2) * Dark(_Vec3, _IsCircle3);
}
