// Without colours: for what cannot be used now. _Color dyes it.
#pragma name "UI/Gray"
#pragma blend mix
#pragma two_sided
#pragma no_depth
#include "Flat.glsl"

uniform vec4 _Dye;  // = 0.92 0.94 1 1

#ifdef VERTEX
void main() { FlatVertex(); }
#else
void main() {
    vec4 result = Picture(place) * ink;
    Show(vec4(_Dye.rgb * dot(result.rgb, vec3(0.3, 0.59, 0.11)), result.a));
}
#endif
