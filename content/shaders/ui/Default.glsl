vec4 Shade() { return Picture() * tone; }
