// Draws only the depth, for shadows.
#pragma blend solid
#include "Common.glsl"

#ifdef VERTEX
void main() { gl_Position = _ViewProjection * vec4(WorldPoint(), 1.0); }
#else
void main() { pixel = vec4(1.0); }
#endif
