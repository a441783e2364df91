// Replaces the brightness of a picture by the colours of a gradient, the darkest from its left end.
uniform sampler2D _GradientMapTexture;
uniform float _Blend = 1.0;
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
    vec3 mapped = texture(_GradientMapTexture, vec2(Grey(color.rgb), 0.5)).rgb;
#ifdef ENABLE_HUE_SHIFT
    vec3 hsl = ToHsl(mapped);
    mapped = FromHsl(
        vec3(fract(hsl.x + _HueAdjust), clamp(hsl.yz + vec2(_SaturationAdjust, _LightnessAdjust), 0.0, 1.0)));
#endif
    return Multiplied(vec4(mix(color.rgb, mapped, _Blend * weight), color.a)) * tone;
}
