// Cuts one colour out of a picture. A key without opacity cuts nothing.
uniform vec4 _KeyColor = vec4(0.0);
uniform float _Tolerance = 0.08;

vec4 Shade() {
    vec4 color = Picture();
    float away = distance(Straight(color).rgb, _KeyColor.rgb);
    float kept = _KeyColor.a > 0.0 ? smoothstep(_Tolerance, 2.0 * _Tolerance, away) : 1.0;
    return color * kept * tone;
}
