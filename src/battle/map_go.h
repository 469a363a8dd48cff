// The battle scene's controller: it makes the hexes and the units of the running game and draws whose land is
// whose.
#pragma once

#include "base/grid.h"
#include "board/floating_texts.h"
#include "board/map_overlays.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "host/arena.h"
#include "host/component.h"
#include "host/curve.h"

#include <optional>

struct GameData;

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

class MapGO : public Component {
    Q_OBJECT

  public:
    static inline MapGO* instance = nullptr;

    void StartScenario();  // the player has read the briefing: nothing plays before

    // Units that no longer belong anywhere go back to their owner's reserve.
    void RespawnPlayerUnits(TileGO& tileGO, const std::shared_ptr<Unit>& record);

    // Borders: two lines, one in each nation's colour
    void DrawBordersOnMap();

    // The political map
    void TogglePoliticalMap();
    void ShowPoliticalMap();
    void RefreshPoliticalMap(bool overwriteBeingDisabled);
    bool isPoliticalMapShown() const { return isPoliticalMapShown_; }
    void SetPoliticalMapOpacity(float opacity);
    float politicalMapOpacity() const { return opacity_; }
    void UpdateCountryNamesOpacity();

    // What the map draws
    std::vector<TileGO>& hexes() { return hexes_; }  // column by column
    Arena<UnitGO>& units() { return units_; }        // board/counters.h adds and removes
    const Arena<UnitGO>& units() const { return units_; }
    const std::vector<TileGO*>& borderHexes() const { return borderHexes_; }
    const std::optional<Grid<PoliticalHexRenderer>>& politicalHexes() const { return politicalHexes_; }
    int politicalRevision() const { return politicalRevision_; }  // rises when a hex changes its colour
    const std::vector<CountryName>& countryNames() const { return countryNames_; }
    float countryNamesAlpha() const { return countryNamesAlpha_; }
    Arena<FloatingText> floatingTexts;
    TargetMarks targetMarks;
    // The ground of a hex looks different now; the old look may fade out over the new one.
    Listeners<TileGO&, bool /*fades*/> onHexChanged;
    MapOverlays overlays;

  protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnDestroy() override;

  private:
    void CreateHexes();
    Routine CR_GenerateAndShowPoliticalMap();
    Routine CR_GeneratePoliticalMap();
    void GenerateCountryNames();

    std::vector<TileGO> hexes_;
    Arena<UnitGO> units_;
    std::vector<TileGO*> borderHexes_;

    bool isPoliticalMapShown_ = false;
    bool isPoliticalMapGenerating_ = false;
    float opacity_ = 0.6f;
    std::optional<Grid<PoliticalHexRenderer>> politicalHexes_;
    int politicalRevision_ = 0;
    std::vector<CountryName> countryNames_;
    float countryNamesAlpha_ = 1;
};
