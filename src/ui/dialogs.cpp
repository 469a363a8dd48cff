#include "ui/dialogs.h"

#include "battle/events/unread_messages.h"
#include "battle/session.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/settings/player_settings.h"
#include "core/units/kept_words.h"
#include "host/input.h"
#include "host/scenes.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/peers.h"
#include "ports/sounds.h"
#include "ui/battle/game/game_menu.h"
#include "ui/battle/game/hand_over.h"
#include "ui/battle/story/briefing.h"
#include "ui/battle/story/end_panel.h"
#include "view/camera_go.h"

#include <QRegularExpression>

#include <ranges>

static const InScene<DialogDesk> kDialogDeskInScene({Scene::MainMenu, Scene::Game, Scene::MapEditor},
                                                    {.creation = Creation::Desk});

namespace {

constexpr float kFading = 0.4f;        // seconds: as long as a hand needs to stop
constexpr float kNewsForWatchers = 5;  // seconds: while only computers play nobody presses news away

// Makes web addresses in a text links.
QString FormatLink(QString text) {
    static const QRegularExpression kAddress(R"((https?://[^\s<>]+))");
    return text.contains("<link=") ? text : text.replace(kAddress, R"(<link=\1><u><b>\1</b></u></link>)");
}

// Whether the person at the screen waits until the computers have played.
bool IsWatchingComputers() {
    const Seats& seats = Seats::now();
    const Player* const person = seats.here();
    return seats.isComputersTurn() && person && !person->IsComputer && !Session::now().isOver &&
           !Peers::IsRealtimeMultiplayer();
}

// News would cover what the menu opens, such as the list of saves.
bool IsMenuShown() {
    return GameMenu::instance && GameMenu::instance->shown();
}

// Also while the next person at this device has yet to confirm, or computers play.
bool MustNewsWait() {
    const BriefingPanel* const briefing = BriefingPanel::instance;
    return HandOverPanel::IsCovering() || IsWatchingComputers() || IsMenuShown() ||
           (briefing && briefing->shown());
}

// News of nations would cover the headline of the battle's end.
bool IsEndShown() {
    return EndPanel::instance && EndPanel::instance->shown();
}

template <typename Box>
int CountOpen(const Component& desk) {
    return int(desk.findChildren<Box*>(Qt::FindDirectChildrenOnly).size());
}

void CloseWithClick(Component& box) {
    Sounds::PlayUISound("Click");
    box.Destroy();
}

void ShowNation(const QString& country, Picture& flag, Label& name) {
    flag.SetVisible(!country.isEmpty());
    flag.SetPath("Flags/" + country);
    name = Markup::Escape(LocalizedCountry(country));
}

}  // namespace

// Messages on top close together, and leave Return to the dialog below them.
bool Dialog::HearKeys() {
    const bool isYes = Input::WasEnterPressed(), isNo = Input::WasPressed(KeyCode::Escape);
    if (!isYes && !isNo) return false;
    bool isHeard = false;
    const auto open = Scenes::Root().findChildren<Dialog*>();
    for (Dialog* const dialog : open | std::views::reverse) {
        const bool isMessage = qobject_cast<MessageBoxGO*>(dialog);
        if (isMessage && isYes) continue;
        if (!isMessage && isHeard) break;
        if (dialog->openedIn_ != Clock::FrameNumber()) dialog->AnswerByKey(isYes);
        isHeard = true;
        if (!isMessage) break;
    }
    return isHeard;
}

void MessageBoxGO::OnCreate() {
    Localize(close_button, "btn-continue");
    close_button.onClick = [this] { Destroy(); };
}

void MessageBoxGO::CloseIn(float seconds) {
    StartRoutine([this, seconds]() -> Routine {
        co_await RealSeconds(seconds);
        // While only computers play nobody reads: the pointer may rest there for hours.
        while (isPointedAt && !Seats::now().onlyComputersPlay()) co_await NextFrame();
        isFading = true;
        Q_EMIT fades();
        co_await RealSeconds(kFading);
        Destroy();
    });
}

void ConfirmationWindowGO::OnCreate() {
    Localize(yes_button, "btn-yes");
    Localize(no_button, "btn-no");
    no_button.onClick = [this] {
        const auto action = std::exchange(onNo, {});
        Close();
        if (action) action();
    };
    yes_button.onClick = [this] {
        // The action may open another question, so this one is remembered as the one that was answered.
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

// Players press Return in passing, so it never confirms what destroys something.
void ConfirmationWindowGO::AnswerByKey(bool isYes) {
    if (!isYes) return Close();
    if (!yes_button.wanted()) yes_button.Click();
}

void ConfirmationWindowGO::LeaveInSight(QPointF place) {
    constexpr double kReach = 8;  // to the far edge of the next hex
    if (!CameraGO::instance) return;
    const QPointF from = CameraGO::instance->WorldToViewportPoint(place + QPointF(-kReach, kReach));
    const QPointF to = CameraGO::instance->WorldToViewportPoint(place + QPointF(kReach, -kReach));
    about_ = {from.x(), 1 - from.y(), to.x() - from.x(), from.y() - to.y()};
    Q_EMIT placed();
}

void ConfirmationWindowGO::Close() {
    CloseWithClick(*this);
}

void EventMessageWindow::OnCreate() {
    Localize(close_button, "btn-continue");
    close_button.onClick = [this] { CloseWithClick(*this); };
}

void RelationshipMessage::OnCreate() {
    Localize(close_button, "btn-continue");
    close_button.onClick = [this] { CloseWithClick(*this); };
    if (!Seats::now().onlyComputersPlay()) return;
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
        window.Show();
        ConfirmationWindowGO::active = &window;
    });
    Install(Dialogs::AskToDestroy, [](const QString& text, std::function<void()> action) {
        Dialogs::ShowConfirmationWindow(text, std::move(action));
        if (ConfirmationWindowGO::active) ConfirmationWindowGO::active->yes_button.SetWanted(true);
    });
    Install(Dialogs::ActOnNo, [](std::function<void()> action) {
        if (ConfirmationWindowGO::active) ConfirmationWindowGO::active->onNo = std::move(action);
    });
    Install(Dialogs::LeaveInSight, [](QPointF place) {
        if (ConfirmationWindowGO::active) ConfirmationWindowGO::active->LeaveInSight(place);
    });
    Install(Dialogs::IsConfirmationWindowOpen, [] { return bool(ConfirmationWindowGO::active); });
    Install(Dialogs::Withdraw, [this](const QString& text) {
        const auto& open = ConfirmationWindowGO::active;
        if (open && open->description_text.text() == FormatLink(text)) open->Destroy();
        for (MessageBoxGO* const box : findChildren<MessageBoxGO*>(Qt::FindDirectChildrenOnly)) {
            if (box->message_Text.text() == FormatLink(text)) box->Destroy();
        }
    });
    Install(Dialogs::WithdrawNews, [this](const QString& country, const QString& text) {
        const auto isIt = [&](const NewsOfNations& news) {
            return news.country == country && news.text == text;
        };
        std::erase_if(later_, isIt);
        for (auto* const box : findChildren<RelationshipMessage*>(Qt::FindDirectChildrenOnly)) {
            if (isIt(box->news)) box->Destroy();
        }
    });
    // News that no saved game keeps.
    Install(Dialogs::ShowEventMessageWindow, [this](const QString& text) {
        const bool isWatched = Seats::now().onlyComputersPlay();
        ShowMessage(Markup::Escape(ReadWords(text)), isWatched ? kNewsForWatchers : Dialogs::kUntilRead);
    });
    Install(Dialogs::ShowRelationshipChangeMessage,
            [this](const QString& country1, const QString& country2, const QString& news) {
                later_.push_back({country1, country2, news});
            });
}

RelationshipMessage& DialogDesk::ShowRelation(const NewsOfNations& news) {
    const int place = CountOpen<RelationshipMessage>(*this);
    auto& box = AddHidden<RelationshipMessage>();
    box.place = place;
    box.news = news;
    box.text = Markup::Escape(ReadWords(news.text).trimmed());
    ShowNation(news.country, box.Player1, box.name1);
    ShowNation(news.other, box.Player2, box.name2);
    // The text begins with that name.
    if (box.text.text().startsWith(box.name1.text())) box.name1.SetVisible(false);
    box.Show();
    return box;
}

void DialogDesk::ShowMessage(const QString& text, float seconds) {
    const int place = CountOpen<MessageBoxGO>(*this);
    auto& box = AddHidden<MessageBoxGO>();
    box.place = place;
    // Without a map the player fills in forms. In a scene that has just opened he has pressed nothing yet.
    const bool isArrival = Clock::FrameNumber() == createdIn_;
    box.givesWay = !isArrival && (seconds == Dialogs::kUntilRead || !CameraGO::instance);
    box.message_Text = FormatLink(text);
    box.Show();
    const bool closesItself = PlayerSettings::Instance().AutomaticallyHidePopups ||
                              Seats::now().onlyComputersPlay() || IsWatchingComputers();
    if (seconds <= 1 || (closesItself && seconds < Dialogs::kUntilRead)) box.CloseIn(seconds);
}

// News comes one after the other. All that the scenario has told stands on one sheet, of several days for a
// player who was away. The game keeps news until it is closed. News of nations doesn't cover the map, so the
// scenario's comes up beside it.
void DialogDesk::ShowNextDispatch() {
    PutAside();
    if (MustNewsWait() || story_) return;
    if (BriefingPanel::instance && FindUnreadBriefing()) return BriefingPanel::instance->BriefNewcomer();
    const auto message = FindUnreadMessage();
    if (message && KindOf(*message) == MessageKind::News && !news_ && !IsEndShown()) {
        RelationshipMessage& box = ShowRelation({message->country, message->other, message->text});
        box.close_button.onClick += [message] { CloseMessage(*message); };
        news_ = &box;
        return;
    }
    const auto stories = FindUnreadStories();
    if (stories.empty()) return;
    QStringList texts;
    QString day = stories.front()->day;
    for (const auto& story : stories) {
        const bool isOfNextDay = std::exchange(day, story->day) != story->day;
        const QString head =
            isOfNextDay ? "<b>" + Markup::Escape(ReadWords(story->day)) + "</b>\n" : QString();
        texts << head + FormatLink(Markup::Escape(ReadWords(story->text)));
    }
    auto& window = AddHidden<EventMessageWindow>();
    window.date = Markup::Escape(ReadWords(stories.front()->day));
    window.message_Text = texts.join("\n\n");
    window.close_button.onClick += [stories] {
        for (const auto& story : stories) CloseMessage(*story);
    };
    window.Show();
    EventMessageWindow::active = &window;
    story_ = &window;
}

// News that a person leaves open at the end of his turn isn't shown to the next one: it waits for its reader.
// At the end of the war, and behind the menu, news waits until the player plays on.
void DialogDesk::PutAside() {
    if (IsEndShown() || IsMenuShown()) {
        for (auto* const box : findChildren<RelationshipMessage*>(Qt::FindDirectChildrenOnly)) {
            if (box != news_) later_.push_back(box->news);
            box->Destroy();
        }
    }
    const Player* const before = std::exchange(reader_, FindReader());
    if (reader_ == before) return;
    for (const auto& box : {story_, news_}) {
        if (box) box->Destroy();
    }
}

void DialogDesk::OnFrame() {
    ShowNextDispatch();
    if (later_.empty() || MustNewsWait() || IsEndShown()) return;
    for (const NewsOfNations& news : std::exchange(later_, {})) ShowRelation(news);
}
