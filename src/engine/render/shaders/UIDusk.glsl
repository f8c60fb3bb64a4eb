// The land at dusk under a sky of the graphic's own colours, behind windows that fill the screen. It doesn't move, so
// that a still window needs no new picture.
#pragma name "UI/Dusk"
#pragma blend mix
#pragma two_sided
#pragma no_depth
#include "Flat.glsl"

#ifdef VERTEX
void main() { FlatVertex(); }
#else
float Chance(float at) {
    at = fract(at * 0.1031);
    at *= at + 33.33;
    return fract(at * (at + at));
}

// Returns the height of a jagged ridge, 0 to 1, and how steeply it rises.
vec2 Ridge(float at, float which) {
    float cell = floor(at), left = Chance(cell + which), right = Chance(cell + 1.0 + which);
    return vec2(mix(left, right, at - cell), right - left);
}

vec3 Sky(vec2 at, vec3 color) {
    // A moon with a ring, which passes behind it above and before it below.
    vec2 moon = at - vec2(_ScreenSize.x * _ScreenSize.w - 0.42, 0.76);
    vec2 ring = vec2(moon.x * 0.94 + moon.y * 0.34, (moon.y * 0.94 - moon.x * 0.34) * 4.0);
    float disc = 1.0 - smoothstep(0.15, 0.1515, length(moon));
    float band = (1.0 - smoothstep(0.017, 0.02, abs(length(ring) - 0.245))) * (ring.y > 0.0 ? 1.0 - disc : 1.0);

    vec2 field = at * 26.0;
    float star = Chance(dot(floor(field), vec2(7.0, 57.0)));
    vec2 away = fract(field) - 0.2 - 0.6 * fract(star * vec2(57.0, 91.0));
    float shine = step(0.94, star) * (1.0 - smoothstep(0.0, 0.004 + 0.01 * fract(star * 31.0), dot(away, away)));
    return color * (1.0 + disc * (0.12 + max(dot(moon, vec2(-0.9, 1.6)), 0.0)) + band * 0.36) +
           vec3(0.17, 0.06, 0.09) * (1.0 - smoothstep(0.3, 0.95, at.y)) +  // the last light on the horizon
           0.35 * at.y * shine * (1.0 - max(disc, band));
}

void main() {
    vec2 at = gl_FragCoord.xy * _ScreenSize.w;  // in heights of the screen
    mediump vec4 ground = Picture(place) * ink;
    vec3 color = vec3(0.0);
    float open = 1.0;  // share of the pixel that no ridge covers yet
    for (float far = 0.0; far < 4.0 && open > 0.0; ++far) {  // the nearest ridge comes first
        vec2 along = vec2(4.2 - far * 0.7, 13.3 - far * 2.0) * at.x - far * 3.7;
        float top = 0.08 + far * 0.1 + Ridge(along.x, far * 17.0).x * (0.17 + 0.06 * far) +
                    Ridge(along.y, far * 29.0).x * 0.05;
        float below = top - at.y, cover = open * clamp(below * _ScreenSize.y, 0.0, 1.0);
        if (cover <= 0.0) continue;
        // The sides of the rocks lean, and their light ends in the mist of the valley.
        float side = Ridge(along.x + below * 2.6, far * 17.0).y * 0.16 +
                     Ridge(along.y - below * 9.0, far * 29.0).y * 0.07;
        vec3 rock = ground.rgb * (0.56 + far * 0.13 + side * clamp(1.0 - below * 4.0, 0.0, 1.0));
        color += cover * (rock + vec3(0.07, 0.035, 0.055) * (0.1 + far * 0.3) * smoothstep(0.0, 0.25, below));
        open -= cover;
    }
    if (open > 0.0) color += open * Sky(at, ground.rgb);
    Show(vec4(color, 1.0) * ground.a);
}
#endif
