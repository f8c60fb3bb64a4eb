// Shows things that can't be used at the moment with few of their colours, tinted with _Dye.
#pragma name "UI/Gray"
#pragma blend mix
#pragma two_sided
#pragma no_depth
#include "Flat.glsl"

uniform mediump vec4 _Dye;             // = 0.92 0.94 1 1
uniform mediump float _Level;          // = 0.26
uniform mediump float _Flatness;       // = 0
uniform mediump float _PanelFlatness;  // = 0
uniform mediump float _Colors;         // = 0

#ifdef VERTEX
void main() { FlatVertex(); }
#else
void main() {
    mediump vec4 result = Picture(place) * ink;
    mediump float light = dot(result.rgb, vec3(0.3, 0.59, 0.11));
    // Flat surfaces get the same brightness, so that bright and dark buttons look alike and their letters are less
    // noticeable.
#ifdef TEXTURED
    mediump float flatness = _Flatness;
    mediump vec3 colors = (result.rgb - light) * _Colors;
#else
    if (light == 0.0) result.a = 0.0;  // without its shadow, a button lies flat
    mediump float flatness = _PanelFlatness;
    mediump vec3 colors = vec3(0.0);
#endif
    Show(vec4(_Dye.rgb * mix(light, _Level * result.a, flatness) + colors, result.a));
}
#endif
