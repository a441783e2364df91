// One picture slides over another behind a soft, slightly bright edge. The edge's width is a share of the surface.
uniform sampler2D _SourceTex;
uniform sampler2D _TargetTex;
uniform float _WidthMultiplier = 1.0;
uniform float _LeftToRight = 0.0; // 1 runs from the right
uniform float _FullTransitionTime = 1.0;
uniform float _AnimTime = 0.0;

vec4 Shade() {
    float edge = 0.12 * _WidthMultiplier;
    float place = mix(uv.x, 1.0 - uv.x, _LeftToRight);
    float front = _AnimTime / max(_FullTransitionTime, 1e-4) * (1.0 + edge);
    float shown = smoothstep(0.0, edge, front - place);
    vec4 color = mix(texture(_SourceTex, uv), texture(_TargetTex, uv), shown) * tone;
    return vec4(color.rgb * (1.0 + 0.6 * shown * (1.0 - shown)), color.a);
}
