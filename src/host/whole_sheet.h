// A packed sheet with a single picture. It is mapped into memory like the others.
#pragma once

#include <QImage>

// Its pixels stay as they are, whatever they mean. Atlas::load reads it.
bool WriteWholeSheet(const QString& path, const QImage& picture);
