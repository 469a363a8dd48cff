// Why something has failed, for the player to read.
#pragma once

#include "host/controls/markup.h"

#include <exception>

inline QString ReasonOf(const std::exception& error) {
    return Markup::Escape(QString::fromUtf8(error.what()));
}
