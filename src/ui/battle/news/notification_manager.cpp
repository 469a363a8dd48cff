/*
 * Lists the current player's news as buttons and carries out what a click on them asks for. On
 * each frame OnFrame gathers the news that concern the reader and condenses them into one hash;
 * the buttons are rebuilt only when that hash changes, with the most urgent first. A click leads
 * the camera to the next place concerned and, for an invitation, asks for an answer. Dismissed
 * news stay in the map's list, so putAway_ remembers their hashes to keep them from coming back
 * with the next rebuild.
 */
#include "ui/battle/news/notification_manager.h"

#include "battle/diplomacy/diplomacy.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/absent_friend.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/units/kept_words.h"
#include "core/units/unit.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/notification.h"
#include "core/world/tile.h"
#include "host/scenes.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/peers.h"
#include "ports/sounds.h"
#include "ui/battle/nations/research_menu.h"
#include "ui/battle/news/notification_texts.h"
#include "view/camera_go.h"

static const InScene<NotificationManager> kNotificationManagerInScene({Scene::Game},
                                                                      {.creation = Creation::Overlays});

namespace {

bool IsInvitation(const Notification& notification) {
    return notification.Type == NotificationTypes::ALLIANCE_INVITATION;
}

// Units that were sent to the reserve take none, and those who leave a full port go on by themselves.
bool WaitForOrders(const Notification& halt) {
    return !halt.Reason.contains("btn-to reserve") && !halt.Reason.contains("halt.other port");
}

// The more urgent news lie higher: below a dozen towns that have changed hands there may be no room.
int UrgencyOf(const Notification& notification) {
    switch (notification.Type) {
        case NotificationTypes::ALLIANCE_INVITATION:
            return 3;
        case NotificationTypes::UNIT_CANNOT_FIND_PATH:
            return WaitForOrders(notification) ? 2 : 1;
        case NotificationTypes::UNIT_NO_SUPPLIES:
            return 2;
        default:
            // The bool counts as 1 for a lost unit and 0 for all other news.
            return notification.IsUnitDeathNotification();
    }
}

bool NeedsAction(const Notification& notification) {
    // Covers invitations, missing supplies and units that wait for orders. Losses, at 1, only rank
    // higher in the list.
    return UrgencyOf(notification) > 1;
}

std::vector<std::shared_ptr<Unit>> FindHalted(const Notification& notification) {
    std::vector<std::shared_ptr<Unit>> halted;
    if (notification.Type != NotificationTypes::UNIT_CANNOT_FIND_PATH) return halted;
    // The news name units only in their text, so they are found by comparing written names; units
    // of the same name all match.
    const QStringList names = ReadEachWord(notification.Description);
    for (const auto& unit : Turn::now().currPlayer->ListOfUnits) {
        // FindPlaces follows unitGO and tileGO without checking them, so units that aren't on the
        // map must be left out here.
        const bool isOnMap = unit->unitGO && unit->unitGO->tileGO;
        if (isOnMap && names.contains(ReadWords(unit->WriteName()))) halted.push_back(unit);
    }
    return halted;
}

// Where the units are that wait for orders, or the towns that changed hands; else where it happened
std::vector<QPointF> FindPlaces(const Notification& notification) {
    std::vector<QPointF> places;
    for (const auto& unit : FindHalted(notification)) places.push_back(unit->unitGO->tileGO->position());
    for (const Tile* town : FindTowns(notification)) places.push_back(town->tileGO->position());
    // The position 0, 0 stands for no place at all.
    const bool isSomewhere = notification.PosX != 0 || notification.PosY != 0;
    if (places.empty() && isSomewhere) places.emplace_back(notification.PosX, notification.PosY);
    return places;
}

void ShowPlace(QPointF place) {
    CameraGO::instance->MoveCameraToPosition(place);
    const QPoint hex = HexLayout::HexAt(place);
    // The camera moves even if there is no tile at that point; only the highlight is left out.
    if (Tile* tile = GameData::Instance().map->FindTile(hex.x(), hex.y())) tile->tileGO->HighlightTile();
}

// By its content: peers send the same news again.
size_t PrintOf(const Notification& one) {
    return qHashMulti(0, one.OwnerName, one.TurnCreated, int(one.Type), one.SenderName, one.Description,
                      one.PosX, one.PosY);
}

// Tells the player which nations are his friends and enemies if he joins the faction.
QString DescribeAlignment(const Player& player, Symbol faction) {
    QStringList enemies;
    for (const Player* enemy : ForecastFaction(player, faction).enemies) {
        enemies << LocalizedCountry(enemy->FamiliarName());
    }
    if (enemies.isEmpty()) return Translate("txt-faction at peace");
    return Translate("txt-faction wars") + WordGap() + JoinNames(enemies) + FullStop();
}

}  // namespace

void NotificationButtonGO::Setup(const std::shared_ptr<Notification>& notification) {
    notification_ = notification;
    description_text.SetText(Markup::Escape(DescribeNotification(*notification)));
    const auto halted = FindHalted(*notification);
    // The list is fixed here and LookAgain only checks its members. The pointers are weak, so the
    // button doesn't keep a destroyed unit alive.
    halted_.assign(halted.begin(), halted.end());
    LookAgain();
}

void NotificationButtonGO::LookAgain() {
    const bool needsShip = notification_->Reason.contains("tutorial.task.loadShip");
    const auto waits = [needsShip](const std::weak_ptr<Unit>& one) {
        // A unit that no longer exists waits for nothing, nor does one that can't move. If the
        // news ask for a ship, being aboard settles it too.
        const auto unit = one.lock();
        return unit && unit->CanMove() && !(needsShip && unit->IsOnBoat);
    };
    // With three halted units the button stays marked until the last of them has stopped waiting.
    // News without such units, like an invitation, stay marked as long as they are listed.
    description_text.SetWanted(NeedsAction(*notification_) &&
                               (halted_.empty() || std::ranges::any_of(halted_, waits)));
}

void NotificationButtonGO::ShowNextPlace() {
    const std::vector<QPointF> places = FindPlaces(*notification_);
    // Successive clicks go round: with three places they show 0, 1, 2 and 0 again. The places are
    // looked up anew on each click, as units may have moved, and the check for none also prevents
    // a division by zero.
    if (!places.empty()) ShowPlace(places[placesShown_++ % places.size()]);
}

bool NotificationButtonGO::isImportant() const {
    return notification_->IsImportant;
}

bool NotificationButtonGO::isLoss() const {
    return notification_->IsUnitDeathNotification() || notification_->Type == NotificationTypes::VP_LOST;
}

// Shows the news with which the turn began. A player who comes back in somebody else's turn already reads who
// has played for him.
void NotificationManager::OnFrame() {
    const Player* player = Turn::now().currPlayer;
    const bool isAtScreen =
        player && !player->IsComputer && (!Peers::IsRealtimeMultiplayer() || player->IsLocalClientPlayer());
    // When it isn't his turn at this screen, the local player is the reader and sees only news
    // that the computer has played for him.
    const Player* const reader = isAtScreen ? player : GameData::Instance().TryFindLocalPlayer();
    std::vector<std::shared_ptr<Notification>> news;
    size_t print = 0;
    for (const auto& one : GameData::Instance().map->Notifications) {
        if (!reader || one->OwnerName != reader->Name) continue;
        const bool tellsOfAbsence =
            one->Type == NotificationTypes::PLAYED_BY_COMPUTER && !IsLedForFriend(*reader);
        if (isAtScreen ? !one->HasBeenShown : !tellsOfAbsence) continue;
        news.push_back(one);
        // Each hash is folded into the last one, so news that are added, removed or reordered
        // change the result.
        print = qHashMulti(print, PrintOf(*one));
    }
    // Done before the early return, because units move during the turn without any change to the
    // news.
    for (NotificationButtonGO& button : notifications) button.LookAgain();
    if (!strip_.IsNew(print)) return;
    // Setting up the existing buttons again renews their texts and keeps their order and the place
    // that each has reached.
    if (std::exchange(news_, print) == print) {  // the news are the same, in another language
        for (NotificationButtonGO& button : notifications) button.Setup(button.notification());
        return;
    }
    notifications.Clear();
    // The sort is stable, so news of equal urgency keep the order that they have in the map's
    // list.
    std::ranges::stable_sort(news, std::greater(), [](const auto& one) { return UrgencyOf(*one); });
    for (const auto& one : news) {
        const bool isAnswered = IsInvitation(*one) && NeedsNoAnswer(*one);
        // A hash identifies news by content, so a copy that a peer sends again stays dismissed as
        // well.
        if (!isAnswered && !putAway_.contains(PrintOf(*one))) CreateNewUInotification(one);
    }
}

void NotificationManager::CreateNewUInotification(const std::shared_ptr<Notification>& notification) {
    notifications.Add([&](NotificationButtonGO& button) {
        button.Setup(notification);
        // The handlers refer to the button itself, so they are valid only until it is removed.
        button.description_text.onClick = [this, &button] { Open(button); };
        button.dismiss.onClick = [this, &button] { DestroyNotification(button); };
    });
}

void NotificationManager::Open(NotificationButtonGO& button) {
    const Notification& notification = *button.notification();
    Sounds::PlayUISound("Click");
    button.ShowNextPlace();
    if (IsInvitation(notification)) AskToJoinFaction(notification);
    if (notification.Type == NotificationTypes::RESEARCH_COMPLETE) {
        ResearchMenu::instance->ManageTechTreePanel();
        ResearchMenu::instance->SelectFilter(notification.UnitResearchedFilterType);
    }
}

void NotificationManager::AskToJoinFaction(const Notification& notification) {
    // Copied for the dialog's callback, which may run after the button and its news are gone.
    const Symbol name = notification.SenderName;
    const Player* sender = GameData::Instance().TryFindPlayerByName(name);
    if (!sender) return;
    const QString faction = Translate(sender->Faction);
    const QString meaning = DescribeAlignment(*Turn::now().currPlayer, sender->Faction);
    Dialogs::ShowConfirmationWindow(
        Translate("info-confirmation join alliance") + Markup::Escape(faction + "\n\n" + meaning),
        [this, name, owner = notification.OwnerName] {
            // The turn may have passed on meanwhile.
            if (Turn::now().currPlayer->Name == owner) ConfirmJoinFaction(name);
        });
}

void NotificationManager::ConfirmJoinFaction(Symbol senderName) {
    // Looked up again instead of being carried over from the question, since the dialog may have
    // stood open for some time.
    const Player* sender = GameData::Instance().TryFindPlayerByName(senderName);
    Player* player = Turn::now().currPlayer;
    if (!sender || !player) return;
    // The button goes before the answer is known, even if joining is then refused. putAway_ isn't
    // touched, so NeedsNoAnswer decides whether the invitation appears at the next rebuild.
    RemoveInvitationOf(senderName);
    const Terms answer = AcceptInvitation(*player, *sender);
    if (answer.areRefused()) Dialogs::ShowMessage(answer.refusal, 2);
}

void NotificationManager::RemoveInvitationOf(Symbol senderName) {
    for (const NotificationButtonGO& button : notifications) {
        if (!IsInvitation(*button.notification()) || button.notification()->SenderName != senderName)
            continue;
        notifications.Remove(button);
        // Leaves at once, because the loop can't go on over rows from which one has just been
        // removed.
        return;
    }
}

void NotificationManager::DestroyNotification(const NotificationButtonGO& button) {
    Sounds::PlayUISound("Option select store");
    const Notification& notification = *button.notification();
    const Player* sender = GameData::Instance().TryFindPlayerByName(notification.SenderName);
    // Dismissing an invitation that is still open rejects it. If the sender isn't found or no
    // answer is needed, only the button goes.
    if (IsInvitation(notification) && sender && !NeedsNoAnswer(notification))
        RejectInvitation(*Turn::now().currPlayer, *sender);
    // The notification is reached through the button, so its hash must be taken before the button
    // is removed.
    putAway_.insert(PrintOf(notification));
    notifications.Remove(button);
}
