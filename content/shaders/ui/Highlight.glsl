// A slanted band of light that sweeps over a graphic from its left edge (0) to its right one (1).
uniform float _HighlightStart = -1.0;
uniform float _HighlightRange = 0.2;
uniform vec4 _HighlightColor = vec4(1.0, 1.0, 1.0, 0.45);
uniform float _Slant = 0.15;

vec4 Shade() {
    vec4 color = Picture() * tone;
#ifdef ENABLE_HIGHLIGHT
    float along = (extra.x + (extra.y - 0.5) * _Slant - _HighlightStart) / _HighlightRange;
    float light = smoothstep(0.0, 0.5, along) * smoothstep(1.0, 0.5, along) * _HighlightColor.a;
    color.rgb += _HighlightColor.rgb * light * color.a;
#endif
    return color;
}
