// Banks of mist: thick in their middle, gone at their edges, and slowly drifting.
#pragma name "City/Mist"
#pragma blend mix
#pragma no_depth
#include "Common.glsl"

uniform vec4 _Color;  // = 1 1 1 0.8
uniform highp sampler2DArray _Patterns;
VARYING vec4 ink;
VARYING vec3 place;   // height above the ground last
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
    float thick = smoothstep(0.05, 0.75, dot(normalize(facing), normalize(towards)));
    float drift = texture(_Patterns, vec3(place.xy * 0.05 + vec2(_Time.x * 0.006, 0.0), 9.0)).r;
    float alpha = ink.a * thick * smoothstep(0.0, 0.9, place.z) * smoothstep(0.15, 0.6, drift + thick * 0.25);
    vec3 color = ink.rgb * (0.82 + 0.18 * facing.y + 0.2 * (drift - 0.5));
    pixel = vec4(color * alpha, alpha);
}
#endif
