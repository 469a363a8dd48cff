// A map as it is seen: its hexes and counters, borders, names and marks. The battle and the map editor each
// make one and decide what a click on it does.
#pragma once

#include "base/grid.h"
#include "board/floating_texts.h"
#include "board/map_overlays.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "host/controls/listeners.h"
#include "host/living_list.h"

#include <functional>
#include <optional>

struct Map;

// A flat hex of the political map, in its owner's colour.
struct PoliticalHexRenderer {
    void SetSpriteAndColor(const QColor& newColor, bool occupied) {
        color = newColor;
        isOccupied = occupied;
    }
    QColor color = Qt::transparent;  // clear where nobody held the hex when the map was built
    bool isOccupied = false;         // hatched
};

// A nation's name over one of the pieces of its land.
struct CountryName {
    QString text;
    QPointF position;
    float width = 0;  // of its box, which is 75 high; the text fills it
};

// What the selected unit can attack, or a supply ship can help, as a person sees it.
struct TargetMarks {
    std::vector<TileGO*> hexes;
    bool areForSupplies = false;
};

// What the pointer does on the board. A counter covers its hex: both hear it.
struct PointerDeeds {
    std::function<void(TileGO&)> enterHex;
    std::function<void(TileGO&)> overHex;       // every frame while it is there
    std::function<void(TileGO&)> releaseOnHex;  // the end of a press that began on this hex
    std::function<void(UnitGO&)> overUnit;
    std::function<void(UnitGO&)> leaveUnit;
};

class Board : public Living {
  public:
    static inline Handle<Board> instance;  // the one that is shown

    // The hexes of a map whose neighbours are known, with their flags and names. Counters come with
    // board/counters.h.
    explicit Board(Map& map);
    ~Board();
    // The records forget their hexes and counters, whose routines end. The memory goes with the board.
    void Close();

    // What the board's owner does with it
    PointerDeeds pointer;
    Listeners<UnitGO&> onUnitPlaced;
    Listeners<UnitGO&> onUnitLeaves;  // for good; the unit still stands on its hex

    // Borders: two lines, one in each nation's colour
    bool needsBorders = false;  // also when the player has switched them off
    void DrawBordersOnMap();

    // The political map
    void TogglePoliticalMap();
    void ShowPoliticalMap();
    void RefreshPoliticalMap(bool overwriteBeingDisabled);
    bool isPoliticalMapShown() const { return isPoliticalMapShown_; }
    void SetPoliticalMapOpacity(float opacity);
    float politicalMapOpacity() const { return opacity_; }
    void UpdateCountryNamesOpacity();

    // What is drawn
    const Map& map() const { return map_; }
    std::vector<TileGO>& hexes() { return hexes_; }  // column by column
    LivingList<UnitGO>& units() { return units_; }
    const LivingList<UnitGO>& units() const { return units_; }
    const std::vector<TileGO*>& borderHexes() const { return borderHexes_; }
    const std::optional<Grid<PoliticalHexRenderer>>& politicalHexes() const { return politicalHexes_; }
    int politicalRevision() const { return politicalRevision_; }  // rises when a hex changes its colour
    const std::vector<CountryName>& countryNames() const { return countryNames_; }
    float countryNamesAlpha() const { return countryNamesAlpha_; }
    LivingList<FloatingText> floatingTexts;
    TargetMarks targetMarks;
    // The ground of a hex looks different now; the old look may fade out over the new one.
    Listeners<TileGO&, bool /*fades*/> onHexChanged;
    MapOverlays overlays;

  private:
    void FindTargetsAt(QPointF pixel, std::vector<PointerTarget*>& found) const;
    Routine CR_GenerateAndShowPoliticalMap();
    Routine CR_GeneratePoliticalMap();
    void GenerateCountryNames();

    Map& map_;
    int pointerListener_ = 0;
    std::vector<std::shared_ptr<Tile>> tiles_;  // may outlive their game by a frame
    std::vector<TileGO> hexes_;
    LivingList<UnitGO> units_;
    std::vector<TileGO*> borderHexes_;

    bool isPoliticalMapShown_ = false;
    bool isPoliticalMapGenerating_ = false;
    float opacity_ = 0.6f;
    std::optional<Grid<PoliticalHexRenderer>> politicalHexes_;
    int politicalRevision_ = 0;
    std::vector<CountryName> countryNames_;
    float countryNamesAlpha_ = 1;
};
