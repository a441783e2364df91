// A picture that waves like cloth, lighter where it turns to the light.
uniform float _Amplitude = 0.0;
uniform float _Frequency = 1.0;
uniform float _OffsetSin = 0.0;
#ifdef VERTEX
#define MOVES_CORNERS
void Move(inout vec3 place) { place.y += _Amplitude * sin(place.x * _Frequency + _OffsetSin); }
#else
vec4 Shade() {
    float slope = _Amplitude * _Frequency * cos(world.x * _Frequency + _OffsetSin);
    vec4 color = Picture() * tone;
    return vec4(color.rgb * (1.0 + 0.5 * slope), color.a);
}
#endif
