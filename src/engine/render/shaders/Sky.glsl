// The sky behind everything: three colours from below the horizon to the top, and the sun.
#pragma blend solid
#pragma two_sided
#pragma no_depth
#include "Common.glsl"

uniform vec4 _TopColor;      // = 0.22 0.42 0.75 1
uniform vec4 _HorizonColor;  // = 0.74 0.85 0.95 1
uniform vec4 _BottomColor;   // = 0.42 0.5 0.58 1
uniform vec3 _SunDirection;
uniform vec3 _SunColor;
VARYING vec3 way;

#ifdef VERTEX
uniform mat4 _ClipToWorld;  // from a point of the screen to its direction in the world
void main() {
    gl_Position = vec4(position.xy, 1.0, 1.0);
    vec4 far = _ClipToWorld * vec4(position.xy, 1.0, 1.0);
    way = far.xyz / far.w;
}
#else
void main() {
    vec3 direction = normalize(way);
    float height = direction.y;
    vec3 color = mix(_HorizonColor.rgb, _TopColor.rgb, smoothstep(0.0, 0.55, height));
    color = mix(_BottomColor.rgb, color, smoothstep(-0.6, 0.0, height));
    float sun = max(dot(direction, _SunDirection), 0.0);
    color += _SunColor * (0.25 * pow(sun, 12.0) + smoothstep(0.9985, 0.9993, sun));
    pixel = vec4(color, 1.0);
}
#endif
