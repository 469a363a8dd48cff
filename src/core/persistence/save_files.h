// Finding and naming save files.
#pragma once

#include <QFileInfo>
#include <QString>

#include <optional>

namespace Utils {

std::optional<QFileInfo> GetMostRecentSaveFile();  // what "Continue" offers; games with peers don't count
QString GetFileNameWithoutExtension(const QFileInfo& file);  // without the last four characters

}  // namespace Utils
