/*
 * Shrinks a picture by mixing, for each pixel of the copy, two neighbouring columns in two
 * neighbouring rows. PlacesAlong works out positions and shares once for each direction; Halved
 * then mixes down and across with all four parts of a pixel in one 64-bit number. Threads draw
 * separate bands of rows, so they need no lock.
 */
#include "host/halved_picture.h"

#include <algorithm>
#include <cmath>
#include <thread>
#include <vector>

namespace {

constexpr int kRowsForAThread = 64;

// The two pixels of the whole picture that a pixel of the copy mixes, and the second one's share in 256
// parts.
struct Between {
    int first, second;
    uint64_t share;
};

std::vector<Between> PlacesAlong(int whole, int half) {
    std::vector<Between> places(static_cast<size_t>(half));
    for (int i = 0; i < half; ++i) {
        // The centre of pixel i, laid over the whole picture. 5 pixels to 2 give 0.75 and 3.25:
        // pixels 0 and 1 with share 192, then 3 and 4 with share 64.
        const double at = (i + 0.5) * whole / half - 0.5;
        const int first = int(at);
        // A side of one pixel has no neighbour, so it is mixed with itself.
        places[size_t(i)] = {first, std::min(first + 1, whole - 1),
                             uint64_t(std::lround((at - first) * 256))};
    }
    return places;
}

// The four parts of a pixel with room between them, so that one step works on all.
uint64_t Spread(uint32_t pixel) {
    return (pixel & 0xff00ffu) | uint64_t(pixel & 0xff00ff00u) << 24;
}
uint32_t Gather(uint64_t parts) {
    return uint32_t(parts & 0xff00ffu) | uint32_t(parts >> 24 & 0xff00ff00u);
}
uint64_t Mix(uint64_t first, uint64_t second, uint64_t share) {
    constexpr uint64_t kHalf = 0x0080008000800080u, kParts = 0x00ff00ff00ff00ffu;
    // A part reaches at most 255 * 256 + 128 = 65408, which fits its 16 bits and carries nothing
    // into the next.
    return (first * (256 - share) + second * share + kHalf) >> 8 & kParts;
}

}  // namespace

QImage Halved(const QImage& picture) {
    QImage copy(std::max(1, picture.width() / 2), std::max(1, picture.height() / 2), picture.format());
    const std::vector<Between> columns = PlacesAlong(picture.width(), copy.width());
    const std::vector<Between> rows = PlacesAlong(picture.height(), copy.height());
    // Taken once before the threads start, because bits() may detach the image.
    uchar* const bits = copy.bits();
    const auto draw = [&](int from, int to) {
        for (int y = from; y < to; ++y) {
            const Between& row = rows[size_t(y)];
            const auto* upper = reinterpret_cast<const uint32_t*>(picture.constScanLine(row.first));
            const auto* lower = reinterpret_cast<const uint32_t*>(picture.constScanLine(row.second));
            auto* out = reinterpret_cast<uint32_t*>(bits + y * copy.bytesPerLine());
            for (const Between& column : columns) {
                const auto down = [&](int x) { return Mix(Spread(upper[x]), Spread(lower[x]), row.share); };
                *out++ = Gather(Mix(down(column.first), down(column.second), column.share));
            }
        }
    };
    // 200 rows make 3 bands: 0 to 66, 66 to 133, 133 to 200. The processor count may be reported
    // as 0.
    const int threads = std::clamp(copy.height() / kRowsForAThread, 1,
                                   int(std::max(1u, std::thread::hardware_concurrency())));
    std::vector<std::jthread> others;
    for (int i = 1; i < threads; ++i) {
        others.emplace_back(draw, copy.height() * i / threads, copy.height() * (i + 1) / threads);
    }
    draw(0, copy.height() / threads);
    others.clear();  // waits for them
    return copy;
}
