// Declarations that every shader may use. The renderer defines VERTEX or FRAGMENT, and a word for each feature that is
// on: TEXTURED, PATTERNED, FOG, SHADOWS, LIGHTS, LIGHTMAP, CLIPPED, FADED, MASK, DISTANCES, SMOOTH, GRADED, SOFT. It
// also defines the game's keywords, and DETAIL from 0 to 300.
precision highp float;
precision highp int;

#ifdef VERTEX
#define VARYING out
#else
#define VARYING in
layout(location = 0) out vec4 pixel;  // colour of the pixel, multiplied by its opacity
#endif

uniform mat4 _ViewProjection;  // converts from the world, relative to the camera, to the screen
uniform vec3 _CameraPosition;
uniform vec4 _Time;            // x: seconds
uniform vec4 _ScreenSize;      // width, height, 1 / width, 1 / height

#ifdef VERTEX
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec4 color;
layout(location = 3) in vec2 uv;
layout(location = 4) in vec2 uv1;
layout(location = 5) in float glow;
layout(location = 6) in vec4 placeX;  // placeX, placeY, placeZ: the rows of the object's matrix
layout(location = 7) in vec4 placeY;
layout(location = 8) in vec4 placeZ;
layout(location = 9) in vec4 tint;
layout(location = 10) in vec4 lightmapPlace;
layout(location = 11) in float pattern;
layout(location = 12) in float cloth;  // how far below its fastened edge a point of cloth is; 0: it doesn't move

// Returns how far a point of cloth moves along its model's x and z axis, and how steeply the cloth leans there.
// Cloth waves. If a cape is lifted, its upper part stays close to the back, and the hem flies out.
vec3 ClothMotion() {
    vec3 down = -normalize(placeY.xyz);
    float hangs = smoothstep(0.4, 0.8, -down.y), lifted = down.z * hangs;  // a flag doesn't hang from its upper edge
    // The cape of somebody who lies on the ground doesn't wave at all.
    float wind = mix(0.085 * (1.0 - abs(down.z)), 0.025 + 0.09 * abs(lifted), hangs);
    float place = placeX.w + _CameraPosition.x + placeZ.w + _CameraPosition.z;  // so that flags don't wave in step
    float phase = mix(3.6, 2.6, hangs) * _Time.x - 4.2 * cloth + 1.6 * position.x + place;
    return vec3(0.07 * down.x * cloth * cloth,
                wind * cloth * cloth * sin(phase) + lifted * cloth * (1.1 - 1.3 * cloth),
                wind * cloth * (2.0 * sin(phase) - 4.2 * cloth * cos(phase)) + lifted * (1.1 - 2.6 * cloth));
}

// Returns the vertex's position in the world, relative to the camera.
vec3 WorldPoint() {
    vec4 point = vec4(position, 1.0);
    if (cloth > 0.0) point.xz += ClothMotion().xy;
    return vec3(dot(placeX, point), dot(placeY, point), dot(placeZ, point));
}

// Returns the vertex's normal in the world. The normal stays at a right angle to the surface even if the object is
// stretched.
vec3 WorldNormal() {
    vec3 stretch = placeX.xyz * placeX.xyz + placeY.xyz * placeY.xyz + placeZ.xyz * placeZ.xyz;
    vec3 leaning = normal;
    if (cloth > 0.0) leaning.y += ClothMotion().z * normal.z;
    leaning /= max(stretch, 1e-6);
    return normalize(vec3(dot(placeX.xyz, leaning), dot(placeY.xyz, leaning), dot(placeZ.xyz, leaning)));
}
#endif
