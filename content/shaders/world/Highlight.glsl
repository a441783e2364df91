// A lit surface with a band of light that sweeps from one point of the world to another.
#ifdef VERTEX
#define HAS_NORMALS
#else
uniform float _HighlightStart = -1.0;
uniform float _HighlightRange = 0.2;
uniform vec4 _HighlightWorldPosL = vec4(0.0);
uniform vec4 _HighlightWorldPosR = vec4(1.0, 0.0, 0.0, 0.0);
uniform vec4 _HighlightColor = vec4(1.0, 1.0, 1.0, 0.6);

vec4 Shade() {
    vec4 color = Picture() * tone;
    vec3 normal = normalize(extra.xyz);
    vec3 light = mix(kEquator, normal.y > 0.0 ? kSky : kGround, abs(normal.y));
    color.rgb *= min(light + kLightColor * max(dot(normal, -kLightDirection), 0.0), 1.3);
#ifdef ENABLE_HIGHLIGHT
    vec3 way = _HighlightWorldPosR.xyz - _HighlightWorldPosL.xyz;
    float place = dot(world - _HighlightWorldPosL.xyz, way) / max(dot(way, way), 1e-6);
    float along = (place - _HighlightStart) / _HighlightRange;
    color.rgb += _HighlightColor.rgb * smoothstep(0.0, 0.5, along) * smoothstep(1.0, 0.5, along) * _HighlightColor.a *
                 color.a;
#endif
    return color;
}
#endif
