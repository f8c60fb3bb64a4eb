// Solid things that stand in the clouds of `City/Mist`. They fade towards their foot, and the lowest part is hidden.
#pragma name "City/InMist"
#pragma blend solid
#define main Surface
#include "Standard.glsl"
#undef main

uniform vec4 _Mist;  // = 0.93 0.95 1 4
const float kCover = 0.7;  // height up to which nothing is drawn
VARYING float shroud;

#ifdef VERTEX
void main() {
    Surface();
    shroud = (WorldPoint().y + _CameraPosition.y - kCover) / _Mist.a;
}
#else
void main() {
    if (shroud < 0.0) discard;
    Surface();
    float clear = min(shroud, 1.0);
    pixel.rgb = mix(pixel.rgb, _Mist.rgb * MistLight(), 0.66 * (1.0 - clear) + 0.34);
}
#endif
