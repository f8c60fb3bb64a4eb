// A low bank of mist: thick in its middle, torn at its edges, and slowly drifting. Its model is flat, so that what grows
// there stands out of it; `City/InMist` lets that fade towards its foot.
#pragma name "City/Mist"
#pragma blend mix
#pragma no_depth
#include "Common.glsl"

uniform vec4 _Color;  // = 0.95 0.96 1 0.8
uniform highp sampler2DArray _Patterns;
VARYING vec4 place;  // position on the ground, then relative to the bank's middle, where 1 is its edge
VARYING float thickness;

#ifdef VERTEX
const float kRadius = 6.7;  // a little less than that of the model

void main() {
    vec3 point = WorldPoint();
    gl_Position = _ViewProjection * vec4(point, 1.0);
    place = vec4((point + _CameraPosition).xz, position.xz / kRadius);
    // The mist leaves by sinking into the ground.
    thickness = _Color.a * smoothstep(0.0, 0.4, point.y + _CameraPosition.y);
}
#else
void main() {
    vec2 wisps = texture(_Patterns, vec3(place.xy * 0.05 + vec2(_Time.x * 0.008, 0.0), 9.0)).rg;
    float shape = wisps.r * 0.7 + wisps.g * 0.3 - 0.5;
    float inside = 1.0 - dot(place.zw, place.zw);
    float alpha = thickness * smoothstep(0.0, 0.4, inside) * smoothstep(-0.2, 0.8, inside + shape * 2.2);
    vec3 color = _Color.rgb * mix(vec3(0.8, 0.88, 1.0), vec3(1.06, 1.02, 0.97), clamp(0.5 + shape * 2.5, 0.0, 1.0));
    pixel = vec4(color * alpha, alpha);
}
#endif
