// Shows the fighters of the other side in red: all that is blue, green or violet on them changes its colour.
#pragma name "UI/Enemy"
#pragma blend mix
#pragma two_sided
#pragma no_depth
#include "Flat.glsl"

#ifdef VERTEX
void main() { FlatVertex(); }
#else
void main() {
    mediump vec4 result = Picture(place) * ink;
    mediump float strongest = max(result.g, result.b);
    mediump float change = smoothstep(0.06, 0.2, strongest - result.r);
    Show(vec4(mix(result.rgb, vec3(strongest, result.r * 0.9, result.r * 0.85), change), result.a));
}
#endif
