#version 440

// The staff map under a swaying lamp. A glow runs along the arrows, from their tails to their heads.
layout(location = 0) in vec2 qt_TexCoord0;
layout(location = 0) out vec4 pixel;

layout(std140, binding = 0) uniform buf {
    mat4 qt_Matrix;
    float qt_Opacity;
    float time;  // in seconds
    vec4 view;   // the part of the pictures that is seen
};
layout(binding = 1) uniform sampler2D land;
layout(binding = 2) uniform sampler2D plan;  // how far an attack has come in red, its arrow in green

void main() {
    vec2 place = view.xy + qt_TexCoord0 * view.zw;
    vec3 colour = texture(land, place).rgb;

    vec2 attack = texture(plan, place).rg;
    float ahead = fract(time / 9.0) * 1.6 - 0.3 - attack.r;  // the glow's head lies at 0, its tail behind
    float glow = smoothstep(-0.03, 0.0, ahead) * (1.0 - smoothstep(0.0, 0.3, ahead)) * attack.g;
    colour = mix(colour, vec3(0.78, 0.2, 0.08), glow * 0.55);

    vec2 lamp = vec2(0.66 + 0.05 * sin(time * 0.45), 0.42 + 0.03 * sin(time * 0.31));
    vec2 away = (place - lamp) * vec2(1.0, 0.75);
    colour *= mix(1.04, 0.5, smoothstep(0.1, 0.75, length(away)));
    pixel = vec4(colour, 1.0) * qt_Opacity;
}
