// Darkens the screen around a circle with a border. All lengths are parts of the screen's height.
uniform float _AspectRatio = 1.7778;
uniform float _FocusPointX = 0.0;
uniform float _FocusPointY = 0.0;
uniform float _AreaSize = 0.2;
uniform float _BorderThickness = 0.01;
uniform vec4 _ColorOutside = vec4(0.0, 0.0, 0.0, 0.8);
uniform vec4 _ColorInside = vec4(0.0);
uniform vec4 _ColorBorder = vec4(1.0);

vec4 Shade() {
    vec2 place = gl_FragCoord.xy / kScreen * vec2(_AspectRatio, 1.0);
    float away = distance(place, vec2(_FocusPointX, _FocusPointY));
    vec4 color = mix(Multiplied(_ColorOutside), Multiplied(_ColorBorder), Inside(away - _AreaSize - _BorderThickness));
    return mix(color, Multiplied(_ColorInside), Inside(away - _AreaSize)) * tone.a;
}
