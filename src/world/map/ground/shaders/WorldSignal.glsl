// Draws the city of a player outside the alliance as a signal of the radar. The blending is solid,
// because additive light would hardly be visible on the bright land.
#pragma name "World/Signal"
#pragma blend solid
#include "Common.glsl"

uniform vec4 _Dark;   // = 0.07 0.2 0.38 1
uniform vec4 _Color;  // = 0.45 0.82 1 1
VARYING vec2 shine;   // brightness, height

#ifdef VERTEX
void main() {
    vec3 point = WorldPoint();
    gl_Position = _ViewProjection * vec4(point, 1.0);
    float rim = 1.0 - abs(dot(WorldNormal(), normalize(point)));
    shine = vec2(dot(color.rgb, vec3(0.27)) + rim * 0.35, point.y + _CameraPosition.y);
}
#else
void main() {
    float lines = 0.88 + 0.12 * sin(shine.y * 7.0 - _Time.x * 4.0);
    pixel = vec4(mix(_Dark.rgb, _Color.rgb, shine.x * lines), 1.0);
}
#endif
