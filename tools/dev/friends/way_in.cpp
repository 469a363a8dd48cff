/*
 * Leads a simulated player from the menus into a battle. GoOn does one small step for the sheet
 * that is open now, so it has to be called again and again, and what must last between calls is
 * kept in members. Outside a lobby it presses on with the chosen way, whose method answers Done,
 * GoesOn or InVain; a way in vain, or one that takes too long, makes Begin throw the dice for
 * another. In a lobby SitInLobby takes over, up to the start of the battle.
 */
#include "way_in.h"

#include "companion.h"
#include "host/clock.h"
#include "host/input.h"
#include "i18n/translate.h"
#include "realtime/room_client.h"
#include "seat.h"

#include <ranges>

namespace {

constexpr char kPassword[] = "sisu";  // on which the friends have agreed

constexpr float kTriesAnother = 60;  // seconds, until the player tries another way
constexpr float kIsLetIn = 10;
constexpr float kReadsLobby = 4;
constexpr float kLooksAtNations = 30;  // before the player takes one

void Say(const QString& deed) {
    TellTable(kDoes, deed);
}

// How lists name a save of the scenario, up to the number of the turn
QString TurnOf(const QString& scenario) {
    // If the text were "{0}, turn {1}", this would give the scenario's name and ", turn ": a
    // beginning that fits a save of any turn. HostScenario uses it the other way round, to pass
    // over saves.
    return Translate("txt-battle and turn").section("{1}", 0, 0).replace("{0}", scenario);
}

// Whether that player sits in this row. One who is still awaited is named, too, but has no profile to press.
bool IsIn(const Sheet& row, const QString& name) {
    const auto* const user = row.Find("username_text");
    return user && user->CanBeUsed() && row.Read("username_text").contains(name);
}

}  // namespace

std::span<const WayIn::Way> WayIn::All() {
    // The chances add up to 100, and Begin relies on that. A throw of 55 leaves 15, then 3, then
    // -13, which hosts the latest save. With chance 0 the last way is never thrown, only chosen by
    // name. Begin, ComeBack and SitInLobby look ways up by these names.
    static constexpr Way kWays[] = {{"presses Continue", 40, &WayIn::Continue},
                                    {"loads a save", 12, &WayIn::LoadSave},
                                    {"hosts the latest save", 16, &WayIn::HostLatest},
                                    {"hosts an older save", 8, &WayIn::HostOlder},
                                    {"looks at the list of rooms", 24, &WayIn::LookAtList},
                                    {"hosts a scenario", 0, &WayIn::HostScenario}};
    return kWays;
}

WayIn::WayIn(const EveningPlan& plan, Boxes& boxes)
    : plan_(plan), boxes_(boxes), dice_(unsigned(plan.dice)), scenario_(plan.scenario), usual_(plan.usual) {
    // The result is used unchecked, so plan.way must be one of the names in All.
    Choose(*FindNamed(All(), plan.way));
}

void WayIn::Begin() {
    const Way& continues = *FindNamed(All(), "presses Continue");
    // The two take turns: after Continue comes the list, after anything else Continue.
    if (scenario_.isEmpty())  // only these two ways need no scenario
        return Choose(way_ == &continues ? *FindNamed(All(), "looks at the list of rooms") : continues);
    int left = dice_.Below(100);
    for (const Way& way : All()) {
        if ((left -= way.chance) < 0) return Choose(way);
    }
}

void WayIn::ComeBack() {
    // Begin may throw Continue as well, so with a scenario it comes to about 82 in 100: 70, and 40
    // in 100 of the other 30.
    dice_.Percent(70) ? Choose(*FindNamed(All(), "presses Continue")) : Begin();
}

void WayIn::Choose(const Way& way) {
    way_ = &way;
    isPressing_ = true;
    hasChosen_ = isSwapping_ = false;
    begun_ = Clock::RealTime();
    Say(way.name);
}

void WayIn::Join(QString host) {
    host_ = std::move(host);
    Say("hears on the phone that " + host_ + " hosts");
}

void WayIn::GoOn() {
    if (const Sheet login = Sheet::With("login_button")) return LogIn(login);
    if (const Sheet door = Sheet::With("verify_button")) return TypePassword(door);
    const Sheet lobby = Sheet::With("header_players");
    if (!lobby) satDown_ = 0;
    // While the host swaps scenarios the lobby is still open, but he must get past it to the ways
    // below. Otherwise a lobby ends the pressing.
    if (lobby && !isSwapping_) {
        isPressing_ = false;
        return SitInLobby(lobby);
    }
    if (Clock::RealTime() < enters_) return;
    if (!host_.isEmpty()) {
        // This path returns before the time limit below, so he keeps looking for that host until
        // he is in his room or another call names a new one.
        if (LookAtList() == Done) EnterRoomOf({host_});
        return;
    }
    const double passed = Clock::RealTime() - begun_;
    if (passed > kTriesAnother) return Begin();
    if (isPressing_) {
        const Progress progress = (this->*way_->press)();
        isPressing_ = progress != Done;
        if (progress == Done) isSwapping_ = false;
        if (progress == InVain) Begin();
    } else if (passed > kTriesAnother / 5) {
        EnterRoomOf(plan_.friends);
    }
}

// --- Ways

WayIn::Progress WayIn::Continue() {
    return PressEntry("btn-continue");
}

WayIn::Progress WayIn::LoadSave() {
    const Sheet saves = Sheet::With("loadButton");
    // Done would only mean that the menu entry was pressed. The save is still to be chosen and
    // loaded, so it becomes GoesOn.
    if (!saves) return PressEntry("btn-load save") == InVain ? InVain : GoesOn;
    if (hasChosen_) {
        boxes_.ExpectToBeAsked();
        return saves.Press("loadButton") ? Done : GoesOn;
    }
    for (const Sheet& save : saves.Rows("saves")) {
        if (save.Read("battle").startsWith(TurnOf(scenario_)) && (hasChosen_ = save.Press("button"))) break;
    }
    return hasChosen_ ? GoesOn : InVain;
}

WayIn::Progress WayIn::HostLatest() {
    return Host([this](const Sheet& row) { return row.Read("extent").startsWith(TurnOf(scenario_)); });
}

WayIn::Progress WayIn::HostOlder() {
    // The count starts anew with each call and falls only at saves of this scenario. With newer at
    // 2, the first two are passed over and the third is taken; if there are fewer, the way is in
    // vain.
    return Host([this, newer = 1 + dice_.Below(3)](const Sheet& row) mutable {
        return row.Read("extent").startsWith(TurnOf(scenario_)) && newer-- <= 0;
    });
}

WayIn::Progress WayIn::HostScenario() {
    const auto isMeant = [this](const Sheet& row) {
        return row.Read("choose").startsWith(scenario_) && !row.Read("extent").startsWith(TurnOf(scenario_));
    };
    return Host(isMeant, plan_.locks);
}

WayIn::Progress WayIn::LookAtList() {
    return Sheet::With("header_rooms") ? Done : OpenTab("realtimeMultiplayerTab_toggle");
}

// Takes several calls: one opens the tab, the next chooses a row, a later one presses the button.
// hasChosen_ tells the last two apart, and if the row can't be pressed it stays false and the
// choice is made again.
WayIn::Progress WayIn::Host(const std::function<bool(const Sheet& row)>& isMeant, bool locks) {
    const Sheet games = Sheet::With("hostRealtimeGame_button");
    if (!games) return OpenTab("hostGameTab_toggle");
    if (hasChosen_) {
        if (locks && games.Write("password_inputfield", kPassword)) Say("sets a password");
        return games.Press("hostRealtimeGame_button") ? Done : GoesOn;
    }
    for (const Sheet& row : games.Rows("scenarios")) {
        if (!isMeant(row)) continue;
        Say("chooses " + row.Read("choose") + ", " + row.Read("extent"));
        hasChosen_ = row.Press("choose");
        return GoesOn;
    }
    return InVain;
}

// --- Menus

void WayIn::LogIn(const Sheet& login) {
    if (login.Find("loadingIndicator")) return;
    login.Write("username_inputfield", plan_.name);
    login.Write("password_inputfield", "secret-12");
    login.Press("login_button");
}

// Types the password only once: a player who isn't let in then does something else.
void WayIn::TypePassword(const Sheet& door) {
    const auto* const field = door.Find<TextField>("password_inputfield");
    if (!field || Clock::RealTime() < typed_) return;
    // When the 10 seconds are over and the door still shows the password typed before, he wasn't
    // let in and closes it.
    if (field->value() == kPassword) return void(door.Press("close_button"));
    typed_ = Clock::RealTimeIn(kIsLetIn);
    door.Write("password_inputfield", kPassword);
    door.Press("verify_button");
    Say("types the password");
}

// Never answers Done or InVain, so a way that is stuck here ends only by the time limit in GoOn.
WayIn::Progress WayIn::OpenTab(const char* tab) {
    if (const Sheet tabs = Sheet::With(tab)) {
        tabs.Press(tab);
    } else if (PressEntry("btn-multiplayer") == InVain) {
        PressEntry("btn-play");
    }
    return GoesOn;
}

// Presses an entry of the main menu; first Escape, while something covers the menu.
WayIn::Progress WayIn::PressEntry(const char* caption) {
    const Sheet menu = Sheet::With("gameVersion_text");
    if (menu.Is("isCovered")) {
        boxes_.ExpectToBeAsked();
        Input::Press(KeyCode::Escape);
        Input::Release(KeyCode::Escape);
        return GoesOn;
    }
    for (const Sheet& row : menu.Rows("entries")) {
        if (row.Read("entry") == Translate(caption)) return row.Press("entry") ? Done : InVain;
    }
    // The entry isn't on this page of the menu, so he goes back one and looks again at the next
    // call. Without a way back it is in vain.
    return menu.Press("back") ? GoesOn : InVain;
}

bool WayIn::EnterRoomOf(const std::vector<QString>& hosts) {
    for (const Sheet& room : Sheet::With("header_rooms").Rows("rooms")) {
        const QString host = room.Read("hostUsername_text");
        const bool isMeant = hosts.empty() || std::ranges::find(hosts, host) != hosts.end();
        if (!isMeant || !room.Press("slotButton")) continue;
        Say("enters the room of " + host);
        // GoOn holds still for this time, so that he doesn't press other things while the lobby is
        // on its way.
        enters_ = Clock::RealTimeIn(kIsLetIn);
        return true;
    }
    return false;
}

// --- The lobby

void WayIn::SitInLobby(const Sheet& lobby) {
    const double now = Clock::RealTime();
    if (satDown_ == 0) satDown_ = now;
    const std::vector<Sheet> rows = lobby.Rows("players");
    const auto isHere = [&](const QString& name) {
        return std::ranges::any_of(rows, [&](const Sheet& row) { return IsIn(row, name); });
    };
    // He was called to a certain host but sits with others, so he leaves. host_ is kept, and GoOn
    // then looks for the right room.
    if (!host_.isEmpty() && !isHere(host_)) return void(lobby.Press("leaveRoom_button"));
    host_.clear();
    const bool hasCompany = std::ranges::any_of(plan_.friends, isHere);
    if (!hasCompany && lobby.Press("joinFriend_button")) return Say("goes to a friend in another war");
    const auto own =
        std::ranges::find_if(rows, [](const Sheet& row) { return row.Find("stopPlayingAs_button"); });
    const bool hosts = std::ranges::any_of(
        rows, [&](const Sheet& row) { return IsIn(row, plan_.name) && row.Find("host_icon"); });
    // The exchange comes last, so hasSwapped_ is set only when all else holds, and the swap
    // happens once.
    if (hosts && hasCompany && !plan_.instead.isEmpty() && !std::exchange(hasSwapped_, true)) {
        scenario_ = plan_.instead;
        Choose(*FindNamed(All(), "hosts a scenario"));
        // Must follow Choose, which clears it. It lets GoOn work on the new scenario although this
        // lobby is open.
        isSwapping_ = true;
        return;
    }
    if (RoomClient::Instance->room()->isRunning) return;  // the room sends the game
    if (plan_.nation == EveningPlan::None) return void(lobby.Press("leaveRoom_button"));
    if (own == rows.end() || (plan_.nation == EveningPlan::Anothers && !hasChanged_)) {
        if (TakeNation(rows)) return;
    }
    if (own == rows.end()) return;
    const Toggle* const ready = own->Find<Toggle>("ready_toggle");
    if (ready && !ready->value()) return void(own->Press("ready_toggle"));
    // all_of is true for an empty list, so without the first test a player with no friends would
    // start at once instead of waiting out his patience.
    const bool areAllHere = !plan_.friends.empty() && std::ranges::all_of(plan_.friends, isHere);
    if (!areAllHere && now < satDown_ + plan_.patience) return;
    if (lobby.Press("start_button")) Say("starts the battle");
}

// Whether the player has just taken a nation, or still looks at the list before he takes one.
bool WayIn::TakeNation(const std::vector<Sheet>& nations) {
    const float looks = plan_.nation == EveningPlan::NoneYet ? kLooksAtNations : kReadsLobby;
    if (Clock::RealTime() < satDown_ + looks) return true;
    hasChanged_ = true;
    std::vector<const Sheet*> free;
    for (const Sheet& nation : nations) {
        if (nation.Find("playAs_button")) free.push_back(&nation);
    }
    if (free.empty()) return false;
    // The player's own nation, else one that is nobody's. A stand-in takes that of a friend who is late.
    const bool standsIn = plan_.nation == EveningPlan::Anothers;
    const auto worth = [&](const Sheet* nation) {
        const bool isOwn = nation->Read("nation_text") == usual_;
        const bool isNobodys = nation->Read("username_text").isEmpty();
        return standsIn ? !isOwn && !isNobodys : isOwn ? 2 : int(isNobodys);
    };
    // Needs a list that isn't empty, hence the return above. If his own isn't free and two are
    // nobody's, both stay with 1 and the dice decide; if all are worth 0, all stay.
    const int most = std::ranges::max(free | std::views::transform(worth));
    std::erase_if(free, [&](const Sheet* nation) { return worth(nation) < most; });
    const Sheet& taken = *dice_.OneOf(free);
    if (usual_.isEmpty()) usual_ = taken.Read("nation_text");  // to take it again after a break
    Say("takes " + taken.Read("nation_text"));
    return taken.Press("playAs_button");
}
