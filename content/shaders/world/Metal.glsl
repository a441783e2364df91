// Polished metal. It mirrors a studio that isn't there: the sky, the ground, and two tall lamps.
#ifdef VERTEX
#define HAS_NORMALS
#else
vec4 Shade() {
    vec3 normal = normalize(extra.xyz), eye = normalize(kEye - world);
    normal = faceforward(normal, -eye, normal);
    vec3 mirrored = reflect(-eye, normal);
    vec3 room = mix(mix(kGround, kEquator, smoothstep(-0.7, -0.1, mirrored.y)), kSky, smoothstep(-0.05, 0.6, mirrored.y));
    float lamps = smoothstep(0.22, 0.08, abs(mirrored.x + 0.62)) + 0.5 * smoothstep(0.12, 0.04, abs(mirrored.x - 0.8));
    float spot = pow(max(dot(mirrored, normalize(vec3(-0.45, 0.6, -0.65))), 0.0), 36.0);
    float rim = pow(1.0 - dot(normal, eye), 3.0);
    return vec4(tone.rgb * (room + 0.36 * lamps + 0.25 * rim) + vec3(0.1 * lamps + 0.6 * spot), 1.0);
}
#endif
