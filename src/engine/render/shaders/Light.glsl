// Light and fog of the scene. Light is computed for each vertex; only shadows, lightmaps and fog for each pixel.
uniform vec3 _SunDirection;   // towards the sun
uniform vec3 _SunColor;
uniform vec4 kvLightColor;    // = 1 1 1 1
uniform vec4 kvAmbientColor;  // = 0.3 0.3 0.3 1

uniform vec4 kvMiddle;  // = 0 0 1 0    x, z and radius of the lit middle; how much darker it is around

#ifdef COVERED
uniform vec4 kvCover;  // colour and amount of what lies on everything that looks up, for example snow
uniform vec4 kvDusk;   // = 1 1 1 1    colour by which the scene's light is multiplied, for example at night
#endif

#ifdef LIGHTS
// Position relative to the camera, and 1 / range. For a directional light: the direction towards it, and 0.
uniform vec4 _LightPlaces[4];
uniform vec4 _LightColors[4];
#endif

// Returns the share of light that a place of the world gets. In the middle, there is a little more.
vec3 MiddleLight(vec2 place) {
    float away = smoothstep(1.0, 2.6, length(place - kvMiddle.xy) / kvMiddle.z);
    return 1.0 + kvMiddle.w * mix(vec3(0.5), vec3(-1.0, -0.9, -0.7), away);
}

#ifdef VERTEX
// Returns the share of the sunlight that a surface gets. The light reaches a little around edges.
float SunAmount(vec3 normal) { return clamp(dot(normal, _SunDirection) * 0.8 + 0.2, 0.0, 1.0); }

// Returns the light that comes from all sides: bluish from the sky, warm from the ground.
vec3 Ambient(vec3 normal) {
    return kvAmbientColor.rgb * mix(vec3(1.2, 1.05, 1.0), vec3(1.35, 1.5, 1.85), normal.y * 0.5 + 0.5);
}

vec3 OtherLights(vec3 point, vec3 normal) {
    vec3 sum = vec3(0.0);
#ifdef LIGHTS
    for (int i = 0; i < 4; ++i) {
        vec3 way = _LightPlaces[i].w > 0.0 ? _LightPlaces[i].xyz - point : _LightPlaces[i].xyz;
        float distance = length(way);
        float near = _LightPlaces[i].w > 0.0 ? clamp(1.0 - distance * _LightPlaces[i].w, 0.0, 1.0) : 1.0;
        sum += _LightColors[i].rgb * near * near * clamp(dot(normal, way / distance) * 0.7 + 0.3, 0.0, 1.0);
    }
#endif
    return sum;
}

// Returns the light on skin and hair. Strong light is weakened, whatever its colour, so that faces keep theirs.
vec3 SoftLight(vec3 light) {
    vec3 excess = max(light - 0.65, 0.0);
    return light - excess + 0.5 * excess / (0.5 + excess);
}

// Returns the share of the whole light that comes from the sun, and so is missing in a shadow.
float SunPart(vec3 sunlight, vec3 light) { return dot(sunlight, vec3(0.33)) / max(dot(light, vec3(0.33)), 0.01); }
#endif

#ifdef SHADOWS
uniform mat4 _ToShadow;  // converts from the world, relative to the camera, to the shadow map
uniform float _ShadowPixel;  // how large one of the shadow map's pixels is in the world
#ifdef FRAGMENT
uniform highp sampler2DShadow _ShadowMap;
// Returns 1 in the light, 0 in the shadow, and numbers between them at soft edges.
float Sunlight(vec3 place) {
#if DETAIL > 200
    const vec3 one = vec3(0.7, 0.25, 0.0) / 1024.0, other = vec3(-0.25, 0.7, 0.0) / 1024.0;  // soft edges
    return (texture(_ShadowMap, place + one) + texture(_ShadowMap, place - one) + texture(_ShadowMap, place + other) +
            texture(_ShadowMap, place - other)) * 0.25;
#else
    return texture(_ShadowMap, place);
#endif
}
// Darkens a colour by the shadow at this place. Shadows are a little blue.
vec3 Shaded(vec3 color, vec3 place, float sunPart) {
    return color * (1.0 - (1.0 - Sunlight(place)) * sunPart * vec3(1.0, 0.93, 0.8));
}
#endif
#endif

#ifdef FOG
uniform vec4 _FogColor;
uniform float _FogDensity;
// Returns the light on clouds that lie on the ground: white by day and blue at night, like the fog.
vec3 MistLight() { return mix(vec3(1.0), min(_FogColor.rgb / 0.72, 1.0), 0.72); }
#ifdef FRAGMENT
vec3 Fogged(vec3 color) {
    float distance = 1.0 / gl_FragCoord.w;
    float thickness = distance * _FogDensity;
    return mix(_FogColor.rgb, color, 1.0 / (1.0 + thickness * thickness));
}
#endif
#else
vec3 MistLight() { return vec3(1.0); }
#endif
