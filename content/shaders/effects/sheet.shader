blend: one _BlendDest
_MainTex: white
_BlendDest: 10
_Speed: 12
_StartTime: 0
_PrevAnimTime: 0
_CountX: 1
_CountY: 1
_PlayMode: 0
_LinePos: 0
_Time: vector
--- place
void Place() {
    vec2 grid = max(vec2(_CountX, _CountY), 1.0);
    float played = fract((_Time.x - _StartTime) * _Speed + _PrevAnimTime);
    float frame = _PlayMode < 0.5 ? min(floor(played * grid.x * grid.y), grid.x * grid.y - 1.0) : _LinePos;
    float row = floor((frame + 0.5) / grid.x);
    vec2 cell = vec2(frame - row * grid.x, grid.y - 1.0 - row);
    uv0 = _MainTex_placement.xy + (cell + uv0) / grid * _MainTex_placement.zw;
}
--- paint
vec4 Paint() { return texture(_MainTex, uv0) * color; }
