/*
 * Builds the coloured border lines of single hexes, writes the names of countries, and makes the
 * mesh of the political map. Borders go straight into the pen's current sheet, whereas the
 * political map is returned as a mesh of its own for the caller to keep. Sizes depend on the
 * pixels per map unit, except in the political map, which is the same at every zoom.
 */
#include "view/drawn_nations.h"

#include "board/board.h"
#include "board/country_name.h"
#include "core/world/hex_layout.h"

#include <cmath>

void DrawnNations::DrawBorder(const TileGO& hex) {
    const BorderLine* line = hex.extras() ? hex.extras()->border.get() : nullptr;
    if (!line) return;
    MapMesh& mesh = pen_.Sheet();
    // At 2 pixels a unit this gives 0.55; at 10 the lower bound of 0.13 replaces 0.11.
    const double half = std::clamp(1.1 / view_.pixels, 0.13, 1.15);  // never thinner than two pixels
    const QPointF centre = hex.position();
    // The clear tint keeps the colour and loses only its opacity, so the fade doesn't pass through
    // another colour.
    const QRgb colour = line->color.rgba(), clear = colour & 0xffffffu;
    // The line runs from the hex's edge towards its centre, so that two nations' lines lie side by side. Both
    // edges of the line fade over a pixel.
    const double inner = 1 - 2 * half / 2.4, soft = pen_.pixel() / 2.4;
    // Shares of the way from the centre to a corner, ordered from outside to inside. Each gives a
    // row of two vertices, and the triangles fill the strips between neighbouring rows.
    const std::pair<double, QRgb> across[] = {
        {1 + soft, clear}, {1, colour}, {inner + soft / 2, colour}, {inner - soft / 2, clear}};
    constexpr unsigned kSides = std::size(BorderLine::kCorners);
    for (unsigned side = 0; side < kSides; ++side) {
        if (!line->Has(side)) continue;
        QPointF from = BorderLine::kCorners[side], to = BorderLine::kCorners[(side + 1) % kSides];
        const QPointF reach = (to - from) * 0.14;  // ends reach out to the next hex's line
        if (!line->Has(side + kSides - 1)) from -= reach;
        if (!line->Has(side + 1)) to += reach;
        uint32_t before = 0;
        for (const auto& [share, tint] : across) {
            const uint32_t now = mesh.vertex(centre + from * share, pen_.white(), tint);
            mesh.vertex(centre + to * share, pen_.white(), tint);
            // The outermost row, with a share above 1, has no row before it to join. Vertices
            // count up as they are added, so the one after `now` is its partner at `to`.
            if (share <= 1) {
                mesh.triangle(before, before + 1, now + 1);
                mesh.triangle(before, now + 1, now);
            }
            before = now;
        }
    }
}

void DrawnNations::DrawNames(const Board& board) {
    if (!board.isPoliticalMapShown()) return;
    for (const CountryName& name : board.countryNames()) {
        // The position is that of the whole name, so a long one may reach into view from outside.
        if (!view_.area.adjusted(-200, -40, 200, 40).contains(name.position)) continue;
        const double high = double(HeightOf(name));
        if (high * view_.pixels < 12) continue;  // nobody could read it
        pen_.Text(name.text, {name.position, high, 0, board.countryNamesAlpha()}, 64, 0xd01b2126, 0x50f3ecd8);
    }
}

MapMesh BuildPoliticalMap(const Board& board) {
    MapMesh mesh;
    const auto& hexes = board.politicalHexes();
    if (!hexes) return mesh;
    const QPointF white(0.5, 0.5);
    for (int column = 0; column < hexes->columns(); ++column) {
        for (int row = 0; row < hexes->rows(); ++row) {
            const PoliticalHexRenderer& hex = hexes->at(column, row);
            if (!hex.color.alpha()) continue;
            const QPointF centre = HexLayout::Centre(column, row);
            MapPen::AddHex(mesh, centre, 1, white, hex.color.rgba());
            if (!hex.isOccupied) continue;
            // Occupied land is hatched.
            const QRgb stripe = qRgba(0, 0, 0, 60);
            for (double at : {-1.7, 0.0, 1.7}) {
                // Stripes at the sides are shorter, as the hex narrows there: 2.1 in the middle,
                // 1.335 at 1.7 to either side.
                const double reach = 2.1 - std::abs(at) * 0.45;
                const QPointF middle = centre + QPointF(at, 0), along(reach * 0.5, reach), side(0.32, 0);
                const uint32_t a = mesh.vertex(middle - along - side, white, stripe);
                const uint32_t b = mesh.vertex(middle - along + side, white, stripe);
                const uint32_t c = mesh.vertex(middle + along + side, white, stripe);
                const uint32_t d = mesh.vertex(middle + along - side, white, stripe);
                mesh.triangle(a, b, c);
                mesh.triangle(a, c, d);
            }
        }
    }
    return mesh;
}
