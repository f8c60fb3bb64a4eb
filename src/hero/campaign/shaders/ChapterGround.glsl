// The land of the campaign: its own colour, drier and wetter from place to place.
#pragma name "Campaign/Ground"
#pragma blend solid
#include "Common.glsl"
#include "Light.glsl"

uniform highp sampler2DArray _Patterns;
VARYING vec2 place;
VARYING vec3 ground;
VARYING vec4 light;  // w: how much a shadow takes away
#ifdef SHADOWS
VARYING vec3 shadowPlace;
#endif

#ifdef VERTEX
void main() {
    vec3 point = WorldPoint();
    vec3 facing = WorldNormal();
    gl_Position = _ViewProjection * vec4(point, 1.0);
    place = point.xz + _CameraPosition.xz;
    ground = (color * tint).rgb;
    vec3 sunlight = _SunColor * kvLightColor.rgb * SunAmount(facing);
    light.rgb = Ambient(facing) + sunlight;
    light.w = SunPart(sunlight, light.rgb);
#ifdef SHADOWS
    shadowPlace = (_ToShadow * vec4(point, 1.0)).xyz;
#endif
}
#else
const float kSoil = 9.0;  // the layer of the patterns

void main() {
    vec2 broad = texture(_Patterns, vec3(place * 0.023, kSoil)).rg;
    vec2 near = texture(_Patterns, vec3(place.yx * 0.11, kSoil)).rg;
    float dry = smoothstep(0.34, 0.62, broad.r + (near.g - 0.5) * 0.25);
    vec3 shown = ground * mix(vec3(0.62, 0.78, 0.86), vec3(1.16, 1.06, 0.84), dry);
    shown = mix(shown, ground.brg, 0.22 * smoothstep(0.58, 0.72, near.r * 0.45 + broad.g * 0.6));
    shown *= (0.84 + 0.34 * near.r) * light.rgb;
#ifdef SHADOWS
    shown = Shaded(shown, shadowPlace, light.w);
#endif
    pixel = vec4(shown, 1.0);
}
#endif
