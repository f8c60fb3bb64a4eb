// The usual look of everything on a canvas, and of sprites.
#pragma blend mix
#pragma two_sided
#pragma no_depth
#include "Flat.glsl"

#ifdef VERTEX
void main() { FlatVertex(); }
#else
void main() { Show(Picture(place) * ink); }
#endif
