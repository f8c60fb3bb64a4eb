// The ground of the campaign map: its own colour, with tufts of grass, and dry places full of pebbles.
#pragma name "Campaign/Ground"
#pragma blend solid
#include "Ground.glsl"

uniform float _Growth;  // = 1    0: bare, such as water

VARYING vec2 place;
VARYING vec3 ground;

#ifdef VERTEX
void main() {
    place = PlaceGround(WorldNormal());
    ground = (color * tint).rgb;
}
#else
const float kTurf = 10.0;  // layer of _Patterns with grass and pebbles

void main() {
    vec2 broad = Soil(place * 0.023);
    vec2 near = Soil(place.yx * 0.11);
    float dryness = broad.r + (near.g - 0.5) * 0.14;
    float dry = 0.45 * smoothstep(0.3, 0.66, dryness) + 0.55 * smoothstep(0.49, 0.515, dryness) * _Growth;
    vec3 shown = ground * mix(vec3(0.86, 0.93, 0.92), vec3(1.1, 1.04, 0.94), dry);
    vec2 turf = texture(_Patterns, vec3(place * 0.26, kTurf)).rg * 2.0;
    shown *= mix(1.0, mix(turf.r, turf.g, dry), _Growth);
    pixel = vec4(Lit(shown * (0.9 + 0.2 * near.r)), 1.0);
}
#endif
