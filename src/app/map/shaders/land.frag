#version 440

// Soil, then fields, marsh and woods where enough of them grow, then the light on the heights over it all.
layout(location = 0) in vec2 place;
layout(location = 1) in vec4 soil;    // and snow on the crests
layout(location = 2) in vec4 relief;  // mountains, hills, dunes, marsh
layout(location = 3) in vec4 trees;   // and winter
layout(location = 4) in vec2 cover;   // wood, fields
layout(location = 0) out vec4 pixel;

layout(std140, binding = 0) uniform buf {
    mat4 matrix;
    float opacity;
};
layout(binding = 1) uniform sampler2D heightSheet;
layout(binding = 2) uniform sampler2D woodSheet;
layout(binding = 3) uniform sampler2D fieldSheet;

void main() {
    vec4 heights = texture(heightSheet, place / 88.0);
    vec4 woods = texture(woodSheet, place / 48.0);
    vec4 fields = texture(fieldSheet, place / 60.0);
    float winter = trees.a;

    vec3 land = soil.rgb * (0.86 + 0.25 * woods.b);

    float tilled = smoothstep(0.0, 0.04, cover.y - fields.a) * mix(0.85, 0.3, winter);
    vec3 crop = land * mix(vec3(0.90, 0.96, 0.80), vec3(1.03, 0.97, 0.84), fields.r) * (0.6 + 0.5 * fields.g);
    land = mix(land, crop, tilled);

    float wet = smoothstep(0.0, 0.12, relief.w * 0.62 - fields.b);
    land = mix(land, mix(vec3(0.52, 0.63, 0.60), vec3(0.78, 0.85, 0.88), winter), wet * 0.75);

    land *= 1.0 - 0.45 * smoothstep(0.0, 0.08, cover.x - woods.a);
    float wooded = smoothstep(0.0, 0.08, cover.x - woods.g);
    vec3 canopy = mix(trees.rgb * 0.52, trees.rgb * 1.42, woods.r);
    canopy = mix(canopy, vec3(0.94, 0.96, 0.97), winter * smoothstep(0.45, 0.8, woods.r));
    land = mix(land, canopy, wooded);

    float light = dot(heights.rgb - 0.5, relief.xyz * vec3(1.0, 0.55, 0.6));
    vec3 shadow = mix(vec3(0.20, 0.16, 0.13), vec3(0.30, 0.36, 0.43), winter);
    land = mix(land, vec3(1.0, 0.975, 0.90), clamp(light * 1.2, 0.0, 0.75));
    land = mix(land, shadow, clamp(-light * 1.5, 0.0, 0.8));
    float snow = smoothstep(0.0, 0.16, heights.a * soil.a - 0.43);
    land = mix(land, vec3(0.97, 0.98, 0.99) * (1.0 + 0.7 * min(light, 0.0)), snow * 0.85);
    pixel = vec4(land, 1.0) * opacity;
}
