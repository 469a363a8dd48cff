// Why something has failed, for the player to read.
#pragma once

#include <QString>

#include <exception>

// Of damaged data the player reads one sentence in his language; the log tells what is wrong with it.
QString PlainReasonOf(const std::exception& error);
QString ReasonOf(const std::exception& error);  // the same as markup, to be shown in a label
