#version 440

// The map at dusk: the last light in the west, lamps in the towns, now and then guns along the front.
layout(location = 0) in vec2 qt_TexCoord0;
layout(location = 0) out vec4 pixel;

layout(std140, binding = 0) uniform buf {
    mat4 qt_Matrix;
    float qt_Opacity;
    float night;  // from dusk, 0, to deep night, 1
    float time;   // in seconds
    vec4 view;    // the part of the pictures that is seen
};
layout(binding = 1) uniform sampler2D land;
layout(binding = 2) uniform sampler2D lights;  // lamps in red, the front in green

float chance(vec2 cell) {
    vec3 p = fract(cell.xyx * 0.1031);
    p += dot(p, p.yzx + 33.33);
    return fract((p.x + p.y) * p.z);
}

void main() {
    vec2 place = view.xy + qt_TexCoord0 * view.zw;
    vec3 day = texture(land, place).rgb;
    float grey = dot(day, vec3(0.3, 0.59, 0.11));
    vec3 evening = mix(vec3(grey), day, 0.8) * vec3(0.98, 0.69, 0.45);
    vec3 dark = mix(vec3(grey), day, 0.45) * vec3(0.17, 0.24, 0.40);
    float west = smoothstep(1.45, 0.25, place.x + 0.3 * place.y + night * 1.1);
    vec3 colour = mix(dark, evening, west);

    vec2 lit = texture(lights, place).rg;
    float flicker = 0.9 + 0.1 * sin(time * 1.7 + place.x * 310.0) * sin(time * 1.1 + place.y * 270.0);
    colour += vec3(1.0, 0.72, 0.36) * lit.r * flicker * mix(0.95, 0.35, west);

    // Each stretch of the front fires at times and places of its own.
    vec2 grid = place * vec2(48.0, 27.0);
    vec2 stretch = floor(grid);
    float beat = time * 0.7 + chance(stretch) * 50.0;
    vec2 salvo = stretch + floor(beat) * 7.0;
    vec2 gun = vec2(chance(salvo), chance(salvo + 3.0)) * 0.4 + 0.3;
    float near = max(0.0, 1.0 - 3.4 * length(fract(grid) - gun));
    float shot = step(0.86, chance(salvo + 5.0)) * exp(-7.0 * fract(beat));
    colour += vec3(1.0, 0.62, 0.32) * smoothstep(0.1, 0.4, lit.g) * near * near * shot * 1.6;
    pixel = vec4(colour, 1.0) * qt_Opacity;
}
