// For shaders that process a whole picture into another one.
#include "Common.glsl"

uniform sampler2D _MainTex;
VARYING vec2 place;

#ifdef VERTEX
void main() {
    gl_Position = vec4(position.xy, 0.0, 1.0);
    place = position.xy * 0.5 + 0.5;
}
#endif
