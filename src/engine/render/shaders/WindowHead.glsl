// A picture in the head of a window, in its own colours. Where the title stands, mostly the window's colour is seen.
#pragma name "UI/WindowHead"
#pragma blend mix
#pragma two_sided
#pragma no_depth
#include "Flat.glsl"

uniform float _Light;  // = 0.72
uniform float _Plain;  // = 0.6

#ifdef VERTEX
void main() { FlatVertex(); }
#else
void main() {
#ifdef TEXTURED
    mediump float plain = _Plain * (1.0 - smoothstep(0.2, 0.75, place.x));
    mediump float shown = smoothstep(0.0, 0.75, ink.a);
    mediump vec3 seen = Picture(place).rgb * _Light;
    Show(vec4(seen + ink.rgb / max(ink.a, 0.01) * plain, 1.0) * shown);
#else
    Show(ink);
#endif
}
#endif
