// Dark lines that run over a whole picture, as on an old recording that is wound forward.
uniform float _Intensity = 1.0;
uniform float _ValueX = 1.0; // pixels between two lines
uniform float _Speed = 0.0;

vec4 Shade() {
    vec4 color = Picture();
    float line = 0.5 + 0.5 * sin((gl_FragCoord.y + kTime * _Speed * 10.0) * 3.14159 / max(_ValueX, 1.0));
    return vec4(color.rgb * (1.0 - _Intensity * line * 0.6), color.a);
}
