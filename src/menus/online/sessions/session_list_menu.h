// A list of games that the online service keeps. It is fetched each time it is shown.
#pragma once

#include "menus/online/online_screen.h"
#include "menus/online/sessions/session_row.h"

class SessionListMenu : public OnlineScreen {
    Q_OBJECT
    CONTROL_ROWS(GameSlotUI, sessions)
    CONTROL(Label, empty)  // what to do while there are none
    Q_PROPERTY(QString chosen READ chosen NOTIFY chosenChanged)

  public:
    virtual void RefreshGamesListing() { FetchGames(); }
    // False if the list is hidden, or has them already.
    bool ShowNews(std::vector<ServerDTOs::GameSessionDetails> found);
    const QString& chosen() const { return chosen_; }  // the object name of its row
    void Choose(const QUuid& session);                 // a null one for none

  Q_SIGNALS:
    void chosenChanged();

  protected:
    struct Kind {
        GameSessionStates state;
        bool iAmIn;
        Date ServerDTOs::GameSessionDetails::*time;  // the newest come first
        const char* hint;
    };
    explicit SessionListMenu(const Kind& kind) : kind_(kind) {}

    void OnShow() override;
    void FetchGames();
    virtual void PopulateGameList(std::vector<ServerDTOs::GameSessionDetails> found);
    virtual void OnGameSlotClicked(const ServerDTOs::GameSessionDetails& session) { Choose(session.Id); }

  private:
    const Kind kind_;
    QString chosen_;
    bool isFetchingGames_ = false;
};
