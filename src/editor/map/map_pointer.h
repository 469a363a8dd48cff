// What mouse and fingers do on the map that is edited: strokes while a tool is held, else units.
#pragma once

#include "board/board.h"

PointerDeeds MapPointerDeeds();
