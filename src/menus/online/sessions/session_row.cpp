/*
 * Turns the record of one game into the texts of its row, and supplies the shown form of a
 * player's name and the question before a kick. Names and descriptions typed by people are
 * escaped, so that they appear as plain text and not as markup.
 */
#include "menus/online/sessions/session_row.h"

#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "menus/online/online_screen.h"
#include "ports/dialogs.h"

QString NameOfUser(const QString& userName) {
    // A name of spaces alone counts as unknown too; any other is escaped but not trimmed.
    return userName.trimmed().isEmpty() ? Translate("username.unknown") : Markup::Escape(userName);
}

void AskToKick(const QString& userName, std::function<void()> kick) {
    Dialogs::AskToDestroy(AsQuestion(Captioned(Translate("tooltip-kick player"), NameOfUser(userName))),
                          std::move(kick));
}

void GameSlotUI::Setup(const ServerDTOs::GameSessionDetails& shown) {
    session = shown;
    // An active player counts only while the game is ongoing; in any other state the row isn't
    // marked.
    isOwnTurn = session.State == GameSessionStates::ONGOING && session.IsActivePlayer();
    Q_EMIT isOwnTurnChanged();
    setObjectName(session.Id.toString(QUuid::WithoutBraces));
    lockIcon.SetVisible(session.IsPasswordProtected);
    LocalizeTooltip(lockIcon, "txt-session password protected");
    scenario_text = Markup::Escape(LocalizedScenario(session.Name).simplified());
    // Line breaks and runs of spaces become single spaces, which keeps the text to one line.
    description_text = Markup::Escape(session.Description.simplified());
    turn_text = QString::number(session.TurnNumber);
    activePlayerUsername_text = NameOfUser(session.ActivePlayerUsername);
    // With 2 of 4 slots taken this reads "2 / 4".
    playerCount_text = QString("%1 / %2").arg(session.TakenSlotsCount()).arg(session.TotalSlotsCount());
    hostUsername_text = NameOfUser(session.HostUsername);
    createdAt_text = LocalTime(session.CreatedAtUtc);
    updatedAt_text = LocalTime(session.UpdatedAtUtc);
    mods_text = session.Mods.empty() ? "..." : Translate("txt-yes");
    const QStringList names(session.Mods.begin(), session.Mods.end());
    mods_text.SetTooltip(Markup::Escape(names.join('\n')));
    mods_text.forcesTooltip = true;
}
