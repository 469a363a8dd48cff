/*
 * Shows one family of units as a timeline and lets the nation whose turn it is begin or cancel
 * research. Opening the panel or choosing a family rebuilds the rows from the unit catalogue;
 * RefreshAllSlots then reads each slot's state and hands one slot to ShowUnit, which fills the
 * details and sets the buttons. Beginning or cancelling research changes the nation and runs
 * RefreshAllSlots again, without a rebuild. shownSlot_ points into the rows, so it must be reset
 * whenever they are cleared.
 */
#include "ui/battle/nations/research_menu.h"

#include "base/numbers.h"
#include "battle/nation/technology.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/rules.h"
#include "core/settings/why_off.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "core/world/map.h"
#include "host/memory_manager.h"
#include "host/scenes.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/peers.h"
#include "ports/sounds.h"
#include "ports/tutorial.h"
#include "ui/battle/nations/show_then_decide.h"
#include "ui/battle/turn_owner.h"
#include "ui/glance.h"
#include "ui/panel_button.h"

static const InScene<ResearchMenu> kResearchMenuInScene({Scene::Game},
                                                        {.creation = Creation::Overlays, .isHidden = true});

namespace {

constexpr int kDoubleClick = 400;  // milliseconds

const Map& MapOfWar() {
    return *GameData::Instance().map;
}

// Whether a point waits to be spent on something. What can still be researched takes long to find out, so it
// is only worked out after a change.
bool CanBeginResearch() {
    // Both statics outlive the call: the answer is kept until the country, the turn or one of the
    // two counts differs. Beginning a second research, for example, takes begun from 1 to 2 and
    // has the answer worked out anew.
    static Glance progress;
    static bool isAnythingLeft = false;
    const Player* player = Turn::now().currPlayer;
    // These checks are cheap and run on each call, so the number of points needn't be among the
    // values that renew the kept answer.
    if (!Rules::now().research || !player || player->IsComputer ||
        player->NumberOfAvailableResearchPoints < 1 ||
        (Peers::IsRealtimeMultiplayer() && !player->IsLocalClientPlayer())) {
        return false;
    }
    const size_t begun = player->CurrentUnitsResearch ? player->CurrentUnitsResearch->size() : 0;
    if (progress.IsNew(player->Country, MapOfWar().turnCount, player->ListOfUnitsResearched.size(), begun)) {
        isAnythingLeft = CanStartResearch(*player);
    }
    return isAnythingLeft;
}

// An empty text means that research is on; CanOpenTechTree relies on this.
QString WhyNoResearch() {
    return WhyOff(&Rules::research, "info-disabled research").text();
}

// The lambdas look up ResearchMenu::instance when they are called, because this static object is
// built before OnCreate has set it.
const PanelButton kResearchButton({.place = 60,
                                   .icon = "flask",
                                   .tooltip = "btn-research",
                                   .panel = [] { return ResearchMenu::instance; },
                                   .press = [] { ResearchMenu::instance->ManageTechTreePanel(); },
                                   .needsTurn = true,
                                   .isOffered = [] { return !MapOfWar().IsCampaign; },
                                   .refusal = WhyNoResearch,
                                   .badge = [] { return CanBeginResearch() ? "!" : QString(); },
                                   .givesWay = true,
                                   .closesOthers = true,
                                   .coversMap = true});

bool IsShown(const Unit& unit, Symbol filter) {
    return unit.FilterType == filter && IsInTimeline(Panels::TurnOwner(), unit);
}

// The unit whose place the new one would take: the dearest cheaper one of its kind that the nation can build.
const Unit* FindPredecessor(const Player& nation, const Unit& unit) {
    const auto& units = UnitClasses::now().listOfAllUnits;  // the cheapest first
    // Searching from the dear end makes the first match the dearest. With matching units at 100,
    // 150 and 200 and a new one at 200, the search passes 200, which isn't cheaper, and stops at
    // 150. The strict comparison also rules out the unit itself.
    const auto found = std::find_if(units.rbegin(), units.rend(), [&](const auto& other) {
        return other->Country == unit.Country && other->FilterType == unit.FilterType &&
               other->Cost < unit.Cost && other->IsRecon == unit.IsRecon && !other->IsCommander &&
               other->GetUnitCategory() == unit.GetUnitCategory() && HasResearched(nation, other->Name);
    });
    return found == units.rend() ? nullptr : found->get();
}

QString ListOf(const std::vector<const Unit*>& units) {
    constexpr size_t kMost = 5;
    QStringList names;
    for (const Unit* unit : units) {
        // The check comes before a name is added, so exactly five units give five names and no
        // ellipsis, while seven give five names and a line with the ellipsis.
        if (names.size() == kMost) return names.join("\n") + "\n…";
        names << Markup::Escape(Unit::TryTranslateUnitName(unit->Name));
    }
    return names.join("\n");
}

}  // namespace

void ResearchUnitSlot::Setup(const std::shared_ptr<Unit>& shown) {
    // Must be set before Refresh, which looks up the state by the unit's name.
    unit = shown;
    unitName_text = Markup::Escape(Unit::TryTranslateUnitName(shown->Name));
    portrait_.Show(*shown);
    Refresh();
}

void ResearchUnitSlot::Refresh() {
    const Player& nation = Panels::TurnOwner();
    const float* progress =
        nation.CurrentUnitsResearch ? nation.CurrentUnitsResearch->find(unit->Name) : nullptr;
    // The order matters: a known unit counts as Known whatever else is recorded, and prerequisites
    // are only looked for when the unit is neither known nor under way.
    state = HasResearched(nation, unit->Name)                 ? Known
            : progress                                        ? UnderWay
            : FindMissingPrerequisites(nation, *unit).empty() ? Open
                                                              : Locked;
    progress_slider.SetVisible(state == UnderWay);
    progress_text.SetVisible(state == UnderWay);
    if (progress) {
        progress_slider.SetValue(*progress);
        // Cutting off instead of rounding keeps an unfinished research below 100: a progress of
        // 0.996 reads as 99.
        progress_text = Percent(QString::number(Truncate<int>(*progress * 100)));
    }
    Q_EMIT changed();
}

void ResearchMenu::OnCreate() {
    instance = this;
    close.onClick = [this] { ManageTechTreePanel(); };
    Localize(decide, "btn-start research");
    decide.onClick = [this] {
        // No slot is shown while the panel is hidden or when the family has no unit for this
        // nation.
        if (shownSlot_) SelectResearch(shownSlot_->unit);
    };
    Localize(cancel, "btn-cancel research");
    LocalizeTooltip(cancel, "tooltip-cancel research");
    cancel.onClick = [this] {
        if (shownSlot_) Cancel(shownSlot_->unit);
    };
    families.Offer([this](Symbol filter) { SelectFilter(filter); });
}

bool ResearchMenu::CanOpenTechTree() const {
    if (MapOfWar().IsCampaign && !shown()) {
        Dialogs::ShowMessage(Translate("info-not available in campaign"), 2);
        return false;
    }
    if (Panels::MustWaitForTurn()) return false;
    const QString refusal = WhyNoResearch();
    if (!refusal.isEmpty()) Dialogs::ShowMessage(refusal, 2);
    return refusal.isEmpty();
}

void ResearchMenu::ManageTechTreePanel() {
    Sounds::PlayUISound("Click");
    // Closing skips the checks, so an open panel can still be closed after the turn has passed on
    // or the rule has changed.
    if (shown() || CanOpenTechTree()) SetShown(!shown());
}

void ResearchMenu::OnShow() {
    LockingPanel::OnShow();
    SetupUnitsHeader();
    CreateTimeline();
    Tutorial::PerformAction(TutorialActions::OPEN_RESEARCH_MENU);
    const auto& underWay = Panels::TurnOwner().CurrentUnitsResearch;
    // Research that was begun earlier also counts as the tutorial's start action. The list may be
    // null as well as empty.
    if (underWay && !underWay->empty()) Tutorial::PerformAction(TutorialActions::START_RESEARCH);
}

void ResearchMenu::OnHide() {
    LockingPanel::OnHide();
    // Clearing the rows destroys the slot that this points to, so the pointer goes first.
    shownSlot_ = nullptr;
    years.Clear();
    MemoryManager::ReleaseUnusedMemory();
}

void ResearchMenu::SelectFilter(Symbol filterName) {
    Sounds::PlayUISound("Click");
    // While the panel is hidden the choice is only stored; the next OnShow builds the timeline
    // from it.
    _selectedFilter = filterName;
    if (!shown()) return;
    SetupUnitsHeader();
    CreateTimeline();
}

void ResearchMenu::SetupUnitsHeader() {
    families.Show(_selectedFilter, Panels::TurnOwner().Country);
}

void ResearchMenu::CreateTimeline() {
    shownSlot_ = nullptr;
    years.Clear();
    const int today = MapOfWar().Date.year();
    const ResearchAge age = ResearchAge::Of(today);
    thisYear_ = age.ColumnOf(today);
    std::vector<std::vector<std::shared_ptr<Unit>>> columns(size_t(age.columns()));
    for (const auto& unit : UnitClasses::now().listOfAllUnits) {
        // The column is used as an index without a check, so ColumnOf must give 0 to columns() - 1
        // for each unit that IsShown lets through.
        const auto column = size_t(age.ColumnOf(unit->ProductionYear));
        if (IsShown(*unit, _selectedFilter)) columns[column].push_back(unit);
    }
    // Years without units get a row as well. This keeps row numbers equal to column numbers, which
    // thisYear_ and firstShownYear_ depend on.
    for (const auto& units : columns) {
        years.Add([&](ResearchYear& row) {
            const int column = years.size();
            // With a first year of 1930 and a step of 2, column 3 is labelled 1936.
            row.year = QString::number(age.firstYear + column * age.step);
            row.isNow = column == thisYear_;
            for (const auto& unit : units) AddSlot(row, unit);
        });
    }
    RefreshAllSlots();
}

void ResearchMenu::AddSlot(ResearchYear& year, const std::shared_ptr<Unit>& unit) {
    ResearchUnitSlot& slot = year.units.Add([&](ResearchUnitSlot& made) { made.Setup(unit); });
    // The callbacks hold a reference to the slot, so they are valid only as long as its row
    // exists. Pressing a unit that is under way also goes to SelectResearch, which then offers to
    // cancel it.
    ShowThenDecide(*this, slot.button,
                   {.isShown = [this, &slot] { return shownSlot_ == &slot; },
                    .show = [this, &slot] { ShowUnit(slot); },
                    .decide = [this, &slot] { SelectResearch(slot.unit); }});
}

void ResearchMenu::RefreshAllSlots() {
    numberOfResearchPoints = Translate("txt-research points") +
                             QString::number(Panels::TurnOwner().NumberOfAvailableResearchPoints);
    ResearchUnitSlot* next = nullptr;  // the first unit that can be researched, or any
    for (ResearchYear& year : years) {
        for (ResearchUnitSlot& slot : year.units) {
            slot.Refresh();
            // The first slot is taken provisionally and replaced at most once, by the first open
            // one. For Known, Locked, Open, Open the third slot wins.
            if (!next || (slot.state == ResearchUnitSlot::Open && next->state != ResearchUnitSlot::Open))
                next = &slot;
        }
    }
    // A slot that is already shown stays shown, so beginning or cancelling research doesn't move
    // the player to another unit.
    if (!shownSlot_ && next) {
        shownSlot_ = next;
        firstShownYear_ = ResearchAge::Of(MapOfWar().Date.year()).ColumnOf(next->unit->ProductionYear);
    }
    // Both branches emit refreshed(), as ShowUnit ends with it.
    shownSlot_ ? ShowUnit(*shownSlot_) : refreshed();  // some nations have no unit of a family
}

void ResearchMenu::ShowUnit(ResearchUnitSlot& slot) {
    shownSlot_ = &slot;
    const Player& nation = Panels::TurnOwner();
    // Works on a copy, because the price is set for this nation and the catalogue's unit is shared
    // by all.
    const std::shared_ptr<Unit> unit = slot.unit->Clone(false);
    unit->OwnerPlayer = &Panels::TurnOwner();  // the nation whose policies count in the price
    unit->CalculateAndSetUnitPrice();
    portrait_.Show(*unit);
    unitName = Markup::Escape(Unit::TryTranslateUnitName(unit->Name));
    cost = QString::number(unit->Cost);
    // Takes the catalogue's unit, not the copy, since the search compares catalogue prices. If
    // policies cut a price of 200 to 180, a predecessor at 190 would be missed with the copy.
    const Unit* const current =
        slot.state == ResearchUnitSlot::Known ? nullptr : FindPredecessor(nation, *slot.unit);
    ShowFigures(figures, current ? *current : *unit, current ? unit.get() : nullptr);
    compared.Show(current ? *current : *unit, current ? unit.get() : nullptr);

    const bool isUnderWay = slot.state == ResearchUnitSlot::UnderWay;
    const int turns = GetResearchTurns(nation, *unit);
    // Widened before multiplying, so that a long research can't overflow an int. Three turns of 7
    // days end 21 days from now.
    const Date done = MapOfWar().Date.addDays(int64_t(turns) * MapOfWar().NumberOfDaysThatGoesByPerTurn);
    researchTime.SetVisible(slot.state != ResearchUnitSlot::Known);
    researchTime = Translate("txt-turns to research") + QString::number(turns);
    const int32_t lastTurn = MapOfWar().NumberOfTurnsToWin;
    // A limit of 0 or less means that the game has no last turn. With a limit of 40, four turns
    // begun on turn 36 still fit, but on turn 37 they are too late.
    const bool isTooLate = lastTurn > 0 && MapOfWar().turnCount + turns > lastTurn;
    researchTime.SetTone(isTooLate ? "bad" : "");
    doneBy = LocalizedShortDate(done);

    const Refusal refusal = AskResearch(nation, *unit);
    obstacle.SetVisible(refusal.isGiven() && !isUnderWay);
    obstacle = refusal.text();
    if (slot.state == ResearchUnitSlot::Locked) {
        // For a locked unit the names of what has to come first replace the general refusal.
        obstacle = Translate("txt-research first") + '\n' + ListOf(FindMissingPrerequisites(nation, *unit));
    }
    // Decide and cancel are never visible together: open and locked units have decide, those under
    // way have cancel, known ones neither.
    decide.SetVisible(slot.state != ResearchUnitSlot::Known && !isUnderWay);
    decide.Refuse(refusal.text());
    cancel.SetVisible(isUnderWay);
    Q_EMIT refreshed();
}

void ResearchMenu::SelectResearch(const std::shared_ptr<Unit>& unit) {
    Sounds::PlayUISound("Click");
    Player& nation = Panels::TurnOwner();
    // A press on a unit that is under way becomes a request to cancel.
    if (nation.IsResearching(unit->Name)) return Cancel(unit);
    if (StartResearch(nation, *unit)) {
        // Cancel measures from here whether a press is the second half of a double click.
        sinceStart_.Restart();
        Sounds::PlayUISound("Start research");
        RefreshAllSlots();
    } else if (!HasResearched(nation, unit->Name) && nation.NumberOfAvailableResearchPoints > 0) {
        // Without a point, or for a known unit, the press ends without a message.
        Dialogs::ShowMessage(AskResearch(nation, *unit).text(), 2);
    }
}

void ResearchMenu::Cancel(const std::shared_ptr<Unit>& unit) {
    // The second half of a double click doesn't take back what the first has begun.
    if (sinceStart_.isRunning() && sinceStart_.ElapsedMilliseconds() < kDoubleClick) return;
    // Runs when the player confirms, perhaps much later. It holds the unit itself rather than the
    // slot, whose row may be gone, and does nothing if the panel has closed or another nation has
    // the turn.
    const auto cancel = [this, unit, asked = Panels::TurnOwner().Name] {
        if (!shown() || Panels::TurnOwner().Name != asked) return;
        CancelResearch(Panels::TurnOwner(), *unit);
        RefreshAllSlots();
    };
    // Reads the list without a null check, so Cancel may only be called for a unit under way. The
    // question differs when no progress would be lost.
    const bool hasProgress = Panels::TurnOwner().CurrentUnitsResearch->value(unit->Name) > 0;
    Dialogs::ShowConfirmationWindow(
        Translate(hasProgress ? "confirmation.cancelResearch" : "confirmation.cancelNewResearch"), cancel);
}
