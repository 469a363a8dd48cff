// Many pictures in one file, ready for the graphics card: the pixels are mapped into memory, not decoded.
#pragma once

#include <QHash>
#include <QImage>
#include <QRect>
#include <QString>

#include <memory>
#include <vector>

class Atlas {
  public:
    // A picture's place in the sheet. Its clear border is cut off: `offset` is where the rest begins in the
    // whole picture of `size`.
    struct Entry {
        QRect place;
        QPoint offset;
        QSize size;
    };

    // Null when the file is missing or damaged.
    static std::shared_ptr<const Atlas> load(const QString& path);

    const QImage& sheet() const { return sheet_; }  // premultiplied, valid while the atlas lives
    const Entry* find(const QString& name) const;
    // "Plain", "Plain#2", "Plain#3" … are looks of one thing; gives their number, 0 when there is none.
    int variants(const QString& name) const { return variants_.value(name); }
    const Entry* variant(const QString& name, int index) const;
    QImage picture(const QString& name) const;  // whole, with its clear border; null when there is none
    const QHash<QString, Entry>& entries() const { return entries_; }

  private:
    QImage sheet_;
    QHash<QString, Entry> entries_;
    QHash<QString, int> variants_;
};

// Packs pictures and writes the file, beside the old one and renamed over it.
class AtlasWriter {
  public:
    void add(const QString& name, const QImage& picture);
    bool write(const QString& path) const;

  private:
    struct Item {
        QString name;
        QImage cut;
        QPoint offset;
        QSize size;
    };
    std::vector<Item> items_;
};
