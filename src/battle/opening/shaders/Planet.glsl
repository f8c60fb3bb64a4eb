// The world of the plain, seen from space: seas, land, deserts and clouds on a sphere round the origin of its model.
#pragma name "Film/Planet"
#pragma blend solid
#include "Ground.glsl"

uniform vec4 _Sea;     // = 0.16 0.46 0.62 1
uniform vec4 _Coast;   // = 0.30 0.68 0.72 1
uniform vec4 _Land;    // = 0.44 0.68 0.42 1
uniform vec4 _Wood;    // = 0.28 0.54 0.42 1
uniform vec4 _Desert;  // = 0.85 0.66 0.44 1
uniform vec4 _Cloud;   // = 0.97 0.98 1.0 1
VARYING vec3 place;

#ifdef VERTEX
void main() {
    PlaceGround(WorldNormal());
    place = position;
}
#else
float Random(vec3 cell) {
    cell = fract(cell * 0.1031);
    cell += dot(cell, cell.zyx + 31.32);
    return fract((cell.x + cell.y) * cell.z);
}

float Noise(vec3 at) {
    vec3 cell = floor(at), part = smoothstep(0.0, 1.0, at - cell);
    vec4 low, high;
    for (int i = 0; i < 4; ++i) {
        vec3 corner = cell + vec3(i & 1, i >> 1, 0);
        low[i] = Random(corner);
        high[i] = Random(corner + vec3(0, 0, 1));
    }
    vec4 level = mix(low, high, part.z);
    return mix(mix(level.x, level.y, part.x), mix(level.z, level.w, part.x), part.y);
}

// Returns noise around 0.5, with finer and finer details.
float Rough(vec3 at) {
    float sum = 0.0, share = 0.5;
    for (int i = 0; i < 6; ++i, share *= 0.5, at = at * 2.03 + 7.1) sum += share * Noise(at);
    return sum;
}

void main() {
    vec3 at = normalize(place);
    float height = Rough(at * 2.6 + 3.0) - 0.5;
    float wet = Rough(at * 3.4 + 19.0) - 0.5;
    vec3 ground = mix(_Land.rgb, _Wood.rgb, smoothstep(0.02, 0.05, wet));
    ground = mix(ground, _Desert.rgb, smoothstep(0.05, 0.07, -wet));
    ground *= 0.9 + 1.2 * max(height, 0.0);
    vec3 sea = mix(_Sea.rgb, _Coast.rgb, smoothstep(-0.05, 0.0, height));
    vec3 color = mix(sea, ground, smoothstep(0.0, 0.004, height));
    // Clouds lie in bands along the equator.
    vec3 sky = at * vec3(3.0, 7.0, 3.0) + 2.0 * Noise(at * 4.0);
    color = mix(color, _Cloud.rgb, 0.85 * smoothstep(0.56, 0.66, Rough(sky + 41.0)));
    pixel = vec4(Lit(color) + 0.22 * color, 1.0);  // the night side isn't black
}
#endif
