// Banks of mist: thick in their middle, gone at their edges, and slowly drifting.
#pragma name "City/Mist"
#pragma blend mix
#pragma no_depth
#include "Common.glsl"

uniform vec4 _Color;  // = 1 1 1 0.8
uniform highp sampler2DArray _Patterns;
VARYING vec4 ink;
VARYING vec3 place;  // position on the ground, then the height above it
VARYING vec3 facing;
VARYING vec3 towards;

#ifdef VERTEX
void main() {
    vec3 point = WorldPoint();
    gl_Position = _ViewProjection * vec4(point, 1.0);
    ink = color * tint * _Color;
    place = (point + _CameraPosition).xzy;
    facing = WorldNormal();
    towards = -point;
}
#else
void main() {
    float thick = smoothstep(0.15, 0.9, dot(normalize(facing), normalize(towards)));
    vec2 drift = texture(_Patterns, vec3(place.xy * 0.045 + vec2(_Time.x * 0.006, 0.0), 9.0)).rg;
    float alpha = ink.a * smoothstep(0.0, 0.6, place.z) * smoothstep(0.15, 0.75, thick + (drift.r - 0.45) * 0.9);
    vec3 color = ink.rgb * vec3(1.1, 1.2, 1.32) * (0.9 + 0.2 * drift.g);
    pixel = vec4(color * alpha, alpha);
}
#endif
