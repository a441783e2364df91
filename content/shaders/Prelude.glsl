// Stands before every shader. A shader's file defines `vec4 Shade()`, the colour of a pixel multiplied by its alpha,
// and, between #ifdef VERTEX and #endif, may define MOVES_CORNERS and `void Move(inout vec3 place)` in the world,
// and LIGHTS_CORNERS and `void Light()`, which may change what reaches the pixels: tone, extra.
// Uniforms whose names begin with an underscore belong to the materials; their first values are the standard ones.

uniform mat4 kViewProjection, kToWorld;
uniform vec4 kTint;
uniform vec3 kEye;
uniform vec2 kScreen; // pixels of the picture
uniform float kTime;  // seconds of the game
uniform vec3 kLightDirection, kLightColor, kSky, kEquator, kGround;
uniform vec4 kCut[6]; // the shape of a mask, see Cutout
uniform sampler2DArray kAtlas;
uniform sampler2D kTexture;

#ifdef VERTEX
layout(location = 0) in vec3 aPosition;
layout(location = 1) in vec4 aColor;
layout(location = 2) in vec2 aUv;
layout(location = 3) in float aPage;
layout(location = 4) in vec4 aExtra;
#define TO_FRAGMENT out
#else
#define TO_FRAGMENT in
out vec4 result;
#endif

TO_FRAGMENT vec4 tone; // of the corner, multiplied by its alpha
TO_FRAGMENT vec2 uv;
flat TO_FRAGMENT float page;
TO_FRAGMENT vec4 extra; // of graphics: the place across the rectangle from 0 to 1, and its size
TO_FRAGMENT vec3 world;

vec4 Multiplied(vec4 color) { return vec4(color.rgb * color.a, color.a); }

#ifdef FRAGMENT
vec4 PictureAt(vec2 place) {
#ifdef OWN_TEXTURE
    if (page < 0.0)
        return texture(kTexture, place);
#endif
    return textureLod(kAtlas, vec3(place, page), 0.0);
}
vec4 Picture() { return PictureAt(uv); }

vec4 Straight(vec4 color) { return color.a > 0.0 ? vec4(color.rgb / color.a, color.a) : vec4(0.0); }
float Grey(vec3 color) { return dot(color, vec3(0.299, 0.587, 0.114)); }

// How much of a pixel lies inside an edge; the distance is measured in any unit and negative inside.
float Inside(float distance) { return clamp(0.5 - distance / max(fwidth(distance), 1e-6), 0.0, 1.0); }

vec3 ToHsl(vec3 c) {
    float high = max(c.r, max(c.g, c.b)), low = min(c.r, min(c.g, c.b)), span = high - low;
    float light = (high + low) * 0.5;
    if (span < 1e-5)
        return vec3(0.0, 0.0, light);
    float saturation = span / max(1.0 - abs(2.0 * light - 1.0), 1e-5);
    float hue = high == c.r ? (c.g - c.b) / span : high == c.g ? (c.b - c.r) / span + 2.0 : (c.r - c.g) / span + 4.0;
    return vec3(fract(hue / 6.0), saturation, light);
}
vec3 FromHsl(vec3 c) {
    vec3 hue = clamp(abs(mod(c.x * 6.0 + vec3(0.0, 4.0, 2.0), 6.0) - 3.0) - 1.0, 0.0, 1.0);
    return c.z + c.y * (hue - 0.5) * (1.0 - abs(2.0 * c.z - 1.0));
}
#endif
