/*
 * Fills the row of one seat and decides which of its buttons are in sight. Setup may run again on
 * the same row for another seat or state, so it sets every control anew, including the click
 * handlers.
 */
#include "menus/online/sessions/seat_row.h"

#include "core/settings/player_settings.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"

void GameContentSlotUI::Setup(const ServerDTOs::GameSessionDetails& session,
                              const ServerDTOs::PlayerSlotItem& seat, Action join, Action leave,
                              Action kick) {
    // The check for a name keeps an unnamed seat from counting as the player's own while the
    // player's Username is empty too.
    const bool isOwn = !seat.username.isEmpty() && seat.username == PlayerSettings::Instance().Username;
    isPlaying = session.State == GameSessionStates::ONGOING && !seat.username.isEmpty() &&
                seat.username == session.ActivePlayerUsername;
    Q_EMIT isPlayingChanged();
    setObjectName(
        QString("Slot: %1 - Nation: %2 - Username: %3").arg(seat.index).arg(seat.nation, seat.username));
    nationFlag_image.SetPath("Flags/" + seat.nation);
    nationName_text = Markup::Escape(LocalizedCountry(seat.nation));
    username.SetUserName(seat.username);
    configuration_text = Translate(seat.isAIcontrolled ? "txt-ai" : "txt-human");

    Localize(join_button, "btn-join game");
    const auto offer = [&seat](Button& button, const char* tooltip, bool isOffered, const Action& action) {
        LocalizeTooltip(button, tooltip);
        // An empty action hides its button, since calling an empty std::function would throw.
        button.SetVisible(isOffered && action);
        // The handler outlives this call, so it keeps copies of both the action and the seat.
        button.onClick = WithClick([action, seat] { action(seat); });
    };
    offer(join_button, "tooltip-occupy slot", seat.isFree(), join);
    offer(leave_button, "tooltip-vacate slot", !seat.isAIcontrolled && isOwn, leave);
    // A host thus sees the leave button at the own seat, the kick button at those of other people,
    // and neither at AI seats.
    offer(kick_button, "tooltip-kick player",
          !seat.isAIcontrolled && !seat.username.isEmpty() && !isOwn && session.IsHost(), kick);
}
