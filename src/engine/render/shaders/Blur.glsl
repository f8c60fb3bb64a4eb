// Mixes each point with its neighbours along _Step.
#include "Screen.glsl"

uniform vec4 _Step;

#ifdef FRAGMENT
void main() {
    pixel = texture(_MainTex, place) * 0.4 + (texture(_MainTex, place + _Step.xy) + texture(_MainTex, place - _Step.xy)) * 0.3;
}
#endif
