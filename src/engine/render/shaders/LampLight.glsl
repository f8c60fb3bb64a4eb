// Light that a lamp throws onto the ground. Its model is a flat cone: the light is brightest at the tip, 0.3 above the
// cone's base, and fades towards the edge.
#pragma name "Effect/LampLight"
#pragma blend add
#pragma no_depth
#include "Common.glsl"

uniform vec4 kvDusk;      // = 1 1 1 1
uniform float _AtDusk;    // = 0    1: the lamp is lit only while `kvDusk` darkens the scene
VARYING mediump vec4 ink;
VARYING float near;  // 1 at the lamp, 0 at the edge of its light

#ifdef VERTEX
void main() {
    gl_Position = _ViewProjection * vec4(WorldPoint(), 1.0);
    ink = color * tint;
    float lit = mix(1.0, clamp(3.0 - 3.0 * kvDusk.r, 0.0, 1.0), _AtDusk);
    ink.a *= lit;
    if (lit == 0.0) gl_Position = vec4(2.0, 2.0, 2.0, 1.0);  // draws nothing
    near = clamp((position.y - 0.04) / 0.3, 0.0, 1.0);
}
#else
void main() { pixel = vec4(ink.rgb * ink.a * 0.7 * near * near * (1.5 - 0.5 * near), 0.0); }
#endif
