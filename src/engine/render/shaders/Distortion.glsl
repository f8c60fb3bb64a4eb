// Bends the picture behind it, as hot air does. ThermalDisturbance says how much: 0 shows no trace of it.
#pragma name "Korvex/Effect/Distortion(GrabPass)"
#pragma blend mix
#pragma two_sided
#pragma no_depth
#include "Flat.glsl"

uniform sampler2D _GrabTexture;  // everything drawn so far
uniform float ThermalDisturbance;

#ifdef VERTEX
void main() { FlatVertex(); }
#else
void main() {
    vec2 screen = gl_FragCoord.xy * _ScreenSize.zw;
    vec2 bend = vec2(sin(screen.y * 40.0 + _Time.x * 5.0) + sin(screen.y * 87.0 - _Time.x * 7.0),
                     sin(screen.x * 35.0 + _Time.x * 4.0)) * 0.05 * ThermalDisturbance;
    // The effect fades out towards the edges of its own area.
    vec2 edge = clamp(min(place, 1.0 - place) * 6.0, 0.0, 1.0);
    Show(vec4(texture(_GrabTexture, screen + bend * edge.x * edge.y).rgb, 1.0));
}
#endif
