// Draws the city of a player outside the alliance as a signal of the radar. The blending is solid,
// because additive light would hardly be visible on the bright land.
#pragma name "World/Signal"
#pragma blend solid
#include "Common.glsl"

uniform vec4 _Dark;   // = 0.13 0.24 0.46 1
uniform vec4 _Color;  // = 0.5 0.8 1 1
VARYING vec2 shine;   // brightness, height
VARYING vec3 paint;   // the model's own colour

#ifdef VERTEX
void main() {
    vec3 point = WorldPoint();
    gl_Position = _ViewProjection * vec4(point, 1.0);
    vec3 facing = WorldNormal();
    float rim = 1.0 - abs(dot(facing, normalize(point)));
    // Each side of a block has its own brightness, so that the ship keeps its shape.
    paint = color.rgb * tint.rgb;
    float side = dot(facing, vec3(-0.55, 0.35, -0.15));
    shine = vec2(dot(color.rgb, vec3(0.36)) + side - 0.15 + rim * 0.3, point.y + _CameraPosition.y);
}
#else
void main() {
    float lines = 0.88 + 0.12 * sin(shine.y * 7.0 - _Time.x * 4.0);
    vec3 signal = mix(_Dark.rgb, _Color.rgb, shine.x * lines);
    pixel = vec4(mix(signal, paint * (0.45 + 0.75 * shine.x), 0.62), 1.0);
}
#endif
