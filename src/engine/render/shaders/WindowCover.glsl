// The head of a window, made of one material: a striped awning, cloth in folds, a board of planks, or a riveted plate. The
// panel's colour dyes it. Below its lower edge lies its shadow. All lengths are in units of the canvas.
#pragma name "UI/WindowCover"
#pragma blend mix
#pragma two_sided
#pragma no_depth
#include "Flat.glsl"

uniform float _Height;    // = 130    of the panel, with the room for the shadow
uniform float _Edge;      // = 100    where the material ends, without its arcs
uniform float _Arc;       // = 0      how far the arcs of the lower edge hang down
uniform float _Step;      // = 60     least width of an arc, stripe or plank; they fill the panel evenly
uniform float _Stripes;   // = 0      how much darker every second stripe is
uniform float _Folds;     // = 0      depth of folds
uniform float _Grain;     // = 0      strength of the fine lines along the material
uniform float _Planks;    // = 0      depth of the gaps between planks, which lie in two rows
uniform float _Rivets;    // = 0      height of the rivets
uniform vec4 _Hem;        // = 1 1 1 1
uniform float _HemWidth;  // = 4

#ifdef VERTEX
void main() { FlatVertex(); }
#else
float Random(float line) { return fract(sin(line * 12.9898) * 43758.5453) - 0.5; }

void main() {
    // The height is known, so the panel's proportions on the screen tell its width.
    float unit = abs(dFdy(place.y)) * _Height;  // size of a pixel
    float width = unit / max(abs(dFdx(place.x)), 0.00001);
    float steps = floor(width / _Step * 0.5) * 2.0 + 1.0;
    float at = place.x * steps, across = fract(at) * 2.0 - 1.0, along = place.x * width;
    float down = (1.0 - place.y) * _Height;
    float below = down - _Edge - _Arc * sqrt(1.0 - across * across);

    float light = 1.08 - 0.3 * down / _Edge;
    light *= 1.0 - _Stripes * step(1.0, mod(at, 2.0));
    light *= 1.0 + _Folds * (0.6 * sin(at * 6.28 + 0.6 * sin(at * 1.7)) + 0.4 * sin(at * 10.1)) * (0.4 + 0.6 * down / _Edge);

    float seam = _Edge * 0.76, row = step(seam, down);  // below the title
    float line = (down + _Planks * 5.0 * sin(along * 0.011 + row * 2.0)) * 0.6;
    light *= 1.0 + _Grain * mix(Random(floor(line)), Random(floor(line) + 1.0), fract(line));
    float plank = at + row * 0.5, gap = min(abs(down - seam), abs(fract(plank + 0.5) - 0.5) * width / steps);
    light *= 1.0 + _Planks * (0.2 * Random(floor(plank) + row * 7.0) - 0.5 * (1.0 - smoothstep(1.0, 2.5, gap)));

    float fromRivet = length(vec2(across * 0.5 * width / steps, down - _Edge + 17.0));
    light *= 1.0 + _Rivets * (0.4 - smoothstep(4.5, 5.5, fromRivet) + 0.6 * smoothstep(5.5, 8.0, fromRivet));

    vec3 seen = mix(ink.rgb / max(ink.a, 0.01) * light, _Hem.rgb * (1.0 - 0.25 * abs(across)),
                    smoothstep(-_HemWidth - unit, -_HemWidth, below));
    float shown = 1.0 - smoothstep(-unit, 0.0, below);
    float shadow = 0.4 * (1.0 - smoothstep(0.0, _Height - _Edge - _Arc, below));
    Show(vec4(seen * shown, mix(shadow, 1.0, shown)) * ink.a);
}
#endif
