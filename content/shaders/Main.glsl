// Stands after every shader.
#ifdef VERTEX
void main() {
    vec3 place = (kToWorld * vec4(aPosition, 1.0)).xyz;
#ifdef MOVES_CORNERS
    Move(place);
#endif
    world = place;
    tone = vec4(aColor.rgb * aColor.a, aColor.a) * vec4(kTint.rgb * kTint.a, kTint.a);
    uv = aUv;
    page = aPage;
#ifdef HAS_NORMALS
    extra = vec4(mat3(kToWorld) * aExtra.xyz, aExtra.w);
#else
    extra = aExtra;
#endif
    gl_Position = kViewProjection * vec4(place, 1.0);
#ifdef LIGHTS_CORNERS
    Light();
#endif
}
#else
#ifdef CUT
// Where sliced pictures keep their borders' sizes.
float Unslice(float at, float low, float high, float sourceLow, float sourceHigh) {
    if (at < low)
        return at / low * sourceLow;
    if (at > 1.0 - high)
        return 1.0 - (1.0 - at) / high * sourceHigh;
    return sourceLow + (at - low) / max(1.0 - low - high, 1e-6) * (1.0 - sourceLow - sourceHigh);
}
#endif

void main() {
    result = Shade();
#ifdef CUT
    if (kCut[5].x < 0.0)
        return;
    vec2 at = vec2(dot(kCut[0], vec4(world, 1.0)), dot(kCut[1], vec4(world, 1.0)));
    vec4 border = kCut[3], source = kCut[4];
    vec2 place = vec2(Unslice(at.x, border.x, border.z, source.x, source.z),
                      Unslice(at.y, border.y, border.w, source.y, source.w));
    bool inside = all(equal(place, clamp(place, 0.0, 1.0)));
    result *= inside ? textureLod(kAtlas, vec3(kCut[2].xy + place * kCut[2].zw, kCut[5].x), 0.0).a : 0.0;
#endif
}
#endif
