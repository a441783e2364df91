// Leaves a circle in the middle free: none at 0, the whole picture at 1.
uniform float _Cutoff = 0.5;

vec4 Shade() {
    float fromMiddle = length((extra.xy - 0.5) * extra.zw) / length(extra.zw * 0.5);
    return Picture() * tone * smoothstep(_Cutoff - 0.01, _Cutoff + 0.01, mix(0.02, 0.98, fromMiddle));
}
