// A key as the player's keyboard names it: "[", "U", "Left Ctrl", in German "Strg links".
#pragma once

#include "host/key_code.h"
#include "i18n/translate.h"

#include <functional>

using Translation = std::function<QString(const QString& textKey)>;

QString KeyLabel(KeyCode key, const Translation& translate = Translate);
