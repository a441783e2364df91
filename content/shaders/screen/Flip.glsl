// 1 in x or y mirrors the picture in that direction.
uniform vec2 _Mirror = vec2(0.0);

vec4 Shade() { return PictureAt(mix(uv, 1.0 - uv, _Mirror)); }
