// Things of the 3D world: light from above, around and below, and one lamp.
#ifdef VERTEX
#define HAS_NORMALS
#else
uniform vec4 _Color = vec4(1.0);
uniform float _Shine = 0.0;

vec4 Shade() {
    vec4 color = Picture() * tone * Multiplied(_Color);
    vec3 normal = normalize(extra.xyz);
    vec3 light = mix(kEquator, normal.y > 0.0 ? kSky : kGround, abs(normal.y));
    light += kLightColor * max(dot(normal, -kLightDirection), 0.0);
    vec3 between = normalize(normalize(kEye - world) - kLightDirection);
    vec3 gloss = kLightColor * pow(max(dot(normal, between), 0.0), 40.0) * _Shine;
    return vec4(color.rgb * light + gloss * color.a, color.a);
}
#endif
