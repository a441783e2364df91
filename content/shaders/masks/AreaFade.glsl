// Darkens the screen but for a soft round hole.
uniform vec4 _FocusScreenPos = vec4(0.0);    // pixels
uniform float _FocusScreenTexSize = 200.0;   // its diameter
uniform float _HoleEffect = 1.0;             // 0: no hole
uniform vec4 _MaskColor = vec4(0.0, 0.0, 0.0, 0.75);

vec4 Shade() {
    float radius = _FocusScreenTexSize * 0.5;
    float away = distance(gl_FragCoord.xy, _FocusScreenPos.xy);
    float covered = smoothstep(radius * 0.8, radius, away);
    return Multiplied(_MaskColor) * mix(1.0, covered, _HoleEffect) * tone.a;
}
