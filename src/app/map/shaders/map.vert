#version 440

layout(location = 0) in vec4 position;
layout(location = 1) in vec2 texturePlace;
layout(location = 2) in vec4 tint;
layout(location = 0) out vec2 place;
layout(location = 1) out vec4 colour;

layout(std140, binding = 0) uniform buf {
    mat4 matrix;
    float opacity;
};

void main() {
    gl_Position = matrix * position;
    place = texturePlace;
    colour = tint * opacity;
}
