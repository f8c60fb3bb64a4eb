// A ring of light that runs over the ground: sharp outside, with rays of different lengths that fade inwards. Its model
// is flat and two units wide.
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
    float angle = atan(inside.y, inside.x);
    float ray = 0.5 + 0.22 * sin(13.0 * angle + 1.0) + 0.17 * sin(29.0 * angle + 4.0) + 0.11 * sin(47.0 * angle);
    float light = (pow(far, 14.0) + 0.75 * ray * pow(far, 8.0 - 6.0 * ray)) * (1.0 - smoothstep(0.9, 1.0, far));
    pixel = vec4(ink.rgb * ink.a * light, 0.0);
}
#endif
