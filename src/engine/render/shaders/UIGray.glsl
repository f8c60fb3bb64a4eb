// Without colours: for what cannot be used now. _Dye colours it.
#pragma name "UI/Gray"
#pragma blend mix
#pragma two_sided
#pragma no_depth
#include "Flat.glsl"

uniform vec4 _Dye;        // = 0.92 0.94 1 1
uniform float _Flatness;  // = 0

#ifdef VERTEX
void main() { FlatVertex(); }
#else
void main() {
    vec4 result = Picture(place) * ink;
    // Flat, bright and dark buttons look alike, and letters on them no longer call.
    float light = mix(dot(result.rgb, vec3(0.3, 0.59, 0.11)), 0.26 * result.a, _Flatness);
    Show(vec4(_Dye.rgb * light, result.a));
}
#endif
