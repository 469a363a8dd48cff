// How a player comes from the main menu to a battle with his friends. He sees the screens and presses what
// leads on; when that takes too long he tries another way.
#pragma once

#include "boxes.h"
#include "dice.h"
#include "evening_plan.h"
#include "sheet.h"

#include <span>

class WayIn {
  public:
    enum Progress { GoesOn, Done, InVain };  // Done: the player waits for what comes of it
    struct Way {
        const char* name;            // what the player does
        int chance;                  // how many of a hundred people do it
        Progress (WayIn::*press)();  // the next thing, as the screen is now
    };
    static std::span<const Way> All();

    WayIn(const EveningPlan& plan, Boxes& boxes);

    void ComeBack();          // the player returns after a break
    void Join(QString host);  // a friend has called to say that this one hosts
    void GoOn();              // presses the next thing
    bool isWaiting() const { return !isPressing_; }

  private:
    Progress Continue();
    Progress LoadSave();
    Progress HostLatest();
    Progress HostOlder();
    Progress HostScenario();
    Progress LookAtList();

    void Begin();  // chooses another way
    void LogIn(const Sheet& login);
    void TypePassword(const Sheet& door);
    Progress PressEntry(const char* caption);
    Progress OpenTab(const char* tab);
    Progress Host(const std::function<bool(const Sheet& row)>& isMeant, bool locks = false);
    bool EnterRoomOf(const std::vector<QString>& hosts);  // anybody's room, if no hosts are given
    void SitInLobby(const Sheet& lobby);
    bool TakeNation(const std::vector<Sheet>& nations);
    void Choose(const Way& way);

    const EveningPlan plan_;
    Boxes& boxes_;
    Dice dice_;
    const Way* way_ = nullptr;
    bool isPressing_ = true;  // false: the player waits for what comes of this way
    bool hasChosen_ = false;  // the player has chosen a row of the list
    double begun_ = 0;        // when this way was begun
    double enters_ = 0;       // until then a room may still let the player in
    double typed_ = 0;        // until then a room may still accept the password
    QString host_;            // whom the player wants to join, or empty
    QString scenario_, usual_;
    // In the lobby
    double satDown_ = 0;
    bool hasSwapped_ = false, isSwapping_ = false, hasChanged_ = false;
};
