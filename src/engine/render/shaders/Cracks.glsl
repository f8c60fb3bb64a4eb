// Light that shines out of cracks in the ground, and dark earth beside them. The model is flat and two units wide. The
// cracks spread from its middle, or run along its x axis.
#pragma name "Effect/Cracks"
#pragma blend mix
#pragma no_depth
#include "Common.glsl"

uniform highp sampler2DArray _Patterns;
uniform float _Runs;  // = 0    1: the cracks run along x
uniform float _Size;  // = 7    width and height of the area that one copy of the pattern covers
VARYING mediump vec4 ink;
VARYING vec2 place;   // in the world
VARYING vec2 inside;  // from the middle of the model; 1 is its edge

#ifdef VERTEX
void main() {
    vec3 point = WorldPoint();
    gl_Position = _ViewProjection * vec4(point, 1.0);
    ink = color * tint;
    place = point.xz + _CameraPosition.xz;
    inside = position.xz;
}
#else
void main() {
    vec2 broad = texture(_Patterns, vec3(place * 0.045, 9.0)).rg, fine = texture(_Patterns, vec3(place * 0.21, 9.0)).rg;
    float toCrack = texture(_Patterns, vec3(place / _Size, 11.0)).r + (fine.g - 0.5) * 0.12;
    float near, deep;  // how near the middle is, and how deep the place lies in a crack
    if (_Runs > 0.5) {
        float ends = 1.0 - smoothstep(0.7, 1.0, abs(inside.x));
        float away = abs(inside.y + ((broad.r - 0.5) * 5.0 + (fine.r - 0.5) * 1.6) / 6.0);
        near = max(1.0 - away / 0.65, 0.0) * ends;
        float width = (0.014 + 0.085 * smoothstep(0.3, 0.75, fine.g * 0.4 + broad.g * 0.6)) * ends;
        deep = max(1.0 - away / max(width, 0.001), (near * near * (0.02 + 0.16 * fine.r) - toCrack) * 7.0);
    } else {
        float far = length(inside) + (fine.r - 0.5) * 0.5;
        near = max(1.0 - far, 0.0);
        deep = (near * (0.1 + 0.28 * fine.r) * ink.a - toCrack) * 9.0;
    }
    float shine = clamp(deep, 0.0, 1.0), glimmer = near * near * exp(-toCrack * 6.0);
    vec3 light = ink.rgb * (shine + glimmer * 0.5) + ink.rgb * 0.9 * smoothstep(0.4, 1.0, deep);
    float burnt = 0.55 * smoothstep(0.0, 0.7, near) * (1.0 - 0.6 * smoothstep(0.0, 0.5, toCrack));
    pixel = vec4(light, max(burnt, shine)) * smoothstep(0.0, 0.25, ink.a);
}
#endif
