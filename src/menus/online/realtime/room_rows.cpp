/*
 * Fills the rows of the lobby from the room's current state and wires their buttons anew each
 * time. Both Setup methods of a player's row first call Begin, which sets what depends on the
 * member alone: the host's icon and the kick button. One Setup then hides the controls for
 * playing, the other sets them for a nation. Presses change the properties of the room or of the
 * player's own member, and the rows follow at the next Setup.
 */
#include "menus/online/realtime/room_rows.h"

#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "menus/online/sessions/session_row.h"

void RealtimeRoomSlot::Setup(const RoomClient::ListedRoom& room) {
    const auto said = [&](const char* key) { return room.properties[key].toString(); };
    setObjectName(room.name);
    // A room that the player left and can come back to shows no lock, even if it has a password.
    lockIcon.SetVisible(room.isLocked && !room.waits);
    LocalizeTooltip(lockIcon, "txt-session password protected");
    // The host's text may contain line breaks; simplified() turns each run of white space into one
    // space, so that the row stays on one line.
    scenario_text = Markup::Escape(LocalizedScenario(said(RoomProperties::SCENARIO)).simplified());
    playerCount_text = QString("%1 / %2").arg(room.people).arg(room.most);
    hostUsername_text = NameOfUser(room.host);
    description_text = room.waits ? Translate("info-room waits")
                                  : Markup::Escape(said(RoomProperties::DESCRIPTION).simplified());
    // Stores the new value and compares the old one, so the signal goes out only on a real change.
    if (std::exchange(waits_, room.waits) != room.waits) Q_EMIT waitsChanged();
    const QString mods = said(RoomProperties::MODS);
    mods_text = mods.trimmed().isEmpty() ? "..." : Translate("txt-yes");
    mods_text.SetTooltip(Markup::Escape(mods));
    mods_text.forcesTooltip = true;
    slotButton.SetTooltip(HostedRoom::RulesOf(room.properties));
    slotButton.forcesTooltip = true;
}

// Each press tells the room one property; what the rows show is what the room answers. Nothing is hidden in
// between: a press would be lost whenever a friend presses something at the same moment.

void RealtimePlayerSlot::Begin(const RoomClient::Member* member) {
    RoomClient& rooms = *RoomClient::Instance;
    // Without a member the number is 0, which must not be taken for anybody: each use below checks
    // the member first.
    const int number = member ? member->number : 0;
    const bool isOwn = member && number == rooms.room()->me;
    host_icon.SetVisible(member && number == rooms.room()->master);
    LocalizeTooltip(host_icon, "txt-host player");
    LocalizeTooltip(kick_button, "tooltip-kick player");
    kick_button.SetVisible(member && rooms.isMaster() && !isOwn);
    // Number and name are copied, since the member may have left before the button is pressed or
    // the question answered.
    kick_button.onClick = WithClick([number, name = member ? member->name : QString()] {
        AskToKick(name, [number] { HostedRoom::Kick(number); });
    });
}

void RealtimePlayerSlot::Setup(const RoomClient::Member& idler) {
    Begin(&idler);
    // Rows may be filled again for somebody else, so whatever the other Setup may have shown is
    // hidden here.
    for (Control* one : std::initializer_list<Control*>{&ready_toggle, &playing_first_toggle, &playAs_button,
                                                        &stopPlayingAs_button}) {
        one->SetVisible(false);
    }
    setObjectName(idler.name);
    country_flag.SetPath("Flags/None");
    nation_text = Translate("txt-no nation yet");
    username_text.SetUserName(idler.name);
}

void RealtimePlayerSlot::Setup(const HostedRoom::Nation& nation) {
    // Null while nobody in the room plays this nation.
    const RoomClient::Member* member = nation.player;
    Begin(member);
    const bool isOwn = member && member->number == RoomClient::Instance->room()->me;
    const QString name = nation.name;
    setObjectName(name);
    country_flag.SetPath("Flags/" + nation.country);
    nation_text = Markup::Escape(LocalizedCountry(nation.country));
    const QString awaited = nation.absent.isEmpty()
                                ? Translate("txt-waiting for human player")
                                : Translate("txt-waiting for").replace("{0}", Markup::Escape(nation.absent));
    // A nation that was left counts as the computer's for the name and for being ready, yet
    // playAs_button below still offers it.
    const bool isComputers = nation.isComputer || nation.isLeft;
    username_text.SetUserName(member ? member->name : QString(), isComputers ? Translate("txt-ai") : awaited);

    playing_first_toggle.SetVisible(true);
    // Without notice, because a mere refresh would otherwise send the property to the room again.
    playing_first_toggle.SetValueWithoutNotify(nation.playsFirst);
    playing_first_toggle.SetInteractable(RoomClient::Instance->isMaster());
    LocalizeTooltip(playing_first_toggle, "txt-plays first");
    playing_first_toggle.onValueChanged = WithClick([name](bool) {
        // The toggle's new value is ignored: the property holds one nation's name, so choosing
        // this one replaces the one before.
        RoomClient::Instance->SetRoomProperties({{RoomProperties::FIRST, name}});
    });
    ready_toggle.SetVisible(true);
    ready_toggle.SetValueWithoutNotify(isComputers || (member && member->isReady));
    ready_toggle.SetInteractable(isOwn);
    ready_toggle.SetText(Translate("txt-ready"));
    ready_toggle.onValueChanged = WithClick([](bool isReady) {
        RoomClient::Instance->SetMyProperties({{RoomProperties::IS_READY, isReady}});
    });
    const auto offer = [](Button& button, bool isOffered, const QString& played) {
        button.SetVisible(isOffered);
        // The name is captured by value, as the button outlives this call.
        button.onClick = WithClick([played] {
            RoomClient::Instance->SetMyProperties({{RoomProperties::NAME, played}});
        });
    };
    Localize(playAs_button, "btn-play");
    LocalizeTooltip(playAs_button, "tooltip-occupy slot");
    LocalizeTooltip(stopPlayingAs_button, "tooltip-vacate slot");
    offer(playAs_button, !nation.isComputer && !member, name);
    offer(stopPlayingAs_button, isOwn, "");
}
