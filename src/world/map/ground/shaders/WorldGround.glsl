// The ground of the world map. The corners of its mesh carry a Landscape::Spot: warmth, dryness, woods and light as
// their colour, the distances to the shore, the black land, the next river and the next path in `uv` and `uv1`, and
// three heights in place of a normal.
#pragma name "World/Ground"
#pragma blend solid
#include "Ground.glsl"

uniform vec4 _Moss;     // = 0.3 0.54 0.4 1
uniform vec4 _Meadow;   // = 0.48 0.64 0.31 1
uniform vec4 _Heath;    // = 0.59 0.51 0.57 1
uniform vec4 _Steppe;   // = 0.76 0.64 0.38 1
uniform vec4 _Woods;    // = 0.7 0.8 0.76 1
uniform vec4 _Groves;   // = 0.84 0.75 0.74 1
uniform vec4 _Sand;     // = 0.87 0.76 0.57 1
uniform vec4 _Shallow;  // = 0.33 0.62 0.63 1
uniform vec4 _Deep;     // = 0.1 0.27 0.44 1
uniform vec4 _Ash;      // = 0.19 0.17 0.21 1
uniform vec4 _Ember;    // = 0.95 0.42 0.16 1
VARYING vec2 place;  // in tiles
VARYING vec4 region;
VARYING vec4 inside;
VARYING vec3 heights;  // here, further up the screen, and towards the sun

#ifdef VERTEX
void main() {
    place = PlaceGround(vec3(0.0, 1.0, 0.0)) / 20.0;
    region = color;
    inside = vec4(uv, uv1);
    heights = normal;
}
#else
const float kTurf = 10.0;  // layer of _Patterns with grass and pebbles
const float kStep = 0.17;  // height of a terrace

vec2 Chances(vec2 cell) {
    vec3 mixed = fract(cell.xyx * vec3(0.1031, 0.103, 0.0973));
    mixed += dot(mixed, mixed.yzx + 33.33);
    return fract((mixed.xx + mixed.yz) * mixed.zy);
}

// Returns the height of low hillocks, which are only seen from near by.
float Hillocks(vec2 at) { return texture(_Patterns, vec3(at * 0.075, 9.0), 3.0).r; }

// Returns the ground's colour in a region; `kind` holds warmth and dryness from 0 to 1.
vec3 RegionColor(vec2 kind) {
    return mix(mix(_Moss.rgb, _Meadow.rgb, kind.x), mix(_Heath.rgb, _Steppe.rgb, kind.x), kind.y);
}

#ifdef BOUNARY_ON
uniform sampler2D _BoundaryTex1;  // borders of alliance territories, drawn by AllianceTileManager
uniform vec4 _BoundaryColor[4];
uniform int _CameraDisByGL;

// Adds the borders of alliance territories: a line along the border, and a glow that fades into the territory.
vec3 WithBorders(vec3 ground) {
    ivec2 size = textureSize(_BoundaryTex1, 0);
    ivec2 tile = ivec2(floor(place)) - (1200 - size) / 2;  // maps of all sizes have the same middle
    if (any(lessThan(tile, ivec2(0))) || any(greaterThanEqual(tile, size))) return ground;
    int code = int(texelFetch(_BoundaryTex1, ivec2(tile.x, size.y - 1 - tile.y), 0).r * 255.0 + 0.5);  // row 0 is the top
    if (code > 63) return ground;
    vec2 inTile = fract(place);
    vec4 ways = mix(vec4(1.0), vec4(inTile.yx, 1.0 - inTile), notEqual(ivec4(code) & ivec4(8, 4, 2, 1), ivec4(0)));
    float way = min(min(ways.x, ways.y), min(ways.z, ways.w));
    float width = 0.08 + 0.004 * float(_CameraDisByGL);
    float amount = max(0.9 * (1.0 - smoothstep(width * 0.7, width * 1.3, way)), 0.5 * (1.0 - way) * (1.0 - way));
    return mix(ground, mix(_BoundaryColor[code >> 4].rgb, vec3(1.0, 0.9, 0.7), 0.35), amount);
}
#endif

void main() {
    float closeness = 1.0 - smoothstep(200.0, 330.0, _CameraPosition.y);
    vec2 broad = Soil(place * 0.083) - 0.5;
    vec2 near = Soil(place.yx * 0.53) - 0.5;

    // Regions and woods meet at frayed, but clear borders.
    vec3 kind = smoothstep(vec3(0.485, 0.485, 0.4), vec3(0.515, 0.515, 0.55), region.rgb + (broad.r * 0.12 + near.r * 0.02) * vec3(1.0, -1.0, 1.0));
    vec3 color = RegionColor(kind.rg) * mix(vec3(1.0), mix(_Woods.rgb, _Groves.rgb, kind.g), kind.b);
    color *= region.a * 2.0 + near.r * 0.08 + near.g * 0.05;
    // Lighter and darker grass, in patches; from afar, they have a clear edge
    vec2 patches = vec2(1.0, -1.0) * (broad.r + near.r * 0.08) - 0.06;
    float softness = 0.12 * closeness;
    color *= 1.0 + 0.07 * (smoothstep(-softness, 0.02 + softness, patches.x) - smoothstep(-softness, 0.02 + softness, patches.y));
#ifndef TILE_OFF
    if (_CameraPosition.y < 360.0) {
        // Muted as in the city; from afar, the meadows shine.
        color *= mix(vec3(1.0), vec3(0.95, 0.88, 1.06), closeness * kind.r * (1.0 - kind.g));
        // Tall dark grass and lichen in the open, and tall grass beside the paths
        float wayside = 1.0 - smoothstep(0.5, 1.1, abs(inside.w) + near.g * 0.6);
        float tall = max(smoothstep(-0.02, 0.2, near.r * 0.15 - broad.r), wayside * 0.7);
        color *= mix(vec3(1.0), vec3(0.84, 0.9, 0.87), tall * closeness);
        vec3 lichen = mix(vec3(0.55, 0.47, 0.6), vec3(0.62, 0.55, 0.4), kind.r);
        color = mix(color, lichen, 0.3 * closeness * smoothstep(0.02, 0.26, near.r * 0.3 + broad.r));
        vec2 turf = texture(_Patterns, vec3(place.x + place.y, place.y - place.x, 0.0) * 0.8 + vec3(0.0, 0.0, kTurf)).rg;
        color *= 0.25 + 1.5 * mix(turf.r, turf.g, kind.g);

        // Hillocks: their sides towards the camera are in the shade, and their tops catch the light.
        float hillock = Hillocks(place), behind = Hillocks(place + vec2(-0.3, 0.3));
        float edge = smoothstep(0.5, 0.515, behind) - smoothstep(0.5, 0.515, hillock);
        color *= 1.0 + closeness * (clamp((hillock - behind) * 2.2, -0.13, 0.13) - (edge > 0.0 ? 0.16 : 0.12) * edge);

        // Flowers stand close together in beds of one colour.
        vec2 field = place * 0.8, bed = Chances(floor(field)), stalk = place * 11.0, petal = Chances(floor(stalk));
        float crowd = step(0.6, bed.x) * (1.0 - length(fract(field) - 0.3 - 0.4 * bed.yx) * 3.6 + near.r);
        float bloom = (1.0 - smoothstep(0.14, 0.24, length(fract(stalk) - 0.3 - 0.4 * petal))) * step(petal.x, crowd);
        vec3 petals = bed.y < 0.35 ? vec3(0.95, 0.82, 0.42) : bed.y < 0.8 ? vec3(0.9, 0.56, 0.78) : vec3(0.9, 0.92, 0.85);
        color = mix(color, petals, bloom * closeness);
    }
#endif

    // Paths: trodden earth with a pale rim, two soft ruts, pebbles, and clumps of grass between the ruts
    float way = abs(inside.w) + near.r * 0.07, soft = fwidth(inside.w) * 0.7 + 0.012;
    vec2 rough = Soil(place * 1.3) - 0.5, spot = place * 8.0, pebble = Chances(floor(spot));
    vec3 earth = vec3(0.66, 0.55, 0.4) * (1.0 + near.g * 0.2 + rough.g * 0.2 * closeness);
    earth *= 1.0 + 0.1 * smoothstep(0.2, 0.3, way);
    earth *= 1.0 - 0.24 * closeness * (smoothstep(0.04, 0.11, way) - smoothstep(0.13, 0.21, way));
    float stone = step(0.7, pebble.x) * (1.0 - smoothstep(0.15, 0.2, length(fract(spot) - 0.3 - 0.4 * pebble.yx)));
    earth *= 1.0 + closeness * stone * (0.5 * pebble.y - 0.15);
    float tuft = closeness * (1.0 - smoothstep(0.0, 0.015, way + 0.03 - 0.42 * rough.r));
    color *= 1.0 - 0.2 * (1.0 - smoothstep(0.32, 0.42 + soft, way));
    float road = 1.0 - smoothstep(0.31 - soft, 0.31 + soft, way);
    color = mix(color, earth, road * (1.0 - 0.7 * tuft));

    // From afar, a strip of bare earth with pale stones parts two states. The soil is lighter on one side of it.
    vec2 beyond = place - 600.0, away = abs(beyond);  // maps of all sizes have the same middle
    float border = min(away.x, away.y), width = 0.35 + 0.0009 * _CameraPosition.y, open = (1.0 - road) * (1.0 - closeness);
    color *= 1.0 + 0.09 * open * sign(beyond.x * beyond.y) * exp(-0.1 * border);
    float strip = 1.0 - smoothstep(0.75, 0.95, border / width + near.r * 0.8);
    color = mix(color, vec3(0.5, 0.42, 0.36) * (1.0 + near.g * 0.3), 0.8 * strip * open);
    vec2 along = vec2(away.x < away.y ? place.y : place.x, 0.0) / width, marker = vec2(fract(along.x / 1.7) * 1.7 - 0.85, border / width);
    float boulder = 1.0 - smoothstep(0.26, 0.33, length(marker));
    color *= 1.0 - 0.4 * open * (1.0 - smoothstep(0.3, 0.45, length(marker - vec2(0.15, 0.0))));
    color = mix(color, vec3(0.8, 0.76, 0.7) * (marker.x > 0.06 ? 0.74 : 1.0), boulder * open);

#ifdef COVERED
    color = Covered(color, 0.45 + near.r * 0.6 + broad.r * 0.4 - 0.25 * road);
#endif

    // Terraces. Their cliffs are painted; the ground is flat. A cliff is as high as the slope is steep, so it gets lower
    // towards its ends.
    vec3 rise = heights - 0.05 * (1.0 - smoothstep(1.5, 6.0, abs(inside.z))) + near.r * 0.006;
    vec2 slope = (heights.yz - heights.x) * smoothstep(0.4, 1.1, abs(inside.w)), steep = smoothstep(0.008, 0.045, slope);
    rise.yz = rise.x + slope * steep;
    float terrace = max(ceil((rise.x - 0.6) / kStep), 0.0), next = 0.6 + kStep * terrace;
    float blur = fwidth(rise.x) + 0.0004;
    // Where the slope is too gentle for a cliff, the land gets lighter evenly.
    float lightness = mix(clamp((rise.x - 0.6) / kStep + 0.5, 0.0, terrace + 0.5), terrace, steep.x);
    // The edge above a cliff catches the light.
    float lip = step(0.5, terrace) * steep.x * (1.0 - smoothstep(0.004, 0.004 + blur, rise.x - next + kStep));
    color *= 1.0 + 0.07 * lightness + 0.14 * lip - 0.28 * smoothstep(0.0, 0.03 + blur, rise.z - next);
    if (rise.y > next) {
        float along = (place.x + place.y) * 2.6 + near.r * 1.5;
        float facet = Chances(vec2(floor(along), 3.0)).x;
        float crack = 1.0 - smoothstep(0.0, 0.06, abs(fract(along) - 0.5 + facet * 0.4));
        float down = (rise.y - next) / max(rise.y - rise.x, 0.0001);  // 0 at the upper edge, 1 at the foot
        vec3 rock = mix(vec3(0.68, 0.56, 0.49), color, 0.15) * (rise.z > rise.x ? 0.95 : 1.2) * (0.8 + 0.4 * facet);
        rock *= (1.0 - 0.3 * crack) * (down > 0.8 - 0.16 * facet ? 0.6 : down > 0.4 + 0.1 * facet ? 0.82 : 1.0);
        color = mix(color * 1.1, rock, smoothstep(0.06, 0.1, down - 0.16 * facet + 0.1));  // grass hangs over the edge
    }

    float river = abs(inside.z + broad.r * 1.2) * 1.6 - 0.6;
    float shore = min(inside.x + broad.g * 0.5 + broad.r, river) + near.r * 0.15;
    vec3 water = mix(_Shallow.rgb, _Deep.rgb, clamp(-shore * 0.24, 0.0, 1.0)) * (1.0 + near.g * 0.1);
    float ford = (1.0 - smoothstep(0.1, 0.42, way + 0.3 * rough.r)) * smoothstep(-1.0, -0.5, shore);
    water = mix(water, mix(_Shallow.rgb, _Sand.rgb, 0.35), 0.8 * ford);
    float ripple = abs(fract(shore * 2.2 - _Time.x * 0.15) - 0.5);
    water += 0.22 * clamp(1.0 + shore * 1.5, 0.0, 1.0) * smoothstep(0.3, 0.5, ripple);
    // The beach is dark where waves have wetted it, and its sand runs out between tufts of grass.
    vec3 sand = _Sand.rgb * (1.0 + near.g * 0.2) * mix(0.78, 1.0, smoothstep(0.08, 0.16, shore));
    color = mix(sand, color, smoothstep(0.34, 0.42, shore + 0.45 * rough.r + 0.3 * near.r));
    color = mix(water, color, smoothstep(-0.03, 0.03, shore));

    // Around the black land, a belt of scorched earth gets darker towards it.
    float burnt = inside.y + broad.g * 2.4 + near.r * 0.25;
    color = mix(color, vec3(0.3, 0.21, 0.22) * (1.0 + near.g * 0.3), 0.9 * smoothstep(-3.4, 0.0, burnt + near.r * 0.9));
    float black = smoothstep(-0.5, 0.3, burnt);
    if (black > 0.0) {
        // Plates of cooled lava, and paths of ash
        float plate = Chances(vec2(floor((broad.r + near.r * 0.06) * 12.0), 5.0)).x;
        vec3 ash = _Ash.rgb * (1.05 + 0.5 * plate + near.g * 0.4);
        // The road is broken where the plates meet; embers glow in the cracks.
        float plates = (broad.r + near.r * 0.06) * 12.0, gap = 0.5 - abs(fract(plates) - 0.5);
        vec3 slab = vec3(0.56, 0.47, 0.42) * (0.88 + 0.24 * plate + near.g * 0.1) * (1.0 - 0.45 * smoothstep(0.2, 0.25, way));
        slab = mix(mix(_Ember.rgb, _Ash.rgb * 0.6, smoothstep(0.02, 0.05, gap)), slab, smoothstep(0.08, 0.12, gap));
        ash = mix(ash, slab, road);
        color = mix(color, ash, black);
    }

    color = Lit(color);
    float clouds = texture(_Patterns, vec3(place * 0.017 + _Time.x * vec2(0.0011, 0.0004), 9.0), 4.0).r;
    color *= 1.0 - vec3(0.22, 0.2, 0.13) * smoothstep(0.52, 0.58, clouds);  // their shadows
    float seam = abs(broad.r + near.r * 0.05), split = smoothstep(0.0, 0.12, broad.g) * black * black;
    color += _Ember.rgb * (0.3 * split * (1.0 - smoothstep(0.0, 0.07, seam)));
    color = mix(color, _Ember.rgb * 1.15, split * (1.0 - smoothstep(0.009, 0.015, seam)));
    // In the black land, rivers are of lava, with a crust that drifts on them.
    if (black > 0.0 && river < 1.2) {
        // Inside a branch, the graphics device can't choose the texture's level of detail.
        float heat = textureLod(_Patterns, vec3(place * 0.13 + _Time.x * 0.003, 9.0), 0.0).r - 0.5;
        float crust = textureLod(_Patterns, vec3(place.yx * 0.17 + _Time.x * 0.002, 9.0), 0.0).r - 0.5;
        vec3 lava = mix(vec3(0.85, 0.22, 0.06), vec3(1.0, 0.74, 0.26), smoothstep(0.1, 0.75, heat - river * 0.9));
        lava = mix(lava, vec3(0.28, 0.09, 0.1), smoothstep(0.09, 0.11, crust));
        color = mix(color, _Ember.rgb, 0.5 * black * (1.0 - smoothstep(0.0, 1.2, river)));
        color = mix(color, lava, black * (1.0 - smoothstep(-0.04, 0.04, river + near.r * 0.3)));
    }
#ifdef BOUNARY_ON
    color = WithBorders(color);
#endif
#ifdef FOG
    color = Fogged(color);
#endif
    pixel = vec4(color, 1.0);
}
#endif
