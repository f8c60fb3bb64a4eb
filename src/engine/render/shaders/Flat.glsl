// Pictures that no light falls on: what a canvas shows, sprites, lines, particles. Colours are computed in mediump, which
// is faster on phones; coordinates need highp.
#include "Common.glsl"

uniform vec4 _Color;  // = 1 1 1 1
#ifdef TEXTURED
uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST;  // = 1 1 0 0
#endif
#ifdef CLIPPED
uniform vec4 _Clip;  // left, bottom, right, top
#endif
#ifdef FADED
uniform vec4 _FadeArea;  // left, bottom, right, top
uniform vec4 _Fade;      // width of the fade on each of these sides
#endif
#if defined(CLIPPED) || defined(FADED)
VARYING vec2 clipPoint;
#endif
#ifdef DISTANCES
uniform highp sampler2D _CameraDepthTexture;  // depth of the solid things
uniform vec4 _DepthScale;                     // distance = x / (depth - y)
#endif
VARYING vec2 place;
VARYING mediump vec4 ink;  // colour, multiplied by its opacity

#ifdef VERTEX
void FlatVertex() {
    gl_Position = _ViewProjection * vec4(WorldPoint(), 1.0);
    vec4 mixed = color * tint * _Color;
    ink = vec4(mixed.rgb * mixed.a, mixed.a);
    place = uv;
#ifdef TEXTURED
    place = uv * _MainTex_ST.xy + _MainTex_ST.zw;
#endif
#if defined(CLIPPED) || defined(FADED)
    clipPoint = position.xy;
#endif
}
#else
mediump vec4 Picture(vec2 at) {
#ifdef TEXTURED
    return texture(_MainTex, at);
#else
    return vec4(1.0);
#endif
}

void Show(mediump vec4 result) {
#ifdef DISTANCES
    // The picture fades near solid things; otherwise there would be a hard edge where both meet.
    float behind = _DepthScale.x / (texelFetch(_CameraDepthTexture, ivec2(gl_FragCoord.xy), 0).r - _DepthScale.y);
    result *= clamp((behind - 1.0 / gl_FragCoord.w) * 2.0, 0.0, 1.0);
#endif
#ifdef CLIPPED
    if (any(lessThan(clipPoint, _Clip.xy)) || any(greaterThan(clipPoint, _Clip.zw))) discard;
#endif
#ifdef FADED
    vec4 inside = vec4(clipPoint - _FadeArea.xy, _FadeArea.zw - clipPoint);
    vec4 shown = clamp(inside / max(_Fade, 0.001), 0.0, 1.0);
    result *= shown.x * shown.y * shown.z * shown.w;
#endif
#ifdef MASK
    if (result.a < 0.5) discard;
#endif
    pixel = result;
}
#endif
