#version 440

layout(location = 0) in vec2 place;
layout(location = 1) in vec4 colour;
layout(location = 0) out vec4 pixel;

layout(std140, binding = 0) uniform buf {
    mat4 matrix;
    float opacity;
};
layout(binding = 1) uniform sampler2D picture;

void main() {
    pixel = texture(picture, place) * colour * opacity;
}
