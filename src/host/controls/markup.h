// The markup of labels: <b>, <i>, <u>, <color=#RRGGBB> and <link=ADDRESS>, each with its closing tag, and
// line breaks. Whatever else stands between angle brackets is shown as it is written.
#pragma once

#include "ports/port.h"

#include <QString>
#include <QStringList>

namespace Markup {

// Text that comes from players, mods or other computers, so that none of it is read as markup.
QString Escape(const QString& text);

// The text as the screen's own rich text. Links are numbered; their addresses go to the list.
QString ToScreen(const QString& text, QStringList* links = nullptr);

// The text without its markup.
QString ToPlain(const QString& text);

// Only web addresses leave the game: http and https with a host.
bool IsWebAddress(const QString& address);

// Hands a web address to the operating system.
inline Port<void(const QString& address)> OpenWebAddress{"Markup::OpenWebAddress"};

}  // namespace Markup
