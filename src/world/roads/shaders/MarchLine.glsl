// Draws the road of a march as arrowheads that flow towards its end. `uv1` contains their speed, and the
// road's length divided by 10.
#pragma name "World/MarchLine"
#pragma blend mix
#pragma two_sided
#pragma no_depth
#include "Common.glsl"

uniform vec4 _MainTex_ST;  // = 1 0.1 0 0
VARYING vec2 place;        // across, from -1 to 1; along, in arrowheads
VARYING vec3 paint;

#ifdef VERTEX
void main() {
    gl_Position = _ViewProjection * vec4(WorldPoint(), 1.0);
    place = vec2(uv.x * 2.0 - 1.0, uv.y * uv1.y * _MainTex_ST.y * 20.0 - fract(_Time.x * uv1.x * 0.1));
    paint = color.rgb;
}
#else
void main() {
    // White marks the marches of strangers, which don't concern the player: they are narrow and pale.
    float isStranger = step(0.9, min(paint.r, min(paint.g, paint.b)));
    float aside = abs(place.x) * (1.0 + 1.8 * isStranger);
    float along = fract(place.y + aside * 0.9), fromMiddle = abs(along - 0.5);
    // Each arrowhead is sharp in front, and leaves a glow behind it.
    float arrow = (1.0 - smoothstep(0.69, 0.73, along)) * smoothstep(-0.15, 0.6, along) * (1.0 - smoothstep(0.36, 0.42, aside));
    float bed = 0.3 * (1.0 - smoothstep(0.3, 0.9, aside));
    // Some players can't tell an enemy's red from their own orange, so a white rim marks the enemy.
    float isEnemy = step(0.7, paint.r) * step(paint.g, 0.4);
    float rim = isEnemy * (1.0 - smoothstep(0.25, 0.29, fromMiddle)) * (1.0 - smoothstep(0.39, 0.43, aside));
    float shown = max(arrow, rim);
    vec3 light = mix(paint, vec3(1.0), 0.45 * smoothstep(0.6, 0.7, along));
    pixel = vec4(mix(vec3(1.0), light, arrow) * shown + paint * 0.35 * bed * (1.0 - shown), max(shown, bed));
    pixel *= 1.0 - 0.5 * isStranger;
}
#endif
