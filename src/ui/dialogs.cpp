#include "ui/dialogs.h"

#include "battle/events/unread_messages.h"
#include "battle/session.h"
#include "board/unit_go.h"
#include "core/display_utils.h"
#include "core/players/player.h"
#include "core/settings/player_settings.h"
#include "host/input.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "i18n/scene_translator.h"
#include "ports/dialogs.h"
#include "ports/peers.h"
#include "ports/sounds.h"
#include "ui/battle/briefing.h"
#include "ui/battle/hand_over.h"
#include "view/camera_go.h"

#include <QRegularExpression>

static const InScene<DialogDesk> kDialogDeskInScene({Scene::MainMenu, Scene::Game, Scene::MapEditor},
                                                    {.creation = Creation::Desk});

namespace {

constexpr float kFading = 0.4f;        // seconds: as long as a hand needs to stop
constexpr float kNewsForWatchers = 5;  // seconds: nobody presses them away while only computers play

// Addresses in a text can be pressed.
QString FormatLink(QString text) {
    static const QRegularExpression kAddress(R"((https?://[^\s<>]+))");
    return text.contains("<link=") ? text : text.replace(kAddress, R"(<link=\1><u><b>\1</b></u></link>)");
}

// A person waits until the computers have played.
bool IsWatchingComputers() {
    const Session& session = Session::now();
    const Player* const person = session.seats.here();
    return session.seats.isComputersTurn() && person && !person->IsComputer && !session.isOver &&
           !Peers::IsRealtimeMultiplayer();
}

// The next person at this device has yet to confirm, or computers play.
bool MustNewsWait() {
    const BriefingPanel* const briefing = BriefingPanel::instance;
    return HandOverPanel::IsCovering() || IsWatchingComputers() || (briefing && briefing->shown());
}

template <typename Box>
int CountOpen(const Component& desk) {
    return int(desk.findChildren<Box*>(Qt::FindDirectChildrenOnly).size());
}

void CloseWithClick(Component& box) {
    Sounds::PlayUISound("Click");
    box.Destroy();
}

// The selected unit and the hexes around it: mostly the question is about one of them.
QRectF PlaceOfSelected() {
    constexpr double kReach = 8;  // from the unit to the far edge of the next hex
    const UnitGO* const selected = Session::now().selectedUnitGO;
    if (!selected || !CameraGO::instance) return {};
    const QPointF place = selected->position.toPointF();
    const QPointF from = CameraGO::instance->WorldToViewportPoint(place + QPointF(-kReach, kReach));
    const QPointF to = CameraGO::instance->WorldToViewportPoint(place + QPointF(kReach, -kReach));
    return {from.x(), 1 - from.y(), to.x() - from.x(), from.y() - to.y()};
}

void ShowNation(const QString& country, Picture& flag, Label& name) {
    flag.SetVisible(!country.isEmpty());
    flag.SetPath("Flags/" + country);
    name = Markup::Escape(LocalizationManager::GetLocalizedCountry(country));
}

}  // namespace

void MessageBoxGO::OnCreate() {
    Localize(close_button, "btn-continue");
    hearsEscape_ = !Input::IsHeld(KeyCode::Escape);
    close_button.onClick = [this] { Destroy(); };
}

void MessageBoxGO::OnFrame() {
    const bool isHeld = Input::IsHeld(KeyCode::Escape);
    if (isHeld && hearsEscape_) return Destroy();
    if (!isHeld) hearsEscape_ = true;
}

void MessageBoxGO::CloseIn(float seconds) {
    StartRoutine([this, seconds]() -> Routine {
        co_await RealSeconds(seconds);
        // Nobody reads while only computers play: the pointer may rest there for hours.
        while (isPointedAt && !Session::now().seats.onlyComputersPlay()) co_await NextFrame();
        isFading = true;
        Q_EMIT fades();
        co_await RealSeconds(kFading);
        Destroy();
    });
}

void ConfirmationWindowGO::OnCreate() {
    Localize(yes_button, "btn-yes");
    Localize(no_button, "btn-no");
    no_button.onClick = [this] { Close(); };
    yes_button.onClick = [this] {
        // The action may open another question: this is the one that was answered.
        const Handle<ConfirmationWindowGO> answered = this;
        const auto action = std::exchange(onYes, {});
        struct CloseAfterwards {
            const Handle<ConfirmationWindowGO>& window;
            ~CloseAfterwards() {
                if (window) window->Close();
            }
        } const close{answered};
        if (action) action();
    };
}

void ConfirmationWindowGO::AnswerByKey() {
    if (wasSeen_) yes_button.Click();
}

void ConfirmationWindowGO::Close() {
    CloseWithClick(*this);
}

void AskToDestroy(const QString& text, std::function<void()> action) {
    Dialogs::ShowConfirmationWindow(text, std::move(action));
    if (ConfirmationWindowGO::active) ConfirmationWindowGO::active->yes_button.SetWanted(true);
}

void EventMessageWindow::OnCreate() {
    Localize(close_button, "btn-continue");
    close_button.onClick = [this] { CloseWithClick(*this); };
}

void RelationshipMessage::OnCreate() {
    Localize(close_button, "btn-continue");
    close_button.onClick = [this] { CloseWithClick(*this); };
    if (!Session::now().seats.onlyComputersPlay()) return;
    StartRoutine([this]() -> Routine {
        co_await RealSeconds(kNewsForWatchers);
        Destroy();
    });
}

void DialogDesk::OnCreate() {
    Install(Dialogs::ShowMessage, [this](const QString& text, float seconds) { ShowMessage(text, seconds); });
    Install(Dialogs::ShowConfirmationWindow, [this](const QString& text, std::function<void()> action) {
        if (ConfirmationWindowGO::active) ConfirmationWindowGO::active->Destroy();
        auto& window = AddHidden<ConfirmationWindowGO>();
        window.description_text = FormatLink(text);
        window.onYes = std::move(action);
        const bool isByKey = Input::WasPressed(PlayerSettings::Instance().EndTurn);
        if (!isByKey && !Utils::IsPointerOverUIObject()) window.about = PlaceOfSelected();
        window.Show();
        ConfirmationWindowGO::active = &window;
    });
    Install(Dialogs::AskToDestroy, AskToDestroy);
    Install(Dialogs::IsConfirmationWindowOpen, [] { return bool(ConfirmationWindowGO::active); });
    Install(Dialogs::ShowEventMessageWindow, [this](const QString& text) {
        if (text.isEmpty()) return;
        if (Session::now().seats.onlyComputersPlay())
            return ShowMessage(Markup::Escape(text), kNewsForWatchers);
        if (IsWatchingComputers() && KeepMessage(text, nullptr)) return;  // he may leave before his turn
        // It has been kept in a save, and the game goes on.
        if (dispatches_.contains(text) || (EventMessageWindow::active && text == reading_)) return;
        dispatches_.push_back(text);
        ShowNextDispatch();
    });
    Install(Dialogs::KeepUnread, [this] { KeepUnread(); });
    Install(Dialogs::ShowRelationshipChangeMessage,
            [this](const QString& country1, const QString& country2, const QString& text) {
                TellInTime([this, country1, country2, text] {
                    const int place = CountOpen<RelationshipMessage>(*this);
                    auto& box = AddHidden<RelationshipMessage>();
                    box.place = place;
                    box.text = Markup::Escape(text.trimmed());
                    ShowNation(country1, box.Player1, box.name1);
                    ShowNation(country2, box.Player2, box.name2);
                    box.Show();
                });
            });
}

void DialogDesk::ShowMessage(const QString& text, float seconds) {
    const int place = CountOpen<MessageBoxGO>(*this);
    auto& box = AddHidden<MessageBoxGO>();
    box.place = place;
    box.message_Text = FormatLink(text);
    box.Show();
    const bool closesItself = PlayerSettings::Instance().AutomaticallyHidePopups ||
                              Session::now().seats.onlyComputersPlay() || IsWatchingComputers();
    if (seconds <= 1 || (closesItself && seconds < Dialogs::kUntilRead)) box.CloseIn(seconds);
}

void DialogDesk::TellInTime(std::function<void()> tell) {
    MustNewsWait() ? later_.push_back(std::move(tell)) : tell();
}

// One after the other, as they came: each darkens the map.
void DialogDesk::ShowNextDispatch() {
    if (dispatches_.empty() || MustNewsWait() || EventMessageWindow::active) return;
    auto& window = AddHidden<EventMessageWindow>();
    reading_ = dispatches_.takeFirst();
    window.message_Text = FormatLink(Markup::Escape(TranslateStory(reading_)));
    window.Show();
    EventMessageWindow::active = &window;
}

// In a room the game goes to others.
void DialogDesk::KeepUnread() const {
    const Session& session = Session::now();
    const Player* const reader = session.isOver ? session.seats.reader() : session.currPlayer;
    if (Peers::IsRealtimeMultiplayer() || !reader || reader->IsComputer) return;
    if (EventMessageWindow::active) KeepMessage(reading_, reader);
    for (const QString& text : dispatches_) KeepMessage(text, reader);
}

void DialogDesk::OnFrame() {
    ShowNextDispatch();
    if (later_.empty() || MustNewsWait()) return;
    for (const auto& tell : std::exchange(later_, {})) tell();
}
