/*
 * Paints a map by sampling: each pixel takes the colour of the hex under its centre. Tile colours
 * are gathered into one table first, which the threads then only read while each writes rows of
 * its own, so they need no lock.
 */
#include "view/overview_picture.h"

#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "view/terrain_look.h"

#include <cmath>
#include <thread>
#include <vector>

QImage DrawOverview(const Map& map, double pixels) {
    const auto& grid = map.TilesTable;
    const QRectF area = HexLayout::MapArea(grid.columns(), grid.rows());
    QImage picture(int(std::ceil(area.width() * pixels)), int(std::ceil(area.height() * pixels)),
                   QImage::Format_RGB32);
    std::vector<QRgb> colours(grid.size());
    for (size_t i = 0; i < grid.size(); ++i) {
        const auto& tile = *(grid.begin() + ptrdiff_t(i));
        colours[i] = tile ? TerrainLook::DistantColour(*tile) : 0xff456a80;
    }
    const auto colourAt = [&](QPoint hex) {
        const int column = std::clamp(hex.x(), 0, grid.columns() - 1),
                  row = std::clamp(hex.y(), 0, grid.rows() - 1);
        // Column by column: with 10 rows, column 2 and row 3 is entry 23. The clamp gives points
        // beyond the hexes the colour of the nearest edge tile.
        return colours[size_t(column) * size_t(grid.rows()) + size_t(row)];
    };
    const int count = int(std::max(1u, std::thread::hardware_concurrency()));
    uchar* const bits = picture.bits();
    const auto stride = picture.bytesPerLine();
    std::vector<std::jthread> threads;
    for (int first = 0; first < count; ++first) {
        threads.emplace_back([&, first] {
            // With four threads, the second draws rows 1, 5, 9 and so on.
            for (int y = first; y < picture.height(); y += count) {
                auto* line = reinterpret_cast<QRgb*>(bits + y * stride);
                const double north = area.bottom() - (y + 0.5) / pixels;
                for (int x = 0; x < picture.width(); ++x) {
                    line[x] = colourAt(HexLayout::HexAt({area.left() + (x + 0.5) / pixels, north}));
                }
            }
        });
    }
    // Destroying a jthread joins it, so every row is finished before the picture is handed over.
    threads.clear();
    return picture;
}
