// A shallow stream that winds along the x axis of its flat model, with wet banks. The model is two units wide.
#pragma name "Effect/Stream"
#pragma blend mix
#pragma no_depth
#include "Common.glsl"

uniform highp sampler2DArray _Patterns;
VARYING mediump vec4 ink;
VARYING vec2 place;   // in the world
VARYING vec2 inside;  // x: metres along the stream; y: from its middle, 1 is the model's edge

#ifdef VERTEX
void main() {
    vec3 point = WorldPoint();
    gl_Position = _ViewProjection * vec4(point, 1.0);
    ink = color * tint;
    place = point.xz + _CameraPosition.xz;
    inside = vec2(position.x * length(vec3(placeX.x, placeY.x, placeZ.x)), position.z);
}
#else
vec2 Soil(vec2 at) { return texture(_Patterns, vec3(at, 9.0)).rg; }

void main() {
    float fine = Soil(place * 0.19).r - 0.5;
    float away = abs(inside.y + (Soil(vec2(inside.x * 0.013, 0.3)).r - 0.5) * 1.1) + fine * 0.22;
    float water = 1.0 - smoothstep(0.42, 0.45, away), bank = 1.0 - smoothstep(0.45, 0.72, away);
    float ripple = Soil(vec2(inside.x * 0.07 - _Time.x * 0.07, inside.y * 0.5)).g;
    vec3 color = ink.rgb * mix(1.25, 0.7, 1.0 - smoothstep(0.05, 0.42, away));
    color += 0.28 * smoothstep(0.6, 0.68, ripple) + 0.3 * smoothstep(0.35, 0.42, away + ripple * 0.05);
    pixel = vec4(color, 1.0) * water * 0.9 + vec4(0.0, 0.0, 0.0, 0.38 * bank) * (1.0 - water);
}
#endif
