// Solid things that stand in the mist: they fade towards their foot.
#pragma name "City/InMist"
#pragma blend solid
#define main Surface
#include "Standard.glsl"
#undef main

uniform vec4 _Mist;  // = 0.93 0.95 1 4
VARYING float shroud;

#ifdef VERTEX
void main() {
    Surface();
    shroud = 1.0 - clamp((WorldPoint().y + _CameraPosition.y) / _Mist.a, 0.0, 1.0);
}
#else
void main() {
    Surface();
    pixel.rgb = mix(pixel.rgb, _Mist.rgb, shroud * shroud);
}
#endif
