uniform float _Amount = 1.0;

vec4 Shade() {
    vec4 color = Picture() * tone;
    return vec4(mix(color.rgb, vec3(Grey(color.rgb)), _Amount), color.a);
}
