// The floor under the table: one tile, repeated across the world, in the light that falls past the table. It grows dark
// towards the walls, and under the table lies its shadow.
#ifdef VERTEX
#else
uniform sampler2D _Tile;
uniform float _TileSize = 1.0;                    // in world units
uniform vec4 _Table = vec4(0.0, 0.0, 1.6, 1.0);   // middle and half size, along x and z
uniform vec4 _Tone = vec4(0.62, 0.55, 0.50, 1.0); // evening

vec4 Shade() {
    vec3 tile = texture(_Tile, world.xz / _TileSize).rgb;
    vec2 out_ = max(abs(world.xz - _Table.xy) - _Table.zw, 0.0);
    float away = length(out_);
    float shadow = mix(0.35, 1.0, smoothstep(0.0, 0.7, away));
    float walls = mix(1.0, 0.45, smoothstep(0.4, 3.0, away));
    return vec4(tile * _Tone.rgb * shadow * walls, 1.0);
}
#endif
