// The plain of the city: moss, meadows and lichen, paved ways, and bare earth round the plots.
#pragma name "City/Ground"
#pragma blend solid
#include "Common.glsl"
#include "Light.glsl"

uniform vec4 _Moss;     // = 0.30 0.47 0.42 1
uniform vec4 _Meadow;   // = 0.47 0.62 0.43 1
uniform vec4 _Lichen;   // = 0.55 0.47 0.62 1
uniform vec4 _Earth;    // = 0.62 0.53 0.43 1
uniform vec4 _Paving;   // = 0.67 0.645 0.585 1
uniform sampler2D _Map;  // how deep inside a way, and a plot, each place lies; half at the edge
uniform vec4 _MapPlace;
uniform highp sampler2DArray _Patterns;
VARYING vec2 place;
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
    vec3 sunlight = _SunColor * kvLightColor.rgb * SunAmount(facing);
    light.rgb = Ambient(facing) + sunlight;
    light.w = SunPart(sunlight, light.rgb);
#ifdef SHADOWS
    shadowPlace = (_ToShadow * vec4(point, 1.0)).xyz;
#endif
}
#else
const float kPaving = 4.0, kSoil = 9.0;  // the layers of the patterns
const float kMetres = 4.0;               // what the map tells from the darkest to the lightest

void main() {
    vec2 broad = texture(_Patterns, vec3(place * 0.017, kSoil)).rg;
    vec2 near = texture(_Patterns, vec3(place.yx * 0.11, kSoil)).rg;
    float fine = near.g - 0.5;
    vec3 color = mix(_Moss.rgb, _Meadow.rgb, smoothstep(0.38, 0.6, broad.r + fine * 0.2));
    color = mix(color, _Lichen.rgb, 0.55 * smoothstep(0.6, 0.72, near.r * 0.45 + broad.g * 0.6));
    color *= 0.86 + 0.3 * near.r;

    vec2 inside = (texture(_Map, place * _MapPlace.xy + _MapPlace.zw).rg - 0.5) * kMetres;
    float foot = smoothstep(-1.2, 0.2, inside.y + fine * 1.4) * smoothstep(1.6, 0.4, inside.y);  // of what is built
    float bare = max(smoothstep(-1.1, 0.1, inside.x + fine * 1.3), foot);
    color = mix(color, _Earth.rgb * (0.8 + 0.4 * near.r), bare * 0.85);
    color *= 1.0 - 0.35 * foot;  // little light reaches it
    float way = inside.x + fine * 0.08;
    if (way > -0.1) {
        vec3 paved = _Paving.rgb * texture(_Patterns, vec3(place * 0.5, kPaving)).r * 2.0;
        paved *= 1.0 - 0.3 * smoothstep(0.16, 0.02, way);  // the kerb
        color = mix(color, paved, smoothstep(-0.02, 0.03, way));
    }

    color *= light.rgb;
#ifdef SHADOWS
    color = Shaded(color, shadowPlace, light.w);
#endif
#ifdef FOG
    color = Fogged(color);
#endif
    pixel = vec4(color, 1.0);
}
#endif
