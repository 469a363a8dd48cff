// Finds what a player could not read: texts that are cut, that leave what they stand on, or that lie over
// others.
#pragma once

#include <QStringList>

class GameWindow;

// Call these after the window has drawn.
QStringList FindCutTexts(GameWindow& window);
QStringList FindTextsLeftInEnglish(GameWindow& window);
