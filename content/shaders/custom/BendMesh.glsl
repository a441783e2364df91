// A picture that waves like cloth.
#ifdef VERTEX
uniform float _Amplitude = 0.0;
uniform float _Frequency = 1.0;
uniform float _OffsetSin = 0.0;
#define MOVES_CORNERS
void Move(inout vec3 place) { place.y += _Amplitude * sin(place.x * _Frequency + _OffsetSin); }
#else
vec4 Shade() { return Picture() * tone; }
#endif
