// Shows the material's own picture.
uniform sampler2D _MainTex;

vec4 Shade() { return texture(_MainTex, uv) * tone; }
