// Solid things that are being built. What lies above the top of the finished part isn't drawn.
#pragma name "City/Rising"
#pragma blend solid
#pragma two_sided
#define main Surface
#include "Standard.glsl"
#undef main

uniform vec4 _Top;  // = 1000 0 0 0 x: height in the world
VARYING float depth;     // metres below the top
VARYING float flatness;  // 1 on level ground and floors, which have no bright edge

#ifdef VERTEX
void main() {
    Surface();
    depth = _Top.x - WorldPoint().y - _CameraPosition.y;
    flatness = smoothstep(0.5, 0.9, abs(WorldNormal().y));
}
#else
void main() {
    if (depth < 0.0) discard;
    Surface();
    if (!gl_FrontFacing) pixel.rgb *= 0.5;  // the inner sides of walls
    pixel.rgb = mix(vec3(1.0, 0.86, 0.5), pixel.rgb, max(flatness, smoothstep(0.05, 0.16, depth)));
}
#endif
