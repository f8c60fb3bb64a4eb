// Included by the shaders of all grounds: soil without visible repetition, with the scene's light and shadows.
#include "Common.glsl"
#include "Light.glsl"

uniform highp sampler2DArray _Patterns;
VARYING vec4 light;  // w: share of the light that a shadow takes away
#ifdef SHADOWS
VARYING vec3 shadowPlace;
#endif

#ifdef VERTEX
// Sets the vertex's place on the screen and its light, for a surface with this normal. Returns its x and z in the
// world.
vec2 PlaceGround(vec3 facing) {
    vec3 point = WorldPoint();
    gl_Position = _ViewProjection * vec4(point, 1.0);
    vec3 sunlight = _SunColor * kvLightColor.rgb * SunAmount(facing);
    light.rgb = Ambient(facing) + sunlight;
    light.w = SunPart(sunlight, light.rgb);
#ifdef COVERED
    light.rgb *= kvDusk.rgb;
#endif
#ifdef SHADOWS
    shadowPlace = (_ToShadow * vec4(point, 1.0)).xyz;
#endif
    return point.xz + _CameraPosition.xz;
}
#else
vec2 Soil(vec2 place) { return texture(_Patterns, vec3(place, 9.0)).rg; }

#ifdef COVERED
// Covers the ground, for example with snow. It lies thicker where `uneven` is higher; that is about 0.5.
vec3 Covered(vec3 color, float uneven) {
    return mix(color, kvCover.rgb, kvCover.a * smoothstep(0.2, 0.55, uneven));
}
#endif

vec3 Lit(vec3 color) {
    color *= light.rgb;
#ifdef SHADOWS
    color = Shaded(color, shadowPlace, light.w);
#endif
    return color;
}
#endif
