// A line with a bright core and a soft edge: lightning, rays.
#pragma name "Effect/Bolt"
#pragma blend add
#pragma two_sided
#pragma no_depth
#include "Flat.glsl"

#ifdef VERTEX
void main() { FlatVertex(); }
#else
void main() {
    float near = 1.0 - abs(place.y * 2.0 - 1.0);
    Show(vec4(ink.rgb * near * near * 0.7 + vec3(ink.a) * smoothstep(0.7, 0.9, near), 0.0));
}
#endif
