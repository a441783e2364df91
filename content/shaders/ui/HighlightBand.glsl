// The same sweep for meshes that carry the place in the band themselves: from 0 at its left edge to 1 at its right one.
uniform vec4 _HighlightColor = vec4(1.0, 1.0, 1.0, 0.6);

vec4 Shade() {
    vec4 color = Picture() * tone;
    float light = smoothstep(0.0, 0.5, extra.x) * smoothstep(1.0, 0.5, extra.x) * _HighlightColor.a;
    return vec4(color.rgb + _HighlightColor.rgb * light * color.a, color.a);
}
