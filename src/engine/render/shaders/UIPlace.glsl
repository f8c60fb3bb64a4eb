// A picture behind a window, mostly in the window's colour.
#pragma name "UI/Place"
#pragma blend mix
#pragma two_sided
#pragma no_depth
#include "Flat.glsl"

uniform float _Dark;     // = 0.2
uniform float _Light;    // = 0.75
uniform float _Colors;   // = 0.22
uniform float _Opacity;  // = 1
uniform float _Sky;      // = 0      share of the picture, from its top, that fades out

#ifdef VERTEX
void main() { FlatVertex(); }
#else
void main() {
#ifdef TEXTURED
    mediump vec3 seen = Picture(place).rgb;
    mediump float light = dot(seen, vec3(0.3, 0.55, 0.15));
    mediump float shown = 1.0 - smoothstep(1.0 - _Sky, 1.001, place.y);
    Show(vec4(ink.rgb * (_Dark + _Light * light) + (seen - light) * _Colors * ink.a, ink.a) * _Opacity * shown);
#else
    Show(ink);
#endif
}
#endif
