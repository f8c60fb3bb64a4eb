// The head of a window, made of one material: an awning, a hanging of cloth with a gold hem, or a riveted plate of steel. The
// panel's colour dyes it. Below its lower edge lies its shadow. All lengths are in units of the canvas.
#pragma name "UI/WindowCover"
#pragma blend mix
#pragma two_sided
#pragma no_depth
#include "Flat.glsl"

uniform float _Height;  // = 130    of the panel, with the room for the shadow
uniform float _Edge;    // = 100    where the material ends, without its arcs
uniform float _Arc;     // = 0      how far the arcs of the lower edge hang down
uniform float _Step;    // = 60     width of a stripe, a fold or a plate
uniform float _Stripes; // = 0      how much darker every second stripe is
uniform float _Folds;   // = 0      how deep the folds of the cloth are
uniform float _Rivets;  // = 0      1: a brushed plate with rivets
uniform vec4 _Hem;      // = 1 1 1 1
uniform float _HemWidth;  // = 4

#ifdef VERTEX
void main() { FlatVertex(); }
#else
void main() {
    // The panel is as wide as its window; its proportions on the screen tell how many steps fit into it.
    float width = _Height * abs(dFdy(place.y)) / max(abs(dFdx(place.x)), 0.00001);
    float steps = max(floor(width / _Step * 0.5 + 0.5) * 2.0 + 1.0, 1.0);
    float at = place.x * steps, across = fract(at) * 2.0 - 1.0;
    float down = (1.0 - place.y) * _Height;
    float soft = max(abs(dFdy(place.y)) * _Height, 0.5);
    float below = down - _Edge - _Arc * sqrt(max(1.0 - across * across, 0.0));

    vec3 dyed = ink.rgb / max(ink.a, 0.01);
    float light = 1.08 - 0.3 * down / _Edge;
    light *= 1.0 - _Stripes * step(1.0, mod(at, 2.0));
    light *= 1.0 + _Folds * (sin(at * 6.2832 + 0.6 * sin(at * 1.7)) * 0.6 + sin(at * 10.1) * 0.4) * (0.4 + 0.6 * down / _Edge);
    vec2 rivet = vec2(across * 0.5 * width / steps, down - _Edge + 17.0);
    float brushed = fract(sin(floor(down * 0.7) * 12.9898) * 43758.5453) - 0.5;
    light *= 1.0 + _Rivets * (brushed * 0.07 + 0.5 * smoothstep(5.5, 4.5, length(rivet)) - 0.45 * smoothstep(8.0, 5.0, length(rivet + vec2(0.0, -2.0))) * step(5.0, length(rivet)));
    vec3 seen = mix(dyed * light, _Hem.rgb * (1.0 - 0.25 * abs(across)), smoothstep(-_HemWidth - soft, -_HemWidth, below) * _Hem.a);

    float shadow = 0.4 * (1.0 - smoothstep(0.0, _Height - _Edge - _Arc, below));
    float shown = 1.0 - smoothstep(-soft, 0.0, below);
    Show(vec4(seen * shown, mix(shadow, 1.0, shown)) * ink.a);
}
#endif
