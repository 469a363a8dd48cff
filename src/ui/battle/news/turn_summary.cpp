/*
 * Shows what the nations destroyed, lost, built, spent and earned since their last turn, as a
 * strip for the nation in play or as a table of all. Both read their figures through kColumns. The
 * summary fills itself on its first frame, later through ShowPreviousTurnSummary, and hides when
 * the player picks a unit, clicks on the map or opens another panel. Filling needs a current
 * player, which IsAnythingToTell makes sure of.
 */
#include "ui/battle/news/turn_summary.h"

#include "battle/selection.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/world/map.h"
#include "host/input.h"
#include "host/pointer.h"
#include "host/scenes.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ports/peers.h"
#include "ports/shell.h"
#include "ports/sounds.h"
#include "ui/battle/panel_bar.h"
#include "ui/panel_button.h"
#include "ui/with_click.h"

// The summary is shown when the battle opens: so its place is above the minimap and below the briefing.
static const InScene<TurnSummary> kTurnSummaryInScene({Scene::Game}, {.creation = Creation::Summary});

namespace {

// Adds the saved counter to the running one, as double so that two large numbers can't overflow.
// Zero or less is idle; callers for whom a negative sum has a meaning set their own tone. The
// empty text lets Fill write the number itself.
NationFigure SinceLastTurn(int32_t before, int32_t now, const char* tone) {
    const double sum = double(before) + now;
    return {sum, sum > 0 ? tone : "idle", {}};
}

// A negative sum means that more came back than went out: -300 before and 100 now make -200, shown
// as +200 in a good tone, while the value stays -200.
NationFigure MoneySpent(const Player& player) {
    NationFigure spent = SinceLastTurn(player.TurnMoneySpentBackup, player.TurnMoneySpent, "bad");
    if (spent.value < 0) {
        spent.tone = "good";
        spent.text = '+' + QString::number(qint64(-spent.value));
    }
    return spent;
}

// The nation whose turn it is has just been paid for this turn, which doesn't count yet.
NationFigure MoneyEarned(const Player& player) {
    // With 40 saved and 60 running, the nation in play shows 40, another one 100.
    const bool isPlaying = &player == Turn::now().currPlayer;
    NationFigure earned =
        SinceLastTurn(player.TurnMoneyEarnedBackup, isPlaying ? 0 : player.TurnMoneyEarned, "good");
    if (earned.value < 0) earned.tone = "bad";
    return earned;
}

const std::vector<NationColumn> kColumns = {
    {"Country name", "txt-summary country"},
    {"Units destroyed", "txt-summary kills",
     [](const Player& player) {
         return SinceLastTurn(player.TurnUnitsDestroyedBackup, player.TurnUnitsDestroyed, "good");
     }},
    {"Units lost", "txt-summary losses",
     [](const Player& player) {
         return SinceLastTurn(player.TurnUnitsLostBackup, player.TurnUnitsLost, "bad");
     }},
    {"Units built", "txt-summary units built",
     [](const Player& player) {
         return SinceLastTurn(player.TurnUnitsBoughtBackup, player.TurnUnitsBought, "fresh");
     }},
    {"Money spent", "txt-summary money spent", MoneySpent},
    {"Money earned", "txt-summary money earned", MoneyEarned},
};

// In turn 1 the one who plays first has nothing to read yet, the others do. True also means that
// there is a current player, so callers may then use the pointer untested.
bool IsAnythingToTell() {
    const Player* player = Turn::now().currPlayer;
    return player && !(GameData::Instance().map->turnCount == 1 && player->IsPlayingFirst);
}

QString WhyNothing() {
    return IsAnythingToTell() ? QString() : Translate("refusal.first turn");
}

const PanelButton kSummaryButton({.place = 90,
                                  .icon = "hourglass",
                                  .tooltip = "txt-summary title",
                                  .panel = [] { return TurnSummary::instance; },
                                  .press = [] { TurnSummary::instance->ShowPreviousTurnSummary(true); },
                                  .needsTurn = true,
                                  .refusal = WhyNothing,
                                  .closesOthers = true});

}  // namespace

void TurnSummary::OnCreate() {
    instance = this;
    Install(Shell::ShowPreviousTurnSummary, [this] { ShowPreviousTurnSummary(false); });
    table.SetColumns(kColumns);
    table.onHeading = [this](const QString& column) { SortEndTurnSummary(column); };
    LocalizeTooltip(unfold, "btn-restore");
    unfold.onClick = WithClick([this] { Unfold(true); });
    close.onClick = WithClick([this] { Hide(); });
}

void TurnSummary::OnFirstFrame() {
    // The summary closes when the player opens another panel.
    for (const PanelButton::Form& form : PanelButton::all()) {
        const Component* const panel = form.needsTurn ? form.panel() : nullptr;
        if (!panel || panel == this) continue;
        connect(panel, &Component::shownChanged, this, [this, panel] {
            if (panel->shown()) Hide();
        });
    }
    const Player* player = Turn::now().currPlayer;
    const bool isPeers = Peers::IsRealtimeMultiplayer() && player && !player->IsLocalClientPlayer();
    if (IsAnythingToTell() && !player->IsComputer && !isPeers) {
        Fill();
    } else {
        Hide();
    }
}

// Remembers the unit that is already under command, or OnFrame could take it for a new choice and
// close the summary at once.
void TurnSummary::OnShow() {
    commanded_ = FindUnitToCommand();
}

void TurnSummary::OnFrame() {
    // Letting go of a unit leaves the summary open; only a unit other than that of the last frame
    // closes it.
    const UnitGO* const before = std::exchange(commanded_, FindUnitToCommand());
    const bool isOnMap = Input::WasPressed(KeyCode::Mouse0) && !Pointer::IsOverInterface();
    if (isOnMap || (commanded_ && commanded_ != before)) Hide();
}

// By hand, a closed summary opens as the whole table, the strip unfolds, and the whole table
// closes. The call installed in OnCreate passes false: it opens the strip or closes what is open,
// and opens nothing in a room while another person plays.
void TurnSummary::ShowPreviousTurnSummary(bool byHand) {
    if (!IsAnythingToTell()) return;
    if (byHand) Sounds::PlayUISound("Click");
    // Must come before the table is cleared, since unfolding shows the rows that are already
    // there.
    if (byHand && shown() && !isWhole_) return Unfold(true);
    table.Clear();
    if (shown()) return Hide();
    const Player& player = *Turn::now().currPlayer;
    const bool isPeers = Peers::IsRealtimeMultiplayer() && !player.IsLocalClientPlayer();
    if (player.IsComputer || (isPeers && !byHand)) return;
    if (byHand) PanelBar::instance->CloseAll();  // the summary is read without other panels
    Fill();
    Unfold(byHand);
    Show();
}

void TurnSummary::Unfold(bool isWhole) {
    if (std::exchange(isWhole_, isWhole) != isWhole) Q_EMIT unfolded();
}

void TurnSummary::Fill() {
    table.Fill([](const Player& player) { return LocalizedCountry(player.FamiliarName()).remove('.'); });
    QStringList figures, nothing;
    for (const NationColumn& column : kColumns) {
        if (!column.read) continue;
        const NationFigure figure = column.read(*Turn::now().currPlayer);
        // Any figure but zero goes to the strip, a negative one too. Blanks inside it become
        // no-break ones, so that a line can break only between figures.
        const QString value = figure.text.isEmpty() ? QString::number(qint64(figure.value)) : figure.text;
        (figure.value == 0 ? nothing : figures)
            << Captioned(Translate(column.caption), "<b>" + value + "</b>").replace(' ', QChar::Nbsp);
    }
    if (figures.isEmpty()) figures = nothing.mid(0, 2);  // after a quiet turn the first two zeros are told
    own = figures.join(QString(3, ' '));
}

void TurnSummary::SortEndTurnSummary(const QString& column) {
    Sounds::PlayUISound("Click");
    table.SortNext(column);
}
