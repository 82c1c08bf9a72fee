_MainTex: white
_Speed: 20
_ForceX: 0
_ForceY: 0
_PivotX: 0.5
_PivotY: 0
_DirectX: 0
_DirectY: 1
_MirrorX: 1
_MirrorY: 1
_Weather: number
--- place
// Only the corners move, so that it costs no more than a plain picture.
void Place() {
    if (tangent.z == 0.0) return; // a sprite that was given another size has lost its channels
    vec2 in_sprite = (uv0 - tangent.xy) / tangent.zw;
    float from_pivot = dot(in_sprite - vec2(_PivotX, _PivotY), vec2(_DirectX, _DirectY));
    position.xy += vec2(_ForceX * _MirrorX, _ForceY * _MirrorY) * sin(_Weather * _Speed) * from_pivot;
}
--- paint
vec4 Paint() { return texture(_MainTex, uv0) * color; }
