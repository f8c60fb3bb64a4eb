// Light that a lamp throws onto the ground. Its model is a flat cone: the light is brightest at the tip, 0.3 above the
// cone's base, and fades towards the edge.
#pragma name "Effect/LampLight"
#pragma blend add
#pragma no_depth
#include "Common.glsl"

VARYING mediump vec4 ink;
VARYING float near;  // 1 at the lamp, 0 at the edge of its light

#ifdef VERTEX
void main() {
    gl_Position = _ViewProjection * vec4(WorldPoint(), 1.0);
    ink = color * tint;
    near = clamp((position.y - 0.04) / 0.3, 0.0, 1.0);
}
#else
void main() { pixel = vec4(ink.rgb * ink.a * 0.7 * near * near * (1.5 - 0.5 * near), 0.0); }
#endif
