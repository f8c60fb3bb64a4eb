// One side of a tile on an alliance's border: a line of light along z = -10, a glow on the ground behind it, and a low
// curtain above it.
#pragma name "World/Boundary"
#pragma blend mix
#pragma two_sided
#pragma no_depth
#include "Common.glsl"

uniform vec4 _TintColor;  // = 1 1 1 1
VARYING vec3 place;  // x: along the map; y: height above the ground; z: distance behind the line

#ifdef VERTEX
void main() {
    vec3 point = WorldPoint();
    gl_Position = _ViewProjection * vec4(point, 1.0);
    place = vec3(dot(point.xz + _CameraPosition.xz, vec2(1.0)), position.y - 0.4, position.z + 10.0);
}
#else
void main() {
    float way = max(place.z / 9.0, place.y / 2.5);
    float line = 1.0 - smoothstep(0.07, 0.11, way);
    float fade = clamp(1.0 - way, 0.0, 1.0);
    float amount = max(line * 0.9, fade * fade * (0.45 + 0.08 * sin(place.x * 0.12 - _Time.x * 1.6)));
    pixel = vec4(mix(_TintColor.rgb, vec3(1.0, 0.9, 0.7), 0.35 + 0.3 * line), 1.0) * amount;
}
#endif
