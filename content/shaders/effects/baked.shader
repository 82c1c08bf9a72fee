_MainTex: white
_AlphaTex: white
--- paint
vec4 Paint() {
#ifdef ETC1_EXTERNAL_ALPHA
    return vec4(texture(_MainTex, uv0).rgb, 1.0) * texture(_AlphaTex, uv0).r * color;
#else
    return texture(_MainTex, uv0) * color;
#endif
}
