// Processes a finished picture. SMOOTH smooths the steps along edges. GRADED changes the colours. SOFT adds a glow
// around bright things, and blurs.
#include "Screen.glsl"

uniform vec4 _Grade;  // saturation, contrast, brightness, vignette
uniform vec4 _Tint;
uniform sampler2D _SoftTex;
uniform vec4 _SoftAmount;  // shine, blur

#ifdef FRAGMENT
const vec3 kBrightness = vec3(0.3, 0.59, 0.11);

#ifdef SMOOTH
// Green alone is close to the brightness of all three colours.
float Bright(ivec2 at) { return texelFetch(_MainTex, at, 0).g; }

// Finds the direction of an edge at this pixel and mixes the colours along it.
vec4 Smoothed() {
    ivec2 last = textureSize(_MainTex, 0) - 1;
    ivec2 at = ivec2(gl_FragCoord.xy), low = max(at - 1, ivec2(0)), high = min(at + 1, last);
    float a = Bright(low), b = Bright(ivec2(high.x, low.y)), c = Bright(ivec2(low.x, high.y)), d = Bright(high);
    vec2 along = vec2((c + d) - (a + b), (a + c) - (b + d));
    float least = max((a + b + c + d) * 0.03, 0.008);
    along = clamp(along / (min(abs(along.x), abs(along.y)) + least), -4.0, 4.0) / vec2(last + 1);
    return (texture(_MainTex, place + along * 0.17) + texture(_MainTex, place - along * 0.17)) * 0.5;
}
#endif

void main() {
#ifdef SMOOTH
    vec4 result = Smoothed();
#else
    vec4 result = texture(_MainTex, place);
#endif
#ifdef SOFT
    vec3 soft = texture(_SoftTex, place).rgb;
    float excess = max(dot(soft, kBrightness) - 0.65, 0.0);
    result.rgb = mix(result.rgb, soft, _SoftAmount.y) + soft * excess * 2.0 * _SoftAmount.x;
#endif
#ifdef GRADED
    result.rgb = mix(vec3(dot(result.rgb, kBrightness)), result.rgb, _Grade.x);
    result.rgb = ((result.rgb - 0.5) * _Grade.y + 0.5) * _Grade.z * _Tint.rgb;
    vec2 corner = place - 0.5;
    result.rgb *= 1.0 - dot(corner, corner) * _Grade.w * 2.0;
#endif
    pixel = result;
}
#endif
