/*
 * Fills three panels about units: a small card for a hovered unit, a larger one for the selected
 * unit, and a sheet with a unit's experience, kills, history and hero. The small card and the
 * sheet can be reached through hooks installed in Readouts, while SelectedUnitUI is handed its
 * unit through Follow, with null for none. Follow compares the unit with what it saw last and
 * rewrites the card only after a change. Both cards share FillCard for their common figures, and
 * ask for the supply route before it reads the supply percentage.
 */
#include "ui/battle/units/unit_panels.h"

#include "base/log.h"
#include "base/numbers.h"
#include "battle/moves/waypoints.h"
#include "battle/selection.h"
#include "battle/supply/supply_routes.h"
#include "board/counter_view.h"
#include "board/sprites.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/settings/player_settings.h"
#include "core/units/hero.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"
#include "host/scenes.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/readouts.h"
#include "ports/tutorial.h"
#include "ui/panel_button.h"
#include "ui/with_click.h"

static const InScene<HoverUnitUI> kHover({Scene::Game}, {.creation = Creation::Panels, .isHidden = true});
static const InScene<SelectedUnitUI> kSelected({Scene::Game},
                                               {.creation = Creation::Panels, .isHidden = true});
static const InScene<UnitStatsPanelUI> kStats({Scene::Game},
                                              {.creation = Creation::Panels, .isHidden = true});
static const PanelButton kManners({.panel = [] { return UnitStatsPanelUI::instance; }, .outlivesTurn = true});

namespace {

QString OutOf(int value, int most) {
    return QString::number(value) + '/' + QString::number(most);
}

QString Attack(const Unit& unit, int16_t attack) {
    // The attack shown is what the unit's present health leaves of it: with a share of 0.75 an
    // attack of 10 comes to 7.5 and reads 8.
    return QString::number(RoundHalfAway<int>(unit.GetHPPercent(true) * float(attack)));
}

QString TypeIcon(const Unit& unit) {
    if (unit.IsMine) return "Filter types/Mine";
    // Coastal batteries count as buildings only if they cannot move; one with movement points
    // keeps the icon of its own family, unless engineers built it.
    const bool isWork = unit.BuiltByEngineers || (unit.MaxMP == 0 && unit.CoastalBattery);
    return "Filter types/" + (isWork ? UnitFilters::Building : unit.FilterType).text();
}

QString Flag(const Unit& unit) {
    return unit.OwnerPlayer ? "Flags/" + unit.OwnerPlayer->Country.text() : QString();
}

bool IsHealthSecret(const Unit& unit) {
    // All of these must hold before health is hidden. A unit without an owner is never secret, nor
    // is any while only computers play.
    return PlayerSettings::Instance().HideEnemyHP && !Seats::now().onlyComputersPlay() && unit.OwnerPlayer &&
           !unit.OwnerPlayer->isAlliedWithHumanPlayer;
}

// What the small card and the large one have in common.
template <typename Card>
void FillCard(Card& card, const Unit& unit) {
    // Works for any card that has members of these names. Health is left to the callers, because
    // the small card may have to hide it.
    card.portrait()->Show(unit);
    card.armour_text = QString::number(unit.GetArmour());
    card.softAttack_text = Attack(unit, unit.SoftDamage);
    card.hardAttack_text = Attack(unit, unit.HardDamage);
    card.airAttack_text = Attack(unit, unit.AirDamage);
    card.range_text = QString::number(unit.Range);
    card.entrenchment_text = QString::number(unit.EntrenchmentLevel);
    // The fraction is cut off, so 99.9 reads 99 and full supply is not announced too early.
    card.supplies_text = Percent(QString::number(Truncate<int>(unit.SupplyPercentage)));
    card.rank_image.SetPath("UI/Ranks/" + QString::number(unit.Lvl));
    card.flag_image.SetPath(Flag(unit));
    card.unitTypeIcon_image.SetPath(TypeIcon(unit));
}

void NameFigures(Component& panel) {
    static const std::pair<const char*, const char*> kTooltips[] = {
        {"HP_text", "txt-health points"},
        {"MP_text", "txt-movement points"},
        {"fuel_text", "txt-fuel"},
        {"ammo_text", "txt-ammunitions"},
        {"supplies_text", "tooltip-supplies help"},
        {"armour_text", "txt-armour"},
        {"softAttack_text", "tooltip-soft attack help"},
        {"hardAttack_text", "tooltip-hard attack help"},
        {"airAttack_text", "tooltip-air attack help"},
        {"visibility_text", "tooltip-visibility help"},
        {"range_text", "tooltip-range help"},
        {"terrainModifier_text", "tooltip-terrain help"},
        {"entrenchment_text", "tooltip-entrenchment help"}};
    for (const auto& [figure, key] : kTooltips) {
        // The labels are found by name through Qt's properties. A name that the panel lacks gives
        // a null pointer and is skipped, so a misspelt name goes unnoticed and its label merely
        // stays without a tooltip.
        if (auto* label = panel.property(figure).value<Label*>()) LocalizeTooltip(*label, key);
    }
}

}  // namespace

void UnitPortrait::Show(const Unit& unit) {
    background.SetPath(Assets::PathOf(Utils::GetUnitBackground(unit)));
    picture.SetPath(Assets::PathOf(Utils::GetUnitSprite(unit)));
}

void UnitPortrait::Clear() {
    for (Picture* part : {&background, &picture}) part->SetPath({});
}

void HoverUnitUI::OnCreate() {
    Install(Readouts::HoverUnit, [this](UnitGO& unitGO) { Show(unitGO); });
    Install(Readouts::CloseHoverUnit, [this] { Close(); });
}

void HoverUnitUI::Show(UnitGO& unitGO) {
    if (&unitGO == FindUnitToCommand()) return Close();  // the selected unit has a card of its own
    const Unit& unit = *unitGO.unit;
    // The route is worked out when another unit comes up; further calls for the same unit only
    // refresh the texts.
    if (previous_ != &unitGO) CalculateSupplyRoute(unitGO);
    previous_ = &unitGO;
    unitName_text = Markup::Escape(unit.GetUnitName());
    owner = unit.OwnerPlayer ? Markup::Escape(LocalizedCountry(unit.OwnerPlayer->Country.text())) : QString();
    HP_text =
        IsHealthSecret(unit) ? "???" + ('/' + QString::number(unit.MaxHP)) : OutOf(unit.CurrHP, unit.MaxHP);
    FillCard(*this, unit);
    Component::Show();
}

void HoverUnitUI::Close() {
    // Forgetting the unit makes the next hover work out its route again, even if it is the same
    // unit.
    previous_ = nullptr;
    Hide();
}

void SelectedUnitUI::OnCreate() {
    instance = this;
    unitName_inputField.onValueChanged = [this](const QString& name) { RenameUnit(name); };
    // The name has already been stored with each change of the text, so submitting only has to
    // give up the focus.
    unitName_inputField.onSubmit = [this](const QString&) { unitName_inputField.SetFocused(false); };
    LocalizeTooltip(history, "tooltip-unit history button");
    history.onClick = WithClick([this] {
        if (unitGO_) UnitStatsPanelUI::instance->Open(*unitGO_);
    });
    NameFigures(*this);
}

void SelectedUnitUI::Follow(UnitGO* unitGO) {
    unitGO_ = unitGO;
    SetShown(unitGO != nullptr);
    if (!unitGO) {
        journey_ = {};  // until the unit is selected again, others may clear its way
        return;
    }
    const Unit& unit = *unitGO->unit;
    // Each of the three checks gets a variable of its own before they are combined. Written as one
    // chain of ||, the first that is true would keep the later ones from taking note of the new
    // values, and they would set off a needless refresh at the next call.
    const bool isOther = unit_.IsNew(unitGO, unitGO->tileGO, unit.GetUnitName(), unit.Name, unit.Lvl,
                                     unit.Hero.get(), CounterView::now().isNATO);
    const bool hasChanged =
        figures_.IsNew(unit.CurrHP, unit.CurrMP, unit.CurrAutonomy, unit.CurrAmmo, unit.EntrenchmentLevel,
                       unit.SupplyPercentage, unit.IsOnBoat, unit.IsTrain, unit.IsDropable);
    const bool isRefitted =
        abilities_.IsNew(unit.MaxHP, unit.MaxMP, unit.MaxAutonomy, unit.MaxAmmo, unit.GetArmour(),
                         unit.SoftDamage, unit.HardDamage, unit.AirDamage, unit.Visibility, unit.Range);
    if (isOther || hasChanged || isRefitted) RefreshInfos();
    const size_t waypoints = unit.HasWaypoints() ? unit.Waypoints->size() : 0;
    // While the unit moves, the check is not even asked, so journey_ keeps the state from before.
    // Once the unit stands still the difference shows, and the reason for the halt is described
    // then.
    if (!unitGO->isMoving && journey_.IsNew(unitGO, unitGO->tileGO, waypoints, unit.CurrMP, unit.ActionPoints,
                                            unit.IsHeldUp, unit.IsOnBoat))
        halt_text = DescribeHalt(*unitGO);
}

void SelectedUnitUI::RefreshInfos() {
    const Unit& unit = *unitGO_->unit;
    if (unitGO_->tileGO) CalculateSupplyRoute(*unitGO_);
    // A name being typed must not be overwritten by a refresh. Setting the value without notice
    // also matters: otherwise RenameUnit would run and store the displayed name as a custom one.
    if (!unitName_inputField.focused()) unitName_inputField.SetValueWithoutNotify(unit.GetUnitName());
    HP_text = OutOf(unit.CurrHP, unit.MaxHP);
    // A share from 0 to 1 for health within its maximum, such as 0.75 for 15 of 20; a maximum of 0
    // gives 0 instead of a division by zero.
    health_ = unit.MaxHP > 0 ? float(unit.CurrHP) / float(unit.MaxHP) : 0;
    MP_text = OutOf(unit.CurrMP, unit.MaxMP);
    fuel_text = OutOf(unit.CurrAutonomy, unit.MaxAutonomy);
    ammo_text = OutOf(unit.CurrAmmo, unit.MaxAmmo);
    visibility_text = QString::number(unit.Visibility);
    // Terrain does not count for planes or for a unit without a tile; both show 0.
    const bool isOnGround = unit.Type != UnitTypes::Plane && unitGO_->tileGO;
    terrainModifier_text =
        Percent(QString::number(isOnGround ? unitGO_->tileGO->tile->DamageModificator : 0));
    FillCard(*this, unit);
    purpose_text = unit.IsConvoy ? Translate("tooltip-convoys") : QString();
    Q_EMIT refreshed();
}

void SelectedUnitUI::RenameUnit(const QString& name) {
    if (!unitGO_) return;
    Unit& unit = *unitGO_->unit;
    // Runs for every change of the text, so half-typed names are stored too.
    unit.ForcedCustomName = name;
    // An emptied field leaves no custom name, so the field is filled at once with the name the
    // unit has without it.
    if (name.isEmpty()) unitName_inputField.SetValueWithoutNotify(unit.GetUnitName());
}

void UnitStatsPanelUI::OnCreate() {
    instance = this;
    close.onClick = WithClick([this] { Hide(); });
    Install(Readouts::OpenUnitStats, [this](UnitGO& unitGO) { Open(unitGO); });
    Install(Readouts::ReceivedNewHero, [this](const Unit& unit) {
        // For a unit that is not on the map neither the sheet nor the message appears.
        if (!unit.unitGO) return;
        Open(*unit.unitGO);
        Dialogs::ShowMessage(
            Markup::Escape(Unit::TryTranslateUnitName(unit.Name)) + Translate("info-unit received hero"), 2);
    });
}

namespace {

// The hero's portrait from the game or a mod, else his country's badge, else a generic picture.
QString HeroPicture(const Unit& unit) {
    // The caller must make sure that the unit has a hero, because his name is read without a
    // check. Planes are told by their type but boats by their filter family; everything else
    // counts as ground.
    const QString arm = unit.Type == UnitTypes::Plane          ? "Air"
                        : unit.FilterType == UnitFilters::Boat ? "Boat"
                                                               : "Ground";
    const QString country = unit.OwnerPlayer ? unit.OwnerPlayer->Country.text() : QString();
    const Sprite pictures[] = {
        Assets::FindSprite("Heroes/" + country + '/' + arm + '/' + unit.Hero->Name.text()),
        Utils::GetModdedHeroSprite(*unit.Hero), Utils::GetHeroIconSprite(unit),
        Assets::FindSprite("Heroes/Generic/" + arm + '/' + arm + " generic")};
    // The first picture that exists wins. If there is none, the error is logged and the path stays
    // empty.
    for (const Sprite& picture : pictures) {
        if (picture) return Assets::PathOf(picture);
    }
    Log::Error("MISSING HERO IMAGE");
    return {};
}

}  // namespace

void UnitStatsPanelUI::Open(UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    flagImage.SetPath(Flag(unit));
    unitName_text = Markup::Escape(Unit::TryTranslateUnitName(unit.Name.text()));

    int32_t level = 0, needed = 0;
    unit.GetLevelAndXPToNext(level, needed);
    // What is needed is the experience still missing, so the goal is the sum: 30 with 20 missing
    // reads 30/50. When nothing is missing, the goal is left out.
    XP_text = Translate("history-xp") + QString::number(unit.XP) +
              (needed > 0 ? '/' + QString::number(unit.XP + needed) : QString());
    level_text = Translate("history-rank") + OutOf(unit.Lvl, Unit::MAX_LEVEL);

    ShowKills(unit);
    // The sheet is reused for each unit, so the lines of the one before must go first, even if
    // this unit has no history to add.
    history.Clear();
    if (unit.StuffThatHappened) {
        for (const QString& line : *unit.StuffThatHappened) {
            history.Add([&](HistoryLine& row) { row.text = Markup::Escape(Unit::TranslateHistory(line)); });
        }
    }
    heroName_text = unit.Hero ? Markup::Escape(unit.Hero->Name.text()) : QString();
    hero_image.SetVisible(unit.Hero != nullptr);
    // Without a hero the old picture stays set but hidden, and HeroPicture must not be called.
    if (unit.Hero) hero_image.SetPath(HeroPicture(unit));
    heroBonuses.Show(unit.Hero.get());
    Show();
    Tutorial::PerformAction(TutorialActions::OPEN_UNIT_HISTORY);
}

void UnitStatsPanelUI::ShowKills(const Unit& unit) {
    // The word serves both as the name of the icon's file and as the key of its tooltip, so the
    // two must stay in step. Kinds with no kills get a row as well, which keeps the table the same
    // for all units.
    const std::pair<const char*, int> counts[] = {{"FilterInfantry", unit.InfantryKill},
                                                  {"FilterTank", unit.TankKill},
                                                  {"FilterAA", unit.AAKill},
                                                  {"FilterArtillery", unit.ArtilleryKill},
                                                  {"FilterAntitank", unit.AntitankKill},
                                                  {"FilterFighter", unit.FighterKill},
                                                  {"FilterCAS", unit.CASKill},
                                                  {"FilterBomber", unit.HeavyBomberKill},
                                                  {"FilterBoat", unit.BoatKill}};
    kills.Clear();
    for (const auto& [kind, number] : counts) {
        kills.Add([&, kind = kind, number = number](KillCount& row) {
            row.icon.SetPath(QString("Filter types/") + kind);
            row.icon.SetTooltip(Translate(kind));
            row.number = QString::number(number);
        });
    }
}
