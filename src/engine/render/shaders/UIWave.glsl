// A picture as if seen through moving water.
#pragma name "UI/Wave"
#pragma blend mix
#pragma two_sided
#pragma no_depth
#include "Flat.glsl"

uniform float _Strength;  // = 0.012

#ifdef VERTEX
void main() { FlatVertex(); }
#else
void main() {
    vec2 wave = vec2(sin(place.y * 21.0 + _Time.x * 2.3) + 0.5 * sin(place.y * 47.0 - _Time.x * 3.1),
                     sin(place.x * 17.0 + _Time.x * 1.9));
    Show(Picture(clamp(place + wave * _Strength, 0.0, 1.0)) * ink);
}
#endif
