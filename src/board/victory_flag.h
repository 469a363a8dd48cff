// The flag over a victory point: a holder whose look tells the point's rank, and the cloth in it.
#pragma once

#include "host/assets.h"
#include "host/living.h"

#include <QVector2D>

#include <memory>

struct VPFlag : Living {
    // Something that hangs there: place, size, turn about the view's axis in degrees, opacity.
    struct Part : Living {
        Sprite sprite;
        QVector2D position;
        float scale = 1;
        float rotation = 0;
        float alpha = 1;
    };

    QString name;  // "Major VP", "Secondary VP" or "Normal VP"
    Sprite sprite;
    QVector2D position;  // on the map
    float scale = 0.56f;
    float rotation = 0;
    float alpha = 1;
    // The cloth, placed in the holder, and the old one while it leaves.
    std::unique_ptr<Part> representation;
    std::unique_ptr<Part> transition;
};
