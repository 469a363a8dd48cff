// Settings of the machine and of the whole program: what there is to choose, and what a choice does.
#pragma once

#include <QStringList>

namespace SettingsDevice {

QStringList Languages();
int Language();  // the place of the present one
void SetLanguage(int index);
QString LanguageFlag();

QStringList Resolutions();  // "1600 x 900", each once, the narrowest first
int Resolution();
void SetResolution(int index);
void ApplyResolution();  // that and the full screen

QString VsyncText(float blanks);
void SetModsQuality(int index);
void ApplyAll();  // after all settings have changed at once

}  // namespace SettingsDevice
