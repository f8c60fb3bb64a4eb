// The ground of the campaign map: its own colour, drier and wetter from place to place.
#pragma name "Campaign/Ground"
#pragma blend solid
#include "Ground.glsl"

VARYING vec2 place;
VARYING vec3 ground;

#ifdef VERTEX
void main() {
    place = PlaceGround(WorldNormal());
    ground = (color * tint).rgb;
}
#else
void main() {
    vec2 broad = Soil(place * 0.023);
    vec2 near = Soil(place.yx * 0.11);
    float dry = smoothstep(0.28, 0.68, broad.r + (near.g - 0.5) * 0.25);
    vec3 shown = ground * mix(vec3(0.78, 0.87, 0.86), vec3(1.08, 1.03, 0.93), dry);
    shown = mix(shown, ground.brg, 0.1 * smoothstep(0.58, 0.72, near.r * 0.45 + broad.g * 0.6));
    pixel = vec4(Lit(shown * (0.84 + 0.34 * near.r)), 1.0);
}
#endif
