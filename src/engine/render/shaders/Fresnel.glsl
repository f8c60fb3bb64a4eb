// A coloured shine round the outline of a figure, over its own look. _Alpha 0 shows nothing.
#pragma name "Effect/Fresel.Add"
#pragma blend add
#pragma no_depth
#include "Common.glsl"

uniform vec4 _MainTex_Color;  // = 1 1 1 1
uniform float _Alpha;
VARYING vec3 shine;

#ifdef VERTEX
void main() {
    vec3 point = WorldPoint();
    gl_Position = _ViewProjection * vec4(point, 1.0);
    float rim = 1.0 - abs(dot(WorldNormal(), normalize(point)));
    shine = _MainTex_Color.rgb * _Alpha * (0.35 + rim * rim * 1.2);
}
#else
void main() { pixel = vec4(shine, 0.0); }
#endif
