// A picture that fades out towards its edges. The parameters say where, in parts of the texture.
#pragma name "UI/EdgeFade"
#pragma blend mix
#pragma two_sided
#pragma no_depth
#include "Flat.glsl"

uniform float _AlphaLX;
uniform float _AlphaRX;  // = 1
uniform float _AlphaTY;  // = 1
uniform float _AlphaBY;
uniform float _AlphaPower;  // = 0.1 (how wide the edge is)

#ifdef VERTEX
void main() { FlatVertex(); }
#else
void main() {
    float width = max(_AlphaPower, 0.001);
    vec2 inside = clamp((place - vec2(_AlphaLX, _AlphaBY)) / width, 0.0, 1.0) *
                  clamp((vec2(_AlphaRX, _AlphaTY) - place) / width, 0.0, 1.0);
    Show(Picture(place) * ink * inside.x * inside.y);
}
#endif
