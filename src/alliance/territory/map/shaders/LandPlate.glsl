// Shows a tile of the land that an alliance would get by a new building. Its mesh reaches from -1 to 1, and may be
// scaled flat.
#pragma name "World/LandPlate"
#pragma blend mix
#pragma two_sided
#pragma no_depth
#include "Common.glsl"

uniform vec4 _TintColor;  // = 1 1 1 0.5
VARYING vec2 place;

#ifdef VERTEX
void main() {
    gl_Position = _ViewProjection * vec4(WorldPoint() + vec3(0.0, 0.2, 0.0), 1.0);
    place = position.xz;
}
#else
void main() {
    float rim = max(abs(place.x), abs(place.y));
    float amount = _TintColor.a * (1.0 - smoothstep(0.94, 0.97, rim)) * (0.3 + 0.25 * rim * rim);
    pixel = vec4(min(_TintColor.rgb * 2.0, 1.0), 1.0) * amount;
}
#endif
