// Numbers in a fight, which no figure may hide.
#pragma name "Effect/InFront"
#pragma blend mix
#pragma two_sided
#pragma no_depth
#include "Flat.glsl"

#ifdef VERTEX
void main() {
    FlatVertex();
    // Points are relative to the camera. So a shorter way leads to the same place in the picture, but before the figures.
    gl_Position = _ViewProjection * vec4(WorldPoint() * 0.3, 1.0);
}
#else
void main() { Show(Picture(place) * ink); }
#endif
