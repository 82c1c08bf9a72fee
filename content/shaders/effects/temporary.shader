_MainTex: white
_Temporary: white
--- paint
// The picture shows where the pass has drawn red; uv1 goes from 0 to 1 across it.
vec4 Paint() { return texture(_MainTex, uv0) * color * texture(_Temporary, uv1).r; }
