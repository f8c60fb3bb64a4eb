// A ball of fire that glows by itself, yellow in the middle and red at its rim. Its red value is its heat: from 1 to 0 it
// cools to dark smoke, from the rim inwards.
#pragma name "Effect/Fire"
#include "Common.glsl"

VARYING vec3 way, facing;
VARYING float heat;

#ifdef VERTEX
void main() {
    way = WorldPoint();
    facing = WorldNormal();
    heat = color.r * tint.r;
    gl_Position = _ViewProjection * vec4(way, 1.0);
}
#else
void main() {
    vec3 outwards = normalize(facing);
    float warmth = abs(dot(outwards, normalize(way))) + 1.3 * heat - 1.1;
    vec3 smoke = mix(vec3(0.16, 0.14, 0.16), vec3(0.42, 0.38, 0.38), 0.5 + 0.5 * outwards.y);
    vec3 fire = mix(vec3(0.9, 0.16, 0.05), vec3(1.0, 0.46, 0.06), smoothstep(0.25, 0.6, warmth));
    fire = mix(fire, vec3(1.0, 0.86, 0.34), smoothstep(0.6, 1.1, warmth));
    pixel = vec4(mix(smoke, fire, smoothstep(0.0, 0.16, warmth)), 1.0);
}
#endif
