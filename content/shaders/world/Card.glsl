// A playing card: paper in soft light, whatever side it shows, and a breath of gloss as it turns. Where the picture is
// clear nothing is written, so that cards behind show through the rounded corners.
#ifdef VERTEX
#define HAS_NORMALS
#else
uniform vec4 _TintColor = vec4(1.0);
uniform float _Gloss = 0.08;

vec4 Shade() {
    vec4 color = Picture() * tone * Multiplied(_TintColor);
    if (color.a < 0.01)
        discard;
    vec3 normal = normalize(extra.xyz);
    vec3 toEye = normalize(kEye - world);
    normal *= dot(normal, toEye) < 0.0 ? -1.0 : 1.0;
    float lamp = dot(normal, -kLightDirection) * 0.5 + 0.5; // never quite dark
    vec3 light = mix(vec3(1.0), 0.55 * kSky + 0.75 * kLightColor * lamp * lamp + 0.25, 0.6);
    float gloss = pow(max(dot(reflect(kLightDirection, normal), toEye), 0.0), 12.0) * _Gloss;
    return vec4(color.rgb * min(light, 1.08) + gloss * color.a, color.a);
}
#endif
