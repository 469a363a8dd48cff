// A battle drawn as text: a letter a hex, the northernmost row on top. Even columns stand half a hex further
// north than odd ones. Capital letters name places on plain land.
//
//     DrawnField field({"..~.",
//                       ".A^B"});
//     Unit& tank = field.put("Germany", Kinds::Tank(), 'A');
//     EXPECT_EQ(field.draw(tank.unitGO->listOfpotentialTiles), Drawing({"**..", "..*."}));
//
// Everything lies in sight; hide() covers one place again.
#pragma once

#include "support/battlefield.h"

#include <string>

using Drawing = std::vector<std::string>;

class DrawnField : public Battlefield {
  public:
    explicit DrawnField(const Drawing& rows, bool isCircular = false)
        : Battlefield(int(rows.front().size()), int(rows.size())), rows_(rows) {
        map().CircularMap = isCircular;
        Utils::GetAllTilesNeighbours(map());
        for (const auto& tile : map().TilesTable) {
            if (const char* kind = KindOf(letterAt(*tile))) terrain(kind, tile->PosX, tile->PosY);
            tile->SetVisible(true);
        }
    }

    using Battlefield::at;
    using Battlefield::put;
    Unit& put(const char* owner, const Unit& kind, char place) {
        const Tile& tile = hex(place);
        return put(owner, kind, tile.PosX, tile.PosY);
    }
    Tile& hex(char place) {
        for (const auto& tile : map().TilesTable) {
            if (letterAt(*tile) == place) return *tile;
        }
        throw std::out_of_range(std::string("nothing is called ") + place);
    }
    TileGO& at(char place) { return *hex(place).tileGO; }
    void hide(char place) {
        hex(place).SetVisible(false);
        at(place).SetFogOfWar();
    }

    // A star where one of the hexes lies.
    Drawing draw(const std::vector<TileGO*>& hexes) const {
        Drawing drawing(rows_.size(), std::string(rows_.front().size(), '.'));
        for (const TileGO* hex : hexes) {
            drawing[rows_.size() - 1 - size_t(hex->tile->PosY)][size_t(hex->tile->PosX)] = '*';
        }
        return drawing;
    }
    std::string letters(const std::vector<TileGO*>& hexes) const {
        std::string letters;
        for (const TileGO* hex : hexes) letters += letterAt(*hex->tile);
        return letters;
    }
    char letterAt(const Tile& tile) const {
        return rows_[rows_.size() - 1 - size_t(tile.PosY)][size_t(tile.PosX)];
    }

  private:
    static const char* KindOf(char letter) {
        switch (letter) {
            case '~':
                return "Sea";
            case '=':
                return "River";
            case '^':
                return "Mountain";
            case '%':
                return "Marsh";
            case '#':
                return "City";
            default:
                return nullptr;
        }
    }

    const Drawing rows_;
};
