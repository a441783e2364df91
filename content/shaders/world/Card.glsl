// A playing card: paper in soft light, whatever side it shows, and a breath of gloss as it turns. Cards are flat, so
// their light is found at the corners.
#ifdef VERTEX
#define HAS_NORMALS
#define LIGHTS_CORNERS
uniform vec4 _TintColor = vec4(1.0);
uniform float _Gloss = 0.08;

void Light() {
    vec3 normal = normalize(extra.xyz), toEye = normalize(kEye - world);
    normal *= dot(normal, toEye) < 0.0 ? -1.0 : 1.0;
    float lamp = dot(normal, -kLightDirection) * 0.5 + 0.5; // never quite dark
    vec3 light = mix(vec3(1.0), 0.55 * kSky + 0.75 * kLightColor * lamp * lamp + 0.25, 0.6);
    tone *= vec4(min(light, 1.08), 1.0) * Multiplied(_TintColor);
    extra.x = pow(max(dot(reflect(kLightDirection, normal), toEye), 0.0), 12.0) * _Gloss;
}
#else
vec4 Shade() {
    vec4 color = Picture() * tone;
    return vec4(color.rgb + extra.x * color.a, color.a);
}
#endif
