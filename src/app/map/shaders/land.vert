#version 440

layout(location = 0) in vec4 position;
layout(location = 1) in vec4 soilAndSnow;
layout(location = 2) in vec4 reliefIn;
layout(location = 3) in vec4 treesAndWinter;
layout(location = 4) in vec4 coverIn;
layout(location = 0) out vec2 place;
layout(location = 1) out vec4 soil;
layout(location = 2) out vec4 relief;
layout(location = 3) out vec4 trees;
layout(location = 4) out vec2 cover;

layout(std140, binding = 0) uniform buf {
    mat4 matrix;
    float opacity;
};

void main() {
    gl_Position = matrix * position;
    // The sheets repeat; bent a little, they never show it.
    place = vec2(1.0, -1.0) * position.xy + 4.0 * sin(position.yx / vec2(37.0, 29.0));
    soil = soilAndSnow;
    relief = reliefIn;
    trees = treesAndWinter;
    cover = coverIn.xy;
}
