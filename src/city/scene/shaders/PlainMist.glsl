// Low clouds: round and lit like solid things, but soft at their edges and where they touch the ground. They drift.
// `City/InMist` gives the same colour to the foot of what stands in them, so that no hard line is seen there.
#pragma name "City/Mist"
#pragma blend mix
#pragma no_depth
#include "Common.glsl"
#include "Light.glsl"

uniform vec4 _Color;  // = 0.95 0.96 1 0.8
uniform highp sampler2DArray _Patterns;
VARYING vec3 place;    // position in the world
VARYING vec3 surface;  // how much the surface faces the camera, sunlight, height

#ifdef VERTEX
void main() {
    vec3 point = WorldPoint();
    vec3 facing = WorldNormal();
    gl_Position = _ViewProjection * vec4(point, 1.0);
    place = point + _CameraPosition;
    // The clouds are flat. For the light, they are taken to be rounder.
    float sun = SunAmount(normalize(facing * vec3(2.5, 1.0, 2.5)));
    surface = vec3(-dot(facing, normalize(point)), sun, place.y);
}
#else
void main() {
    vec2 wisps = texture(_Patterns, vec3(place.xz * 0.08 + vec2(_Time.x * 0.008, 0.0), 9.0)).rg;
    float shape = wisps.r * 0.7 + wisps.g * 0.3 - 0.5;
    float alpha = _Color.a * smoothstep(0.0, 0.5, surface.x * surface.x + shape * 0.5);
    alpha *= smoothstep(0.0, 1.1, surface.z + shape * 0.8);
    float sun = clamp(surface.y * 1.1 + shape * 0.4, 0.0, 1.0);
    vec3 color = _Color.rgb * MistLight() * mix(vec3(0.64, 0.76, 0.98), vec3(1.06, 1.03, 0.98), sun);
    pixel = vec4(color * alpha, alpha);
}
#endif
