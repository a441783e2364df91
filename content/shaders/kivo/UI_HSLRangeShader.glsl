// Shifts hue, saturation and lightness of the colours near a key colour. The standard range takes in all of them.
uniform float _HueAdjust = 0.0;
uniform float _SaturationAdjust = 0.0;
uniform float _LightnessAdjust = 0.0;
uniform vec4 _KeyColor = vec4(1.0);
uniform float _KeyStart = 1.74;
uniform float _KeyRange = 1.74;

vec4 Shade() {
    vec4 color = Straight(Picture());
    float away = distance(color.rgb, _KeyColor.rgb);
    float weight = 1.0 - clamp((away - _KeyStart) / max(_KeyRange, 1e-4), 0.0, 1.0);
    vec3 hsl = ToHsl(color.rgb);
    hsl = vec3(fract(hsl.x + _HueAdjust), clamp(hsl.yz + vec2(_SaturationAdjust, _LightnessAdjust), 0.0, 1.0));
    return Multiplied(vec4(mix(color.rgb, FromHsl(hsl), weight), color.a)) * tone;
}
