// Light that shines out of the middle of a picture: a bright core, and soft beams that turn slowly. Below the middle, where
// windows have their texts, it is weaker.
#pragma name "UI/Rays"
#pragma blend add
#pragma two_sided
#pragma no_depth
#include "Flat.glsl"

#ifdef VERTEX
void main() { FlatVertex(); }
#else
void main() {
    vec2 from = place * 2.0 - 1.0;
    float far = length(from), angle = atan(from.y, from.x) + _Time.x * 0.05;
    // Waves of several widths that turn against each other, so that no beam stays as it is. They close after a full turn.
    float beams = sin(angle * 9.0) + 0.7 * sin(angle * 5.0 - _Time.x * 0.21) + 0.6 * sin(angle * 16.0 + _Time.x * 0.33);
    float fade = max(1.0 - far, 0.0);
    float light = mix(1.0, smoothstep(-0.3, 1.7, beams), smoothstep(0.0, 0.16, far)) * fade * sqrt(fade) +
                  0.5 * exp(-far * far * 20.0) * min(fade * 4.0, 1.0);
    light *= 1.0 - 0.75 * smoothstep(0.02, 0.2, -from.y);
    Show(vec4(ink.rgb * light, 0.0));
}
#endif
