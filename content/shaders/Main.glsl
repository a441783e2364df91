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
}
#else
void main() { result = Shade(); }
#endif
