// A figure of light with running lines, as it appears before it becomes solid. _Alpha 0 shows nothing.
#pragma blend add
#pragma no_depth
#include "Common.glsl"

uniform vec4 _Color;   // = 0.3 0.75 1 1
uniform float _Alpha;  // = 1
uniform float _Reach;  // = 1000    height above the ground up to which the figure shines
VARYING vec2 shine;    // brightness, height

#ifdef VERTEX
void main() {
    vec3 point = WorldPoint();
    gl_Position = _ViewProjection * vec4(point, 1.0);
    float rim = 1.0 - abs(dot(WorldNormal(), normalize(point)));
    shine = vec2(0.35 + rim * 1.1, point.y + _CameraPosition.y);
}
#else
void main() {
    float lines = 0.7 + 0.3 * sin(shine.y * 40.0 - _Time.x * 9.0);
    float low = 1.0 - smoothstep(0.2 * _Reach, _Reach, shine.y);
    pixel = vec4(_Color.rgb * shine.x * lines * low * _Alpha, 0.0);
}
#endif
