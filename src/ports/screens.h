// Screens are shown for panels: each panel class has a file of its own name in screens/, such as
// ResearchMenu.qml for ResearchMenu.
#pragma once

#include "ports/port.h"

class QObject;

namespace Screens {

// Shows the panel's screen above the others, or hides it. A panel without a file has no screen.
inline Port<void(QObject* panel, bool shown)> Show{"Screens::Show"};
// The panel is about to be destroyed, and not by a control of its own: its screen goes first.
inline Port<void(QObject* panel)> Close{"Screens::Close"};
// The player's size of the interface: 1 is made for a screen 1920 pixels wide.
inline Port<void(float scale)> SetScale{"Screens::SetScale"};
// All screens are written in the font of this language from now on: the name of a GameLanguages value.
inline Port<void(const QString& language)> UseFontOf{"Screens::UseFontOf"};
// The captions that stand in the screens' own files are looked up anew.
inline Port<void()> Retranslate{"Screens::Retranslate"};

}  // namespace Screens
