// A ring of light that runs over the ground: sharp outside, and fading inwards. Its model is flat and two units wide.
#pragma name "Effect/Wave"
#pragma blend add
#pragma no_depth
#include "Common.glsl"

VARYING mediump vec4 ink;
VARYING vec2 inside;  // from the middle of the model; 1 is its edge

#ifdef VERTEX
void main() {
    gl_Position = _ViewProjection * vec4(WorldPoint(), 1.0);
    ink = color * tint;
    inside = position.xz;
}
#else
void main() {
    float far = length(inside);
    float light = pow(far, 7.0) * (1.0 - smoothstep(0.93, 1.0, far)) + 0.12 * (1.0 - smoothstep(0.8, 1.0, far));
    pixel = vec4(ink.rgb * ink.a * light, 0.0);
}
#endif
