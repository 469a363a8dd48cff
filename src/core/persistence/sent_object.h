// Reads objects that other people have sent, and that are kept as they came.
#pragma once

#include "core/persistence/boxed.h"

#include <QByteArray>

namespace Utils {

// As ConvertByteArrayToObject, but refuses what readers else pass over: bytes behind the object.
Boxed ReadSentObject(const QByteArray& bytes);
// A plain stream, of which so many bytes came: a short message may not take much memory.
Boxed ReadMessage(const QByteArray& stream, qsizetype came);

}  // namespace Utils
