// The same sweep for meshes that carry the place in the band themselves: from 0 at its left edge to 1 at its right one.
uniform vec4 _HighlightColor = vec4(1.0, 1.0, 1.0, 0.45);
uniform float _Slant = 0.15;

vec4 Shade() {
    vec4 color = Picture() * tone;
    float along = extra.x + extra.y * _Slant;
    float light = smoothstep(0.0, 0.5, along) * smoothstep(1.0, 0.5, along) * _HighlightColor.a;
    return vec4(color.rgb + _HighlightColor.rgb * light * color.a, color.a);
}
