// A burnt spot on the ground, with an uneven, soft edge. Its model is a flat cone: the soot is thickest at the tip, 0.08
// above the cone's base, and fades towards the edge.
#pragma name "Effect/Scorch"
#pragma blend mix
#pragma no_depth
#include "Common.glsl"

uniform highp sampler2DArray _Patterns;
VARYING mediump vec4 ink;
VARYING vec2 place;  // in the world
VARYING float near;  // 1 in the middle, 0 at the edge

#ifdef VERTEX
void main() {
    vec3 point = WorldPoint();
    gl_Position = _ViewProjection * vec4(point, 1.0);
    ink = color * tint;
    place = point.xz + _CameraPosition.xz;
    near = clamp((position.y - 0.02) / 0.08, 0.0, 1.0);
}
#else
void main() {
    float broad = texture(_Patterns, vec3(place * 0.09, 9.0)).r, fine = texture(_Patterns, vec3(place * 0.4, 9.0)).g;
    float soot = smoothstep(0.1, 0.9, near + (broad - 0.5) * 0.8 + (fine - 0.5) * 0.4) * smoothstep(0.0, 0.3, near);
    pixel = vec4(ink.rgb, 1.0) * (soot * ink.a);
}
#endif
