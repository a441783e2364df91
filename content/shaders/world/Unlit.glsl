uniform vec4 _Color = vec4(1.0);

vec4 Shade() { return Picture() * tone * Multiplied(_Color); }
