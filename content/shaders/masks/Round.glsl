// Rounds a picture's corners. The radius is a part of the shorter side: 0.5 makes a circle of a square.
uniform float _Radius = 0.5;

vec4 Shade() {
    vec2 half_ = extra.zw * 0.5;
    float radius = _Radius * min(extra.z, extra.w);
    vec2 corner = abs(extra.xy * extra.zw - half_) - half_ + radius;
    float away = length(max(corner, 0.0)) + min(max(corner.x, corner.y), 0.0) - radius;
    return Picture() * tone * Inside(away);
}
