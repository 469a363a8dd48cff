#version 440

// Clouds from noise, and their shadows on the ground.
layout(location = 0) in vec2 qt_TexCoord0;
layout(location = 0) out vec4 pixel;

layout(std140, binding = 0) uniform buf {
    mat4 qt_Matrix;
    float qt_Opacity;
    float cloudOpacity;
    float amount;
    float coverage;
    vec4 view;
    vec4 map;
    vec4 seed;
    vec4 cloudColor;
    vec4 shadowColor;
    vec2 wind;
    vec2 shadowFall;
    float drift;
    float fineDrift;
    float softness;
    float baseScale;
    float detailScale;
    float textureScale;
    float warpScale;
    float warpStrength;
    float shadowStrength;
    float innerShadow;
};

float chance(vec2 cell) {
    vec3 p = fract(cell.xyx * 0.1031);
    p += dot(p, p.yzx + 33.33);
    return fract((p.x + p.y) * p.z);
}

float noise(vec2 place) {
    vec2 cell = floor(place);
    vec2 share = fract(place);
    share *= share * (3.0 - 2.0 * share);
    return mix(mix(chance(cell), chance(cell + vec2(1.0, 0.0)), share.x),
               mix(chance(cell + vec2(0.0, 1.0)), chance(cell + vec2(1.0, 1.0)), share.x), share.y);
}

// How thick the clouds are over a place of the map.
float thickness(vec2 place) {
    vec2 whole = place - wind * drift;
    vec2 fine = place - wind * fineDrift;
    whole += (noise(whole / warpScale + seed.zw) - 0.5) * warpStrength * warpScale;
    float shape = noise(whole / baseScale + seed.xy) * 0.42 + noise(whole / detailScale + seed.yz) * 0.28 +
                  noise(fine / textureScale + seed.wx) * 0.18 + noise(fine / (textureScale * 0.45) + seed.xz) * 0.12;
    float least = 0.68 - 0.4 * coverage;
    return smoothstep(least, least + 0.24 * softness, shape) * amount;
}

// None over the table on which the map lies.
float mapAt(vec2 place) {
    vec2 inside = min(place - map.xy, map.xy + map.zw - place);
    return smoothstep(0.0, 6.0, min(inside.x, inside.y));
}

void main() {
    vec2 place = view.xy + vec2(qt_TexCoord0.x, 1.0 - qt_TexCoord0.y) * view.zw;
    float sky = mapAt(place);
    float cloud = thickness(place) * sky;
    float shadow = thickness(place - shadowFall) * shadowStrength * cloudOpacity * sky;
    float light = cloud * cloudOpacity;
    vec3 colour = cloudColor.rgb * (1.0 - innerShadow * cloud);
    // The cloud lies over the shadow.
    pixel = vec4(colour * light + shadowColor.rgb * shadow * (1.0 - light), light + shadow * (1.0 - light)) * qt_Opacity;
}
