// All nations and how they stand to each other. The card of the chosen nation tells what each decision would
// mean before it is taken.
#pragma once

#include "base/symbol.h"
#include "host/controls/controls.h"
#include "host/input_lock.h"
#include "ui/battle/nations/decision_notes.h"
#include "ui/glance.h"

struct Player;
class ConfirmationWindowGO;

class FactionSummary : public QObject {
    Q_OBJECT
    CONTROL(Label, name)
    CONTROL_ROWS(NationBadge, members)
};

// A nation's wars, alliances and truces.
class NationRelations : public QObject {
    Q_OBJECT
    CONTROL(Label, country_text)
    CONTROL_ROWS(NationBadge, atWar)
    CONTROL_ROWS(NationBadge, alliances)
    CONTROL_ROWS(NationBadge, truces)

  public:
    using QObject::QObject;
    void Show(const Player& player);
};

class DiplomacySlotGO : public QObject {
    Q_OBJECT
    CONTROL(Picture, country_image)
    CONTROL(Label, countryName_text)
    CONTROL(Label, ideology_text)
    CONTROL(Label, faction_text)
    CONTROL(Button, choose)
    CONTROL(Button, status_button)
    CONTROL(Button, sendMoney_button)
    CONTROL(TextField, sendMoney_inputfield)
    CONTROL(Button, kick_button)
    CONTROL(Button, inviteToAlliance_button)
    CONTROL(Button, swapPlayerConfiguration_button)
    Q_PROPERTY(QString relation READ relation NOTIFY changed)  // "self", "war", "ally", "truce" or none
    Q_PROPERTY(bool isComputer READ isComputer NOTIFY changed)

  public:
    DiplomacySlotGO();

    Symbol playerName;

    void SetUpDiplomacySlot(const Player& player);
    int32_t gift() const;
    void RefuseGift();  // while the field holds no amount that can be given
    const QString& relation() const { return relation_; }
    bool isComputer() const { return isComputer_; }

  Q_SIGNALS:
    void changed();

  private:
    QString relation_;
    bool isComputer_ = false;
};

class DiplomacyGO : public LockingPanel {
    Q_OBJECT
    CONTROL_ROWS(DiplomacySlotGO, slots_)
    CONTROL_ROWS(FactionSummary, factions)
    Q_PROPERTY(DiplomacySlotGO* chosen READ chosen NOTIFY refreshed)
    Q_PROPERTY(int chosenIndex READ chosenIndex NOTIFY refreshed)
    Q_PROPERTY(NationRelations* relations READ relations CONSTANT)  // of the chosen nation
    Q_PROPERTY(NationRelations* tooltip READ tooltip CONSTANT)      // of the nation under the pointer
    Q_PROPERTY(DecisionNote* statusNote READ statusNote CONSTANT)
    Q_PROPERTY(DecisionNote* invitationNote READ invitationNote CONSTANT)
    Q_PROPERTY(DecisionNote* expulsionNote READ expulsionNote CONSTANT)
    Q_PROPERTY(DecisionNote* giftNote READ giftNote CONSTANT)
    Q_PROPERTY(DecisionNote* factionNote READ factionNote CONSTANT)
    Q_PROPERTY(DecisionNote* territoryNote READ territoryNote CONSTANT)
    Q_PROPERTY(DecisionNote* controlNote READ controlNote CONSTANT)
    CONTROL(Button, close)
    CONTROL(Button, transferVP_button)
    CONTROL(Dropdown, existingFactions_dropdown)
    CONTROL(Button, joinFaction_button)
    CONTROL(Button, createFaction_button)
    CONTROL(TextField, factionNameInputfield)  // shown while a new faction is being named
    CONTROL(Button, confirmFaction_button)

  public:
    static inline Handle<DiplomacyGO> instance;

    void ManageDiplomacyPanel();  // opens or closes it, for the person whose turn it is

    DiplomacySlotGO* chosen();
    int chosenIndex() const { return chosenIndex_; }
    Q_INVOKABLE void Choose(int index);

    NationRelations* relations() { return &relations_; }
    NationRelations* tooltip() { return &tooltip_; }
    DecisionNote* statusNote() { return &statusNote_; }
    DecisionNote* invitationNote() { return &invitationNote_; }
    DecisionNote* expulsionNote() { return &expulsionNote_; }
    DecisionNote* giftNote() { return &giftNote_; }
    DecisionNote* factionNote() { return &factionNote_; }
    DecisionNote* territoryNote() { return &territoryNote_; }
    DecisionNote* controlNote() { return &controlNote_; }

  Q_SIGNALS:
    void refreshed();

  protected:
    void OnCreate() override;
    void OnShow() override;
    void OnFrame() override;
    void OnHide() override;

  private:
    void RefreshDiplomacy();
    void ShowFactions();
    void BindSlot(DiplomacySlotGO& slot, int index);
    void ShowChosen();

    void ManageRelations(Symbol name);
    void InviteToAlliance(Symbol name);
    void KickFromFaction(Symbol name);
    void SendMoney(DiplomacySlotGO& slot);
    void SwapPlayerConfiguration(Symbol name);
    void JoinFaction(Symbol faction);
    void Confirm(const QString& text, std::function<void()> action);

    Symbol speaker_;  // the nation whose relations the panel shows
    Glance terms_;    // what prices and offers depend on
    int chosenIndex_ = 0;
    std::vector<Symbol> _existingFactions;  // in the dropdown's order
    Handle<ConfirmationWindowGO> _confirmationWindow;
    NationRelations relations_{this};
    NationRelations tooltip_{this};
    DecisionNote statusNote_{this};
    DecisionNote invitationNote_{this};
    DecisionNote expulsionNote_{this};
    DecisionNote giftNote_{this};
    DecisionNote factionNote_{this};
    DecisionNote territoryNote_{this};
    DecisionNote controlNote_{this};
};
