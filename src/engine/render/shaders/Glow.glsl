// Adds light: fire, sparks, beams.
#pragma blend add
#pragma two_sided
#pragma no_depth
#include "Flat.glsl"

uniform mediump vec4 _TintColor;  // = 1 1 1 1

#ifdef VERTEX
void main() { FlatVertex(); }
#else
void main() { Show(Picture(place) * ink * _TintColor); }
#endif
