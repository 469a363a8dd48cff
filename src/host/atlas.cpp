/*
 * Writes and reads sheets: a head of fixed size, the index of the pictures, zeros up to a page
 * boundary, then raw rows of pixels. AtlasWriter trims the pictures as they are added, and on
 * writing lays them out on shelves and draws them into one image. Atlas::load reads the index and
 * maps the pixels, so its image uses the file's bytes directly. Reader and writer must agree on
 * the order and types of all fields.
 */
#include "host/atlas.h"

#include "host/whole_sheet.h"

#include <QDataStream>
#include <QFile>
#include <QPainter>
#include <QSaveFile>

#include <algorithm>
#include <numeric>

namespace {

constexpr quint32 kMagic = 0x56484131;  // "VHA1"
constexpr int kGap = 8;                 // clear pixels between pictures, so that smaller copies don't bleed
constexpr int kPage = 4096;             // pixels begin on a whole page

// Joins each row's span from its first to its last solid pixel into one box; a fully clear picture
// gives an empty one. The rows are read as 32-bit pixels, so the picture must have such a format.
QRect Visible(const QImage& picture) {
    QRect box;
    for (int y = 0; y < picture.height(); ++y) {
        const auto* line = reinterpret_cast<const QRgb*>(picture.constScanLine(y));
        const auto solid = [](QRgb pixel) { return qAlpha(pixel) != 0; };
        const auto* first = std::find_if(line, line + picture.width(), solid);
        if (first == line + picture.width()) continue;
        const auto* last = std::find_if(std::make_reverse_iterator(line + picture.width()),
                                        std::make_reverse_iterator(line), solid)
                               .base();
        box |= QRect(int(first - line), y, int(last - first), 1);
    }
    return box;
}

// `index` begins with the number of its entries.
bool WriteSheet(const QString& path, const QImage& sheet, const QByteArray& index) {
    // Writes to a temporary file that replaces the old one only at commit, so a failure on the way
    // leaves the old sheet as it was.
    QSaveFile file(path);
    if (!file.open(QIODevice::WriteOnly)) return false;
    QDataStream out(&file);
    // The head's fields take 4 + 4 + 4 + 8 = 20 bytes. An index of 100 bytes ends at 120, so the
    // pixels begin at 4096.
    const qint64 head = 20 + index.size(), pixels = (head + kPage - 1) / kPage * kPage;
    out << kMagic << qint32(sheet.width()) << qint32(sheet.height()) << pixels;
    file.write(index);
    file.write(QByteArray(pixels - head, 0));
    for (int row = 0; row < sheet.height(); ++row) {
        // Rows are written without padding, because load gives the mapped image a stride of width
        // * 4.
        file.write(reinterpret_cast<const char*>(sheet.constScanLine(row)), qint64(sheet.width()) * 4);
    }
    return file.flush() && file.commit();
}

}  // namespace

std::shared_ptr<const Atlas> Atlas::load(const QString& path) {
    auto atlas = std::make_shared<Atlas>();
    auto file = std::make_unique<QFile>(path);
    if (!file->open(QIODevice::ReadOnly)) return nullptr;
    QDataStream in(file.get());
    quint32 magic = 0;
    qint32 width = 0, height = 0;
    qint64 pixels = 0;
    in >> magic >> width >> height >> pixels;
    // A file shorter than its head promises is refused here, before its pixels are mapped.
    if (magic != kMagic || width <= 0 || height <= 0 || pixels + qint64(width) * height * 4 > file->size())
        return nullptr;
    quint32 count = 0;
    in >> count;
    // The status ends the loop when the file runs out before the stated count is reached.
    for (quint32 i = 0; i < count && in.status() == QDataStream::Ok; ++i) {
        QString name;
        Entry entry;
        in >> name >> entry.place >> entry.offset >> entry.size;
        atlas->entries_.insert(name, entry);
        // "Plain" and "Plain#2" both count under "Plain", which then has 2 variants.
        ++atlas->variants_[name.section('#', 0, 0)];
    }
    const uchar* bytes =
        in.status() == QDataStream::Ok ? file->map(pixels, qint64(width) * height * 4) : nullptr;
    if (!bytes) return nullptr;
    // The last copy of the sheet closes the file: the thread that draws may read it after the atlas has gone.
    const auto close = [](void* mapped) { delete static_cast<QFile*>(mapped); };
    atlas->sheet_ =
        QImage(bytes, width, height, width * 4, QImage::Format_ARGB32_Premultiplied, close, file.release());
    return atlas;
}

const Atlas::Entry* Atlas::find(const QString& name) const {
    const auto found = entries_.constFind(name);
    return found == entries_.constEnd() ? nullptr : &*found;
}

// Indexes start at 0 but the names' numbers at 2: index 1 looks for "Plain#2".
const Atlas::Entry* Atlas::variant(const QString& name, int index) const {
    return index == 0 ? find(name) : find(name + '#' + QString::number(index + 1));
}

QImage Atlas::picture(const QString& name) const {
    const Entry* entry = find(name);
    if (!entry) return {};
    QImage whole(entry->size, QImage::Format_ARGB32_Premultiplied);
    whole.fill(Qt::transparent);
    // The painter is a temporary that ends with this statement, so the image is finished before it
    // is returned.
    QPainter(&whole).drawImage(entry->offset, sheet_, entry->place);
    return whole;
}

void AtlasWriter::add(const QString& name, const QImage& picture) {
    const QImage whole = picture.convertToFormat(QImage::Format_ARGB32_Premultiplied);
    const QRect box = Visible(whole);
    // A fully clear picture keeps one clear pixel, so that its place in the sheet is never empty.
    items_.push_back(
        {name, whole.copy(box.isEmpty() ? QRect(0, 0, 1, 1) : box), box.topLeft(), whole.size()});
}

namespace {

struct Shelves {
    QSize size;
    std::vector<QPoint> places;  // of the pictures
};

// The tallest first, in a sheet that is about as wide as high.
Shelves PutOnShelves(const std::vector<QSize>& pictures) {
    // Only indexes are sorted, so places keeps the order of the pictures. Equal heights stay in
    // the order in which they were added.
    std::vector<size_t> order(pictures.size());
    std::iota(order.begin(), order.end(), 0);
    std::stable_sort(order.begin(), order.end(),
                     [&](size_t a, size_t b) { return pictures[a].height() > pictures[b].height(); });
    qint64 area = 0;
    int widest = 1;
    for (const QSize& picture : pictures) {
        area += qint64(picture.width() + kGap) * (picture.height() + kGap);
        widest = std::max(widest, picture.width());
    }
    // Aims at a square with 2% to spare, rounded up to a multiple of 64. Pictures of 100x50 and
    // 60x40 need 9528 pixels with their gaps; the root is 98, so the width is 128. The second
    // doesn't fit beside the first and goes to (8, 66), which makes the sheet 114 high.
    const int width = std::max(widest + kGap, (int(std::sqrt(double(area) * 1.02)) + 63) / 64 * 64);
    std::vector<QPoint> places(pictures.size());
    int x = kGap, y = kGap, shelf = 0;
    for (size_t i : order) {
        const QSize size = pictures[i];
        if (x + size.width() + kGap > width) {
            x = kGap;
            y += shelf + kGap;
            shelf = 0;
        }
        places[i] = {x, y};
        x += size.width() + kGap;
        shelf = std::max(shelf, size.height());
    }
    return {{width, y + shelf + kGap}, places};
}

}  // namespace

bool AtlasWriter::write(const QString& path) const {
    std::vector<QSize> sizes;
    for (const Item& item : items_) sizes.push_back(item.cut.size());
    const auto [size, places] = PutOnShelves(sizes);
    QImage sheet(size, QImage::Format_ARGB32_Premultiplied);
    sheet.fill(Qt::transparent);
    QPainter painter(&sheet);
    // Copies pixels as they are, alpha included, instead of blending them.
    painter.setCompositionMode(QPainter::CompositionMode_Source);
    for (size_t i = 0; i < items_.size(); ++i) painter.drawImage(places[i], items_[i].cut);
    painter.end();

    QByteArray index;
    QDataStream list(&index, QIODevice::WriteOnly);
    list << quint32(items_.size());
    for (size_t i = 0; i < items_.size(); ++i) {
        const Item& item = items_[i];
        // Atlas::load reads these four in the same order.
        list << item.name << QRect(places[i], item.cut.size()) << item.offset << item.size;
    }
    return WriteSheet(path, sheet, index);
}

// The four zero bytes are an entry count of 0, so the sheet loads with no named pictures. The
// pixels are written as they stand and must already be 32-bit premultiplied, as load takes them to
// be.
bool WriteWholeSheet(const QString& path, const QImage& picture) {
    return WriteSheet(path, picture, QByteArray(sizeof(quint32), 0));
}
