// The plain of the city: moss, meadows and lichen, paved ways, and bare earth round the plots.
#pragma name "City/Ground"
#pragma blend solid
#include "Ground.glsl"

uniform vec4 _Moss;     // = 0.30 0.47 0.42 1
uniform vec4 _Meadow;   // = 0.47 0.62 0.43 1
uniform vec4 _Lichen;   // = 0.55 0.47 0.62 1
uniform vec4 _Earth;    // = 0.62 0.53 0.43 1
uniform vec4 _Paving;   // = 0.67 0.645 0.585 1
uniform vec4 _Border;   // = 1 1 1 0
uniform float _Grass;   // = 1
uniform vec4 _Up;       // = 0 1 0 0
uniform sampler2D _Map;  // red: how deep a place lies inside a way; green: inside a built plot; 0.5 at the edge
uniform vec4 _MapPlace;
VARYING vec2 place;

#ifdef VERTEX
void main() { place = PlaceGround(WorldNormal()); }
#else
const float kPaving = 4.0;  // layer of _Patterns with the paving
const float kTurf = 10.0;   // layer of _Patterns with grass and pebbles
const float kMetres = 4.0;  // metres between the values 0 and 1 of _Map

void main() {
    vec2 broad = Soil(place * 0.017);
    vec2 near = Soil(place.yx * 0.11);
    float fine = near.g - 0.5;
    vec3 color = mix(_Moss.rgb, _Meadow.rgb, smoothstep(0.32, 0.66, broad.r + fine * 0.08));
    color = mix(color, _Lichen.rgb, 0.45 * smoothstep(0.52, 0.72, near.r * 0.3 + broad.r * 0.25 + broad.g * 0.45));
    color *= 0.9 + 0.2 * near.r;

    vec2 inside = (texture(_Map, place * _MapPlace.xy + _MapPlace.zw).rg - 0.5) * kMetres;
    // How much the place belongs to the strip of earth at the foot of a building.
    float foot = smoothstep(-1.2, 0.2, inside.y + fine * 1.4) * (1.0 - smoothstep(0.4, 1.6, inside.y));
    // Without paving, grass grows into the trodden ways.
    float bare = max(smoothstep(-0.5, 0.1, inside.x + fine * (2.0 - _Paving.a)), 0.3 * foot);
    color = mix(color, _Earth.rgb * (0.8 + 0.4 * near.r), bare * 0.85);
    color *= 1.0 - 0.22 * foot;  // less light reaches the foot of a building
    vec2 turf = 2.0 * texture(_Patterns, vec3(mat2(_Up.y, _Up.x, -_Up.x, _Up.y) * place * 0.22, kTurf)).rg;
    float grass = _Grass * (1.0 - smoothstep(0.3, 0.6, bare));
    color *= mix(turf.g, mix(1.0, turf.r, smoothstep(0.3, 0.65, near.r)), grass);
#ifdef COVERED
    color = Covered(color, near.r * 0.6 + broad.r * 0.4 - bare * 0.25);
#endif
    float way = inside.x + fine * 0.08;
    if (way > -0.1) {
        // From afar, the joints disappear, so that the eye rests on the ways.
        float stone = texture(_Patterns, vec3(place * 0.5, kPaving)).r * 2.0;
        vec3 paved = _Paving.rgb * mix(stone, 1.0, 0.8 * smoothstep(22.0, 40.0, 1.0 / gl_FragCoord.w));
        paved *= 0.7 + 0.3 * smoothstep(0.02, 0.16, way);  // the kerb
        float line = smoothstep(0.17, 0.19, way) * (1.0 - smoothstep(0.27, 0.3, way));  // beside the kerb
        paved = mix(paved, _Border.rgb, _Border.a * line);
#ifdef COVERED
        paved = Covered(paved, near.r * 0.55);
#endif
        color = mix(color, paved, smoothstep(-0.02, 0.03, way) * _Paving.a);
    }

    color = Lit(color) * MiddleLight(place);
#ifdef FOG
    color = Fogged(color);
#endif
    pixel = vec4(color, 1.0);
}
#endif
