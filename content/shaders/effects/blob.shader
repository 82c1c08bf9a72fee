_MainTex: white
--- paint
vec4 Paint() { return color * smoothstep(0.0, 1.0, texture(_MainTex, uv0).a); }
