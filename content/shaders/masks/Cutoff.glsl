// Shows what the mask's brightness lets through: nothing at 1, everything at 0.
uniform sampler2D _MaskTex;
uniform float _Cutoff = 0.5;

vec4 Shade() {
    float level = texture(_MaskTex, extra.xy).r;
    return Picture() * tone * smoothstep(_Cutoff - 0.02, _Cutoff + 0.02, mix(0.03, 0.97, level));
}
