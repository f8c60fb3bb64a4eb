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
float Chance(float at) { return fract(sin(at * 12.9898) * 43758.547); }

// Returns the height of a jagged ridge, 0 to 1, and how steeply it rises.
vec2 Ridge(float at, float which) {
    float cell = floor(at), left = Chance(cell + which), right = Chance(cell + 1.0 + which);
    return vec2(mix(left, right, at - cell), right - left);
}

void main() {
    vec2 at = gl_FragCoord.xy * _ScreenSize.w;  // in heights of the screen
    mediump vec4 sky = Picture(place) * ink;
    vec3 color = sky.rgb + vec3(0.17, 0.06, 0.09) * smoothstep(0.95, 0.3, at.y);  // the last light on the horizon

    // A moon with a ring, which passes behind it above and before it below.
    vec2 moon = at - vec2(_ScreenSize.x * _ScreenSize.w - 0.42, 0.76);
    vec2 ring = vec2(moon.x * 0.94 + moon.y * 0.34, (moon.y * 0.94 - moon.x * 0.34) * 4.0);
    float disc = smoothstep(0.1515, 0.15, length(moon));
    float band = smoothstep(0.02, 0.017, abs(length(ring) - 0.245)) * (ring.y > 0.0 ? 1.0 - disc : 1.0);

    vec2 field = at * 26.0;
    float star = Chance(dot(floor(field), vec2(1.0, 57.0)));
    vec2 away = fract(field) - 0.2 - 0.6 * fract(star * vec2(57.0, 91.0));
    float size = 0.004 + 0.01 * fract(star * 31.0);
    color += 0.5 * at.y * step(0.93, star) * smoothstep(size, 0.0, dot(away, away)) * (1.0 - max(disc, band));
    color += sky.rgb * (disc * (0.12 + max(dot(moon, vec2(-0.9, 1.6)), 0.0)) + band * 0.36);

    for (int i = 0; i < 4; ++i) {
        float near = float(i);
        vec2 slope = vec2(2.1 + near * 0.7, 7.3 + near * 2.0) * at.x + near * 3.7;
        float top = 0.44 - near * 0.12 + Ridge(slope.x, near * 17.0).x * 0.2 + Ridge(slope.y, near * 29.0).x * 0.05;
        float below = top - at.y;
        // The sides of the rocks lean, and their light ends in the mist of the valley.
        float side = Ridge(slope.x + below * 2.6, near * 17.0).y * 0.16 + Ridge(slope.y - below * 9.0, near * 29.0).y * 0.07;
        vec3 rock = sky.rgb * (0.95 - near * 0.13 + side * clamp(1.0 - below * 4.0, 0.0, 1.0));
        rock += vec3(0.07, 0.035, 0.055) * (1.0 - near * 0.3) * smoothstep(0.0, 0.25, below);
        color = mix(color, rock, clamp(below * _ScreenSize.y, 0.0, 1.0));
    }
    Show(vec4(color, 1.0) * sky.a);
}
#endif
