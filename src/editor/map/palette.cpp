/*
 * Fills the palette with the kinds of ground of one group and season, and writes what the author
 * picks into the shared Hand. The Hand holds the state: group, season, held kind, paint mode and
 * brush size; the controls only mirror it. Clicks change the Hand, and OnFrame reads it back each
 * frame, so changes made elsewhere show up as well. The list of kinds isn't refreshed by OnFrame:
 * after a change of group or season Populate has to run, and after a change of season
 * SetMiniatureFilter too.
 */
#include "editor/map/palette.h"

#include "board/sprites.h"
#include "core/settings/key_hint.h"
#include "core/settings/player_settings.h"
#include "core/world/tile.h"
#include "core/world/tile_catalogue.h"
#include "editor/map/hand.h"
#include "editor/map/strokes.h"
#include "host/input.h"
#include "host/input_lock.h"
#include "host/scenes.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ports/sounds.h"
#include "ui/with_click.h"

#include <QRegularExpression>

#include <algorithm>
#include <unordered_set>

static const InScene<PalettePanel> kPalettePanelInScene({Scene::MapEditor}, {.creation = Creation::Panels});

namespace {

constexpr int kLargestBrush = 12;  // of the slider; the wheel can set larger ones

struct Group {
    const char* filter;
    const char* kind;  // the kind whose picture the group shows
    const char* name;
};
constexpr Group kGroups[] = {
    {"FilterTerrain", "Hill", "txt-land"},
    {"FilterForest", "ThickForest", "txt-forests"},
    {"FilterCoast", "Coast8", "txt-coasts"},
    {"FilterRiver", "River1", "txt-rivers"},
    {"FilterRoad", "Road1", "txt-roads"},
    {"FilterRailroad", "Railroad1", "txt-railways"},
    {"FilterVP", "City", "txt-towns and works"},
    {"FilterHarbour", "Harbour1", "txt-harbours"},
    {"FilterRoadBridge", "River12Bridge", "txt-road bridges"},
    {"FilterRailroadBridge", "River1BridgeRailroad", "txt-railway bridges"},
    {"FilterJunction", "Road1Intersection", "txt-level crossings"},
    {"FilterDefense", "Trenches", "txt-fortifications"},
};

struct Mode {
    const char* icon;
    const char* tooltip;
    const char* hint;  // shown while no tool is held
};
// A row's place is the number of its PaintMode, because the panel casts between the two; a new
// order here would need the same order there.
constexpr Mode kModes[] = {{"pen", "tooltip-paint", "info-pick ground"},
                           {"snow", "tooltip-paint freezing", "tggl-freezes in winter"},
                           {"lock", "tooltip-paint season lock", "tggl-keeps season"},
                           {"eraser", "tooltip-paint unit removal", "info-remove units"}};

QString PictureOf(const Tile& tile) {
    return Assets::PathOf(Utils::GetTileSprite(tile, 1));
}

// Pieces of one kind differ in their shape alone, and have a number: "Coast7", "River12Bridge".
struct Pieces {
    const char* name;
    const char* text;
};
constexpr Pieces kNumbered[] = {{"Coast", "Coast"},
                                {"River", "River"},
                                {"EndRiver", "River end"},
                                {"RiverBridge", "Bridge"},
                                {"RiverBridgeRailroad", "Bridge"},
                                {"Road", "Road"},
                                {"RoadIntersection", "Level crossing"},
                                {"Railroad", "Railroad"},
                                {"RailroadCross", "Railway junction"},
                                {"Harbour", "Harbour"},
                                {"SmallHarbour", "Small harbour"}};

QString NameOfKind(const Tile& kind) {
    static const QRegularExpression digits("\\d+");
    // River12Bridge gives the number 12 and the pieces RiverBridge, so its name is the translated
    // Bridge and 12. A kind without a number, or whose rest isn't in the table, is translated by
    // its whole name.
    const QString number = digits.match(kind.Name).captured(), pieces = QString(kind.Name).remove(number);
    const auto found = std::ranges::find(kNumbered, pieces, &Pieces::name);
    const bool isNumbered = !number.isEmpty() && found != std::end(kNumbered);
    return isNumbered ? Translate(found->text) + ' ' + number : Translate(kind.Name);
}

// The sea stands among the coasts too: coasts appear by themselves around painted sea.
bool IsSeaForCoasts(const Tile& tile) {
    return Hand::now().filter == Symbol("FilterCoast") && tile.Name == Symbol("Sea");
}

}  // namespace

QString GroupName(Symbol filter) {
    const auto* group = std::find_if(std::begin(kGroups), std::end(kGroups),
                                     [filter](const Group& one) { return filter == Symbol(one.filter); });
    if (group != std::end(kGroups)) return Translate(group->name);
    return QString(filter.text()).remove("Filter");  // a group of a mod's own
}

void FilterButton::Refresh() {
    const bool isChosen = Hand::now().filter == filter;
    // The exchange stores the new state and returns the old one, so the signal goes out only on a
    // change although this runs every frame.
    if (std::exchange(isChosen_, isChosen) != isChosen) Q_EMIT chosenChanged();
}

void PaintModeButton::Refresh() {
    const bool isChosen = int(Hand::now().paintMode) == mode;
    if (std::exchange(isChosen_, isChosen) != isChosen) Q_EMIT chosenChanged();
}

void PalettePanel::OnCreate() {
    instance = this;
    LocalizeTooltip(seasonButton, "tooltip-palette season");
    seasonButton.onClick = [this] { ChangeTileSeason(); };
    // FilterAll starts as known and so gets no button: its kinds are listed in every group by
    // Populate.
    std::unordered_set<Symbol> known{"FilterAll", Symbol()};
    for (const Group& group : kGroups) {
        AddFilter(group.filter, group.kind, GroupName(group.filter));
        known.insert(group.filter);
    }
    for (const std::shared_ptr<Tile>& tile : Utils::GetAllTiles()) {
        // The insertion succeeds only for the first tile of a group, which then lends its picture
        // to the button.
        if (known.insert(tile->FilterType).second)
            AddFilter(tile->FilterType, tile->Name, GroupName(tile->FilterType));
    }
    tileChoiceContainer.onValueChanged = [this](int place) {
        SelectTile(*_listOfTilesToChooseFrom[size_t(place)]);
    };
    hint.SetTooltip(WithKey("kbd-eye dropper", &PlayerSettings::EyedropperTile));
    brushSlider.SetRange(1, kLargestBrush, true);
    LocalizeTooltip(brushSlider, "tooltip-brush size");
    brushSlider.onValueChanged = [](float value) { Hand::now().brushSize = int(value); };
    for (int mode = 0; mode < 4; ++mode) {
        modes.Add([&](PaintModeButton& row) {
            row.mode = mode;
            row.icon = kModes[mode].icon;
            row.button.SetTooltip(Translate(kModes[mode].tooltip) + QString(" (%1)").arg(mode + 1));
            row.button.onClick = WithClick([mode] { Hand::now().paintMode = PaintMode(mode); });
        });
    }
    Populate();
    SetMiniatureFilter();
}

void PalettePanel::AddFilter(Symbol filter, Symbol kind, const QString& name) {
    filters.Add([&](FilterButton& row) {
        row.filter = filter;
        row.kind = kind;
        row.button.SetTooltip(Markup::Escape(name));
        row.button.onClick = [this, filter] { SetFilter(filter); };
    });
}

void PalettePanel::Populate() {
    const Hand& hand = Hand::now();
    _listOfTilesToChooseFrom.clear();
    for (const std::shared_ptr<Tile>& tile : Utils::GetAllTiles()) {
        if (tile->Season != hand.season) continue;
        if (tile->FilterType == hand.filter || tile->FilterType == Symbol("FilterAll") ||
            IsSeaForCoasts(*tile))
            _listOfTilesToChooseFrom.push_back(tile);
    }
    // Sorting comes first, since the partition that follows brings the sea to the front and keeps
    // the order of the rest. Swapped, the sort would put the sea back among the coasts by its
    // name.
    std::stable_sort(_listOfTilesToChooseFrom.begin(), _listOfTilesToChooseFrom.end(),
                     [](auto& one, auto& other) { return ComesBefore(one->Name, other->Name); });
    std::stable_partition(_listOfTilesToChooseFrom.begin(), _listOfTilesToChooseFrom.end(),
                          [](auto& tile) { return IsSeaForCoasts(*tile); });
    QStringList names, pictures;
    for (const std::shared_ptr<Tile>& tile : _listOfTilesToChooseFrom) {
        names << NameOfKind(*tile);
        pictures << PictureOf(*tile);
    }
    // The choice is cleared without a call of onValueChanged, which would pick a kind as if it
    // were clicked. OnFrame marks the held kind again if the new list has it.
    tileChoiceContainer.SetValueWithoutNotify(-1);
    tileChoiceContainer.SetChoices(names, pictures);
}

void PalettePanel::SetMiniatureFilter() {
    const TileCatalogue catalogue;
    for (FilterButton& row : filters) {
        const Tile* kind = catalogue.find(row.kind, Hand::now().season);
        row.picture.SetPath(kind ? PictureOf(*kind) : QString());
    }
    // Both season and seasonIcon are read again on this signal, so it has to follow each change of
    // the season.
    Q_EMIT seasonChanged();
}

QString PalettePanel::season() const {
    return Hand::now().season.text();
}

QString PalettePanel::seasonIcon() const {
    const Symbol season = Hand::now().season;
    return season == Symbol("Winter") ? "snow" : season == Symbol("Desert") ? "sun" : "tree";
}

void PalettePanel::ChangeTileSeason() {
    Sounds::PlayUISound("Click");
    Symbol& season = Hand::now().season;
    // Goes round from Summer to Winter to Desert and back; any other season leads to Summer too.
    // The held kind stays in the Hand.
    season = season == Symbol("Summer") ? "Winter" : season == Symbol("Winter") ? "Desert" : "Summer";
    SetMiniatureFilter();
    Populate();
}

void PalettePanel::SetFilter(Symbol filter) {
    Sounds::PlayUISound("Click");
    Hand& hand = Hand::now();
    // Nothing is held until a kind of the new group is picked. selectedTile keeps its old value,
    // which is why OnFrame asks selectedTileGO first.
    hand.selectedTileGO.reset();
    hand.filter = filter;
    // Populate lists only tiles of the Hand's season, so the season must change before it runs.
    // Other groups leave the season alone, so Desert stays when the author moves on to them.
    if (filter.text().contains(u"Desert")) {
        hand.season = "Desert";
        SetMiniatureFilter();
    }
    Populate();
}

void PalettePanel::SelectTile(const Tile& tile) {
    Sounds::PlayUISound("Click");
    Hand& hand = Hand::now();
    hand.selectedTileGO = tile.Name;
    hand.selectedTile = PickKind(tile);
    // Picking ground ends the other modes, such as painting what freezes, so that the next stroke
    // places the kind.
    hand.paintMode = PaintMode::TILE_PLACING;
}

void PalettePanel::ChangeBrushSize() {
    const float turn = Input::IsHeld(KeyCode::LeftControl) ? Input::ScrollTurn() : 0;
    int& size = Hand::now().brushSize;
    // One step for each frame with a turn, however far the wheel went. The size can't fall below 1
    // but has no upper bound here.
    if (turn != 0) size = std::max(1, size + (turn > 0 ? 1 : -1));
}

void PalettePanel::OnFrame() {
    const Hand& hand = Hand::now();
    if (!InputLock::isUIOpen()) ChangeBrushSize();
    for (FilterButton& row : filters) row.Refresh();
    for (PaintModeButton& row : modes) row.Refresh();
    // Setting it with notice would call onValueChanged, which writes to the Hand; a size of 15
    // from the wheel lies outside the slider's range and must not be replaced by it.
    brushSlider.SetValueWithoutNotify(float(hand.brushSize));
    brushSize_Text = QString::number(hand.brushSize);
    const bool holds = hand.selectedTileGO && hand.paintMode == PaintMode::TILE_PLACING;
    const auto& kinds = _listOfTilesToChooseFrom;
    const auto found = std::find_if(kinds.begin(), kinds.end(),
                                    [&](auto& one) { return holds && one->Name == hand.selectedTile->Name; });
    tileChoiceContainer.SetValueWithoutNotify(found == kinds.end() ? -1 : int(found - kinds.begin()));
    // The season can have changed since the kind was picked. A copy takes on the new one, so that
    // the held tile itself isn't altered for the sake of a picture.
    Tile kind;
    if (holds) kind = *hand.selectedTile;
    kind.Season = hand.season;
    kind.SetTileSeason();
    atHand.SetPath(holds ? PictureOf(kind) : QString());
    hint = holds ? Markup::Escape(NameOfKind(kind)) : Translate(kModes[int(hand.paintMode)].hint);
}
