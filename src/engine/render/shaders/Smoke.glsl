// Covers what is behind it: smoke, dust, clouds, marks on the ground.
#pragma blend mix
#pragma two_sided
#pragma no_depth
#include "Flat.glsl"

uniform mediump vec4 _TintColor;  // = 1 1 1 1

#ifdef VERTEX
void main() { FlatVertex(); }
#else
void main() {
    mediump vec4 result = Picture(place) * ink;
    Show(result * vec4(_TintColor.rgb * _TintColor.a, _TintColor.a));
}
#endif
