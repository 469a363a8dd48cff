// Sound as files.
#pragma once

#include <QString>

#include <vector>

struct Recording {
    std::vector<float> frames;
    int channels = 1;
    int rate = 44'100;
};

// Both throw a FileError. The quality of the Ogg Vorbis file runs from 0 to 1.
void WriteOgg(const QString& path, const Recording& recording, double quality);
Recording ReadRecording(const QString& path);
