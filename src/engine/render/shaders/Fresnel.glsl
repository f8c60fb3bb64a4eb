// A coloured glow around the outline of a figure, drawn over its normal look. With an _Alpha of 0 it is invisible.
#pragma name "Effect/Fresel.Add"
#pragma blend add
#pragma no_depth
#include "Common.glsl"

uniform vec4 _MainTex_Color;  // = 1 1 1 1
uniform float _Alpha;
uniform float _Fill;  // = 0.35    brightness of the glow in the middle of the figure
VARYING vec3 shine;

#ifdef VERTEX
void main() {
    vec3 point = WorldPoint();
    gl_Position = _ViewProjection * vec4(point, 1.0);
    float rim = 1.0 - abs(dot(WorldNormal(), normalize(point)));
    shine = _MainTex_Color.rgb * _Alpha * (_Fill + rim * rim * 1.2);
}
#else
void main() { pixel = vec4(shine, 0.0); }
#endif
