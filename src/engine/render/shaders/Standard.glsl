// Solid things: coloured, softly lit, with a bright rim against what is behind them.
#include "Common.glsl"
#include "Light.glsl"

uniform vec4 _Color;  // = 1 1 1 1
uniform vec4 _Side;   // = 1 1 1 1    colour by which all but skin is multiplied, so that a fighter's side can be told
uniform vec4 _Edge;   // = 0 0 0 1    light around the outline, which sets a figure off from those behind it
uniform vec4 _Walls;  // = 1 1 1 0    colour towards which all but roofs and lights fade, and how far
#ifdef TEXTURED
uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST;  // = 1 1 0 0
VARYING vec2 place;
#endif
#ifdef PATTERNED
uniform vec4 _Roofs;  // = 1 1 1 0    colour towards which roof tiles fade, and how far
uniform highp sampler2DArray _Patterns;  // brightness and glow
VARYING vec3 patternPlace;
// Values of Pattern
const float kTiles = 3.0, kStrands = 12.0, kMetal = 13.0, kSkin = 14.0, kCloth = 15.0, kArmour = 18.0;
#if DETAIL > 100
VARYING vec3 mirrored;  // the direction that the surface reflects
#endif
#endif
#ifdef LIGHTMAP
uniform sampler2D _Lightmap;
VARYING vec2 lightmapPoint;
#endif
#ifdef SHADOWS
VARYING vec4 shadowPlace;  // w: share of the light that a shadow takes away
#endif
VARYING vec4 surface;

#ifdef VERTEX
void main() {
    vec3 point = WorldPoint();
    vec3 facing = WorldNormal();
    gl_Position = _ViewProjection * vec4(point, 1.0);

    float sun = SunAmount(facing);
    vec3 sunlight = _SunColor * kvLightColor.rgb * sun;
    // Models that windows show stand far below the scene. They get a brighter rim, and white things keep their shades.
    float isShown = step(point.y + _CameraPosition.y, -500.0);
    vec3 light = Ambient(facing) + sunlight + OtherLights(point, facing);
#if DETAIL > 100
    float rim = 1.0 - clamp(dot(facing, -normalize(point)), 0.0, 1.0);
    light += vec3(0.3, 0.34, 0.4) * (1.0 + 1.5 * isShown) * rim * rim * rim * (1.0 - abs(facing.y));
#endif
    light -= isShown * 0.55 * max(light - 0.92, 0.0);
    vec3 middle = mix(MiddleLight(point.xz + _CameraPosition.xz), vec3(1.0), isShown);
    light *= middle;
    sunlight *= middle;
    surface = color * tint * _Color;
#ifdef PATTERNED
    if (pattern != kSkin) surface *= _Side;
#endif
    float brightness = dot(surface.rgb, vec3(0.3, 0.59, 0.11));
    vec4 faded = vec4(_Walls.rgb * (0.4 + 0.7 * brightness), _Walls.a);
#ifdef PATTERNED
    if (pattern == kTiles) faded = vec4(_Roofs.rgb * (0.65 + brightness), _Roofs.a);
#endif
    surface.rgb = mix(surface.rgb, faded.rgb, faded.a * (1.0 - glow));
#ifdef COVERED
    float cover = smoothstep(0.66, 0.88, facing.y) * (1.0 - glow) * (1.0 - isShown);
    surface.rgb = mix(surface.rgb, kvCover.rgb, kvCover.a * cover);
    vec3 dusk = mix(kvDusk.rgb, vec3(1.0), isShown);
    light *= dusk;
    sunlight *= dusk;
#endif
#ifdef PATTERNED
    if (pattern == kSkin) light *= mix(vec3(1.16, 0.97, 0.9), vec3(1.0), sun);
    // Skin and hair keep their colours in strong light, and white clothes and fighters their folds.
    float white = smoothstep(0.5, 0.8, min(surface.r, min(surface.g, surface.b)));
    float isFighter = step(0.01, _Edge.r);  // only fighters have this light
    float softness = pattern == kSkin || pattern == kStrands ? 1.0 : white * max(step(kCloth, pattern), isFighter);
    if (isShown == 0.0 && softness > 0.0) {
        vec3 soft = mix(light, SoftLight(light), softness);
        vec3 shade = max(light - sunlight, 0.0);
        sunlight = soft - mix(shade, SoftLight(shade), softness);
        light = soft;
    }
#endif
    vec3 lamp = vec3(1.15);
#ifdef COVERED
    // In the dark, windows and lamps are brighter, and their colours deeper.
    lamp = mix(lamp, surface.rgb * 1.4, clamp(3.0 - 3.0 * dusk.r, 0.0, 1.0));
#endif
    surface.rgb *= mix(light, lamp, glow);
#if DETAIL > 100
    // What is white already gets no brighter, or it would lose its folds.
    surface.rgb += _Edge.rgb * rim * rim * rim * (1.0 - glow) * clamp(1.0 - surface.rgb, 0.0, 1.0);
#endif
#ifdef TEXTURED
    place = uv * _MainTex_ST.xy + _MainTex_ST.zw;
#endif
#ifdef PATTERNED
    patternPlace = vec3(uv, pattern);
#if DETAIL > 100
    mirrored = reflect(normalize(point), facing);
#endif
#endif
#ifdef LIGHTMAP
    lightmapPoint = uv1 * lightmapPlace.xy + lightmapPlace.zw;
#endif
#ifdef SHADOWS
    // The surface is moved a little along its normal, or it would throw a shadow on itself.
    // That holds even more for cloth, because the shadow map shows it where it was some frames ago.
    vec3 lit = point + facing * _ShadowPixel * 1.5 + _SunDirection * min(cloth, 0.3);
    shadowPlace = vec4((_ToShadow * vec4(lit, 1.0)).xyz, 0.0);
    // Shadows fade where the sun only grazes a surface, because the shadow map isn't precise enough there.
    shadowPlace.w = smoothstep(0.0, 0.25, dot(facing, _SunDirection)) * (1.0 - glow) * SunPart(sunlight, light);
#ifdef PATTERNED
    // On large faces in windows, the shadows of crowns and hair would look like dirt.
    if (pattern == kSkin) shadowPlace.w *= 1.0 - 0.7 * isShown;
#endif
#endif
}
#else
void main() {
    vec4 result = surface;
#ifdef TEXTURED
    result *= texture(_MainTex, place);
#endif
#ifdef LIGHTMAP
    result.rgb *= texture(_Lightmap, lightmapPoint).rgb * 2.0;
#endif
#ifdef SHADOWS
    result.rgb = Shaded(result.rgb, shadowPlace.xyz, shadowPlace.w);
#endif
#ifdef PATTERNED
    vec2 relief = texture(_Patterns, patternPlace).rg;
    result.rgb = mix(result.rgb * relief.r * 2.0, vec3(1.0, 0.8, 0.48), relief.g);
#if DETAIL > 100
    bool isArmour = patternPlace.z > kArmour - 0.5;
    if (isArmour || abs(patternPlace.z - kMetal) < 0.5) {
        // The sky is brightest above the dark line of the horizon, and a lamp is reflected as a spot.
        vec3 way = normalize(mirrored);
        float sky = 0.45 * smoothstep(-0.25, 0.2, way.y) - 0.2 * smoothstep(0.25, 0.9, way.y);
        float lamp = pow(clamp(dot(way, vec3(0.342, 0.734, -0.587)), 0.0, 1.0), 14.0);
        vec2 shine = isArmour ? vec2(0.64, 0.5) : vec2(0.82, 1.0);
        result.rgb = result.rgb * (shine.x + sky) + vec3(0.4, 0.39, 0.36) * lamp * shine.y;
    }
#endif
#endif
#ifdef FOG
    result.rgb = Fogged(result.rgb);
#endif
    pixel = vec4(result.rgb * result.a, result.a);
}
#endif
