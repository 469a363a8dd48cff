// Brings sound to a loudness without letting any value pass what files can hold.
#pragma once

#include <vector>

// The loudest 0.4 seconds get a loudness of so many LUFS; peaks are turned down smoothly.
void Level(std::vector<float>& frames, int channels, double loudness);

void Limit(std::vector<float>& frames, int channels, float most);
