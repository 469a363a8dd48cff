// Small things that many screens need: what the device is like, and how figures are written for the player.
#pragma once

#include <QStringList>

class Dropdown;

enum class AudioType { Unknown, Mpeg, Wav, OggVorbis };

namespace Utils {

double DeviceDiagonalSizeInInches();
bool IsTablet();  // by its size and shape
bool IsPointerOverUIObject();
void MakeScreenshot();  // three times as sharp as the screen, into the folder Screenshots

// The place of the option that equals the text, or else 0.
int GetIndexByName(const Dropdown& dropdown, const QString& name);
int GetIndexByLocalizedName(const QString& value, const QStringList& list);

QString GetManpowerForUI(int32_t manpower);  // "1.23 K"
QString GetSizeInMB(const QByteArray& bytes);
double GetDirectorySize(const QString& path);      // in megabytes
AudioType GetAudioType(const QString& extension);  // in lower case, with its dot
QString FormatReceivedTotal(int64_t received, int64_t total, bool addPercentage);
QString FormatReceivedTotalBoth(int64_t received, int64_t total);  // in kilobytes and megabytes

}  // namespace Utils
