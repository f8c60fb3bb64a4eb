// One side of a tile on an alliance's border: a line of light along z = -10, a glow on the ground behind it, and a low
// curtain above it.
#pragma name "World/Boundary"
#pragma blend mix
#pragma two_sided
#pragma no_depth
#include "Common.glsl"

uniform vec4 _TintColor;  // = 1 1 1 1
VARYING vec3 place;       // along the map, above the ground, behind the line

#ifdef VERTEX
void main() {
    vec3 point = WorldPoint();
    gl_Position = _ViewProjection * vec4(point, 1.0);
    place = vec3(dot(point.xz + _CameraPosition.xz, vec2(1.0)), position.y - 0.4, position.z + 10.0);
}
#else
void main() {
    float way = max(place.z / 9.0, place.y / 4.0);
    float line = smoothstep(0.085, 0.045, way);
    float fade = clamp(1.0 - way, 0.0, 1.0);
    float amount = max(line * 0.9, fade * fade * (0.27 + 0.06 * sin(place.x * 0.12 - _Time.x * 1.6)));
    pixel = vec4(mix(_TintColor.rgb * 0.85, vec3(1.0), 0.18 + 0.3 * line), 1.0) * amount;
}
#endif
