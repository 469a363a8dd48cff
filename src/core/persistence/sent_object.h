// Reads objects that come from other people and are kept as they came.
#pragma once

#include "core/persistence/boxed.h"

#include <QByteArray>

namespace Utils {

// Like ConvertByteArrayToObject, but refuses bytes behind the object, which other readers pass over.
Boxed ReadSentObject(const QByteArray& bytes);
// Reads a plain stream; `came` is the number of bytes that came: a short message may not take much memory.
Boxed ReadMessage(const QByteArray& stream, qsizetype came);

}  // namespace Utils
