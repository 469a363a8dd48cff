/*
 * Runs the diplomacy panel: one slot per nation, a summary of each faction, and notes on what
 * decisions would bring. RefreshDiplomacy fills the slots, then the factions, then the chosen
 * nation's card, which reads both. War, peace and faction changes are checked, confirmed and
 * checked again on being carried out, and a refresh follows. OnFrame refreshes or hides the panel
 * as the turn's nation, its income or its money change.
 */
#include "ui/battle/nations/diplomacy.h"

#include "base/numbers.h"
#include "battle/diplomacy/diplomacy.h"
#include "battle/diplomacy/player_control.h"
#include "core/persistence/game_data.h"
#include "core/players/absent_friend.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/world/map.h"
#include "host/scenes.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/peers.h"
#include "ports/sounds.h"
#include "ports/tutorial.h"
#include "ui/battle/nations/owned_towns.h"
#include "ui/battle/store/store.h"
#include "ui/battle/turn_owner.h"
#include "ui/dialogs.h"
#include "ui/panel_button.h"
#include "ui/with_click.h"

static const InScene<DiplomacyGO> kDiplomacyGOInScene({Scene::Game},
                                                      {.creation = Creation::Overlays, .isHidden = true});
static const PanelButton kDiplomacyButton({.place = 40,
                                           .icon = "handshake",
                                           .tooltip = "btn-diplomacy",
                                           .panel = [] { return DiplomacyGO::instance; },
                                           .press = [] { DiplomacyGO::instance->ManageDiplomacyPanel(); },
                                           .needsTurn = true,
                                           .outlivesTurn = true,  // for players who watch the computers
                                           .givesWay = true,
                                           .closesOthers = true,
                                           .coversMap = true});

namespace {

Player* FindNation(Symbol name) {
    return GameData::Instance().TryFindPlayerByName(name);
}

void AddBadge(Rows<NationBadge>& badges, const Player& player, const QString& note = {}) {
    badges.Add([&](NationBadge& badge) { badge.Show(player, note); });
}

QString RelationOf(const Player& player) {
    // The first match wins, and an empty result means none of the four. The slot's buttons and the
    // tutorial checks in OnShow rest on these words.
    const Player& current = Panels::TurnOwner();
    if (&player == &current) return "self";
    if (current.IsAtWarWith(&player)) return "war";
    if (current.IsAlliedWith(&player)) return "ally";
    return current.HasTruceWith(player) ? "truce" : "";
}

}  // namespace

void NationRelations::Show(const Player& player) {
    country_text = CountryOf(player);
    atWar.Clear();
    alliances.Clear();
    truces.Clear();
    for (const auto& one : GameData::Instance().listOfPlayers) {
        if (one.get() == &player) continue;
        if (player.IsAtWarWith(one.get())) AddBadge(atWar, *one);
        if (player.IsAlliedWith(one.get())) AddBadge(alliances, *one);
        // Truces may be null, and a nation without a truce gives a null pointer too. Otherwise the
        // number of turns is written behind the name on the badge.
        const int32_t* turns = player.Truces ? player.Truces->find(one->Name) : nullptr;
        if (turns) AddBadge(truces, *one, Colon() + Counted("txt-number of turns", *turns));
    }
}

// Only texts that hold for every nation are set here; the labels of status_button and
// swapPlayerConfiguration_button depend on the nation and come with SetUpDiplomacySlot.
DiplomacySlotGO::DiplomacySlotGO() {
    Localize(inviteToAlliance_button, "btn-invite to faction");
    Localize(kick_button, "btn-expel from faction");
    Localize(sendMoney_button, "btn-send");
    LocalizeTooltip(status_button, "tooltip-declare war");
    LocalizeTooltip(inviteToAlliance_button, "tooltip-invite to faction");
    LocalizeTooltip(kick_button, "tooltip-expulse from faction");
    LocalizeTooltip(sendMoney_button, "txt-money lend lease");
    Localize(sendMoney_inputfield, "inpt-enter amount");
    sendMoney_inputfield.filter = TextField::WholeNumber;
    LocalizeTooltip(swapPlayerConfiguration_button, "tooltip-swap player configuration");
}

void DiplomacySlotGO::SetUpDiplomacySlot(const Player& player) {
    const GameData& game = GameData::Instance();
    const bool isCampaign = game.map->IsCampaign;
    playerName = player.Name;
    isComputer_ = player.IsComputer;
    relation_ = RelationOf(player);
    const bool isOther = relation_ != "self", isEnemy = relation_ == "war", isAlly = relation_ == "ally";
    country_image.SetPath("Flags/" + player.Country.text());
    countryName_text = CountryOf(player);
    ideology_text = Markup::Escape(Translate(player.Ideology));
    faction_text = FactionOf(player.Faction);
    // In a campaign the buttons for war, peace, expulsion and invitation are hidden, while gifts
    // remain.
    status_button.SetVisible(isOther && !isCampaign);
    sendMoney_button.SetVisible(isOther);
    sendMoney_inputfield.SetVisible(isOther);
    sendMoney_inputfield.SetValueWithoutNotify({});
    kick_button.SetVisible(isAlly && !isCampaign);
    // A truce doesn't hide this button; being at war or already allied does.
    inviteToAlliance_button.SetVisible(isOther && !isEnemy && !isAlly && !isCampaign &&
                                       player.Country != Player::DEFAULT_FACTION);
    swapPlayerConfiguration_button.SetVisible(!game.isPBEM && !game.offlinePBEM &&
                                              !Peers::IsRealtimeMultiplayer());
    status_button.SetText(Translate(isEnemy ? "eventaction-make peace" : "eventaction-declare war"));
    swapPlayerConfiguration_button.SetText(
        Translate(isComputer_ ? "btn-take over nation" : "btn-leave to computer"));
    // The field was emptied without notifying, so its handler didn't run and the button must be
    // judged again, now for an amount of 0.
    RefuseGift();
    Q_EMIT changed();
}

int32_t DiplomacySlotGO::gift() const {
    // Empty text, or text that is no number, reads as 0. Reading 64 bits first lets an amount
    // beyond the 32-bit range, 3000000000 for instance, reach Saturate intact.
    return Saturate<int32_t>(sendMoney_inputfield.value().toLongLong());
}

void DiplomacySlotGO::RefuseGift() {
    sendMoney_button.Refuse(Markup::Escape(AskGift(Panels::TurnOwner(), gift()).refusal));
}

void DiplomacyGO::OnCreate() {
    instance = this;
    close.onClick = [this] { ManageDiplomacyPanel(); };
    Localize(transferVP_button, "bttn-manage owned tiles");
    Localize(joinFaction_button, "btn-join faction");
    Localize(createFaction_button, "btn-create faction");
    Localize(confirmFaction_button, "btn-create");
    Localize(factionNameInputfield, "inpt-enter faction name");
    factionNameInputfield.SetLimit(30);
    transferVP_button.onClick = [this] {
        // The panel is open when this button is pressed, so the call closes it before the other
        // panel opens.
        ManageDiplomacyPanel();
        TilesManagerGO::instance->EnableTilesManagerPanel();
    };
    existingFactions_dropdown.onValueChanged = [this](int) { ShowChosen(); };
    joinFaction_button.onClick = [this] {
        JoinFaction(_existingFactions.at(size_t(existingFactions_dropdown.value())));
    };
    createFaction_button.onClick = WithClick([this] {
        // Field and confirm button appear and vanish together; the second line reads the
        // visibility that the first has just set.
        factionNameInputfield.SetVisible(!factionNameInputfield.visible());
        confirmFaction_button.SetVisible(factionNameInputfield.visible());
    });
    confirmFaction_button.onClick = [this] { JoinFaction(FindFactionByWord(factionNameInputfield.value())); };
    // Submitting the field goes through the button, so both ways run the same handler.
    factionNameInputfield.onSubmit = [this](auto&&...) { confirmFaction_button.Click(); };
}

void DiplomacyGO::ManageDiplomacyPanel() {
    // Only opening has to wait for the turn; an open panel can be closed at any time.
    if (!shown() && Panels::MustWaitForTurn()) return;
    Sounds::PlayUISound("Click");
    SetShown(!shown());
}

void DiplomacyGO::OnShow() {
    LockingPanel::OnShow();
    factionNameInputfield.SetVisible(false);
    confirmFaction_button.SetVisible(false);
    createFaction_button.SetVisible(!GameData::Instance().map->IsCampaign);
    // Cleared so that RefreshDiplomacy chooses the turn owner's own slot each time the panel
    // opens.
    chosenIndex_ = -1;
    RefreshDiplomacy();
    Tutorial::PerformAction(TutorialActions::OPEN_DIPLOMACY_MENU);
    // Alliances and wars of earlier turns fulfil the tutorial's tasks as well.
    bool hasAlly = false, isAnyFree = false;
    // The loop reads relations that RefreshDiplomacy has just set, so it must come after it. The
    // war task counts as done once no nation has an empty relation, that is, when each other one
    // is at war, allied or under truce.
    for (const DiplomacySlotGO& slot : slots_) {
        hasAlly |= slot.relation() == "ally";
        isAnyFree |= slot.relation().isEmpty();
    }
    if (hasAlly) Tutorial::PerformAction(TutorialActions::INVITE_TO_FACTION);
    if (!isAnyFree) Tutorial::PerformAction(TutorialActions::DECLARE_WAR);
}

void DiplomacyGO::OnHide() {
    // An open question would otherwise outlast the panel and could still be answered.
    if (_confirmationWindow) _confirmationWindow->Close();
    LockingPanel::OnHide();
}

// The panel speaks for the nation whose turn it is, and closes when the next person's turn begins or a
// computer plays.
void DiplomacyGO::OnFrame() {
    const Turn& turn = Turn::now();
    if (!turn.currPlayer || Seats::now().isComputersTurn()) return Hide();
    const Player& speaker = *turn.currPlayer;
    if (speaker.Name != speaker_ && !speaker.IsComputer) return Hide();
    const bool areTermsNew = terms_.IsNew(speaker.turnIncome, speaker.MoneyAmount);
    // Nothing is rebuilt while nation, income and money stay the same. A refresh also empties the
    // amounts typed into the gift fields, so it shouldn't run on every frame.
    if (speaker.Name == speaker_ && !areTermsNew) return;
    // A new name gets this far only if that nation is the computer's while the seats report no
    // computer's turn. The panel then stays open and changes speaker, and a question asked for the
    // former one is dropped.
    if (speaker.Name != speaker_ && _confirmationWindow) _confirmationWindow->Close();
    RefreshDiplomacy();
}

void DiplomacyGO::RefreshDiplomacy() {
    if (!shown()) return;
    speaker_ = Panels::TurnOwner().Name;
    // Slots are added or removed at the end only, so slot i belongs to player i, and chosenIndex_
    // counts in the same order.
    const auto& players = GameData::Instance().listOfPlayers;
    while (slots_.size() > int(players.size())) slots_.RemoveAt(slots_.size() - 1);
    while (slots_.size() < int(players.size())) slots_.Add();
    for (size_t i = 0; i < players.size(); ++i) {
        slots_[int(i)].SetUpDiplomacySlot(*players[i]);
        // Bound again on each refresh, because another nation may now stand at this place.
        BindSlot(slots_[int(i)], int(i));
        if (chosenIndex_ < 0 && players[i].get() == &Panels::TurnOwner()) chosenIndex_ = int(i);
    }
    expulsionNote_.Write({}, {Translate("txt-expel meaning")});
    giftNote_.Write({}, {Translate("txt-gift meaning")});
    territoryNote_.Write({}, {Translate("txt-territory meaning")});
    // ShowChosen reads the dropdown and _existingFactions, so the factions have to be settled
    // first.
    ShowFactions();
    ShowChosen();
}

void DiplomacyGO::ShowFactions() {
    // A negative value turns into a huge size_t and fails the range test, so `before` is then an
    // empty symbol.
    const auto value = size_t(existingFactions_dropdown.value());
    const Symbol before = value < _existingFactions.size() ? _existingFactions[value] : Symbol();
    _existingFactions.clear();
    factions.Clear();
    QStringList options;
    for (const auto& player : GameData::Instance().listOfPlayers) {
        // Factions are listed once, in the order the players first bring them up. With players in
        // A, B and A the list is A, B, and the third badge goes to index 0. The iterator is taken
        // anew from insert, since growing the vector invalidates the old one.
        auto known = std::find(_existingFactions.begin(), _existingFactions.end(), player->Faction);
        if (known == _existingFactions.end()) {
            known = _existingFactions.insert(known, player->Faction);
            options << Translate(player->Faction);
            factions.Add([&](FactionSummary& faction) { faction.name = FactionOf(player->Faction); });
        }
        AddBadge(factions[int(known - _existingFactions.begin())].members, *player);
    }
    existingFactions_dropdown.SetOptions(options);
    // The faction that can be joined is chosen first, or else one that tells why it can't.
    const auto isOpen = [](Symbol faction) {
        const Terms terms = AskFactionChange(Panels::TurnOwner(), faction);
        // A refusal that carries a price still counts as open, just as NoteFaction gives such
        // terms a full note.
        return terms.price > 0 || !terms.areRefused();
    };
    const auto isOther = [](Symbol faction) { return faction != Panels::TurnOwner().Faction; };
    auto choice = std::find(_existingFactions.begin(), _existingFactions.end(), before);
    // The earlier choice is kept unless that faction is gone or is now the turn owner's own.
    if (choice == _existingFactions.end() || *choice == Panels::TurnOwner().Faction) {
        choice = std::find_if(_existingFactions.begin(), _existingFactions.end(), isOpen);
    }
    if (choice == _existingFactions.end())
        choice = std::find_if(_existingFactions.begin(), _existingFactions.end(), isOther);
    // Reached when there is no faction but the turn owner's own.
    if (choice == _existingFactions.end()) choice = _existingFactions.begin();
    // Done without notifying, since the handler would call ShowChosen, which RefreshDiplomacy runs
    // next anyway.
    existingFactions_dropdown.SetValueWithoutNotify(int(choice - _existingFactions.begin()));
}

void DiplomacyGO::BindSlot(DiplomacySlotGO& slot, int index) {
    const Symbol name = slot.playerName;
    slot.choose.onClick = [this, index] { Choose(index); };
    slot.choose.onPointerEnter = [this, name] {
        if (const Player* player = FindNation(name)) tooltip_.Show(*player);
    };
    slot.status_button.onClick = [this, name] { ManageRelations(name); };
    slot.inviteToAlliance_button.onClick = [this, name] { InviteToAlliance(name); };
    slot.kick_button.onClick = [this, name] { KickFromFaction(name); };
    // The money handlers take the slot itself, for they need the amount that stands in its field
    // when they run.
    slot.sendMoney_button.onClick = [this, &slot] { SendMoney(slot); };
    slot.sendMoney_inputfield.onValueChanged = [&slot](auto&&...) { slot.RefuseGift(); };
    slot.sendMoney_inputfield.onSubmit = [this, &slot](auto&&...) { SendMoney(slot); };
    slot.swapPlayerConfiguration_button.onClick = [this, name] { SwapPlayerConfiguration(name); };
}

DiplomacySlotGO* DiplomacyGO::chosen() {
    return chosenIndex_ >= 0 && chosenIndex_ < slots_.size() ? &slots_[chosenIndex_] : nullptr;
}

void DiplomacyGO::Choose(int index) {
    if (index < 0 || index >= slots_.size() || index == chosenIndex_) return;
    Sounds::PlayUISound("Click");
    chosenIndex_ = index;
    ShowChosen();
}

void DiplomacyGO::ShowChosen() {
    DiplomacySlotGO* const slot = chosen();
    const Player* const nation = slot ? FindNation(slot->playerName) : nullptr;
    if (!nation) return;
    const Player& player = Panels::TurnOwner();
    relations_.Show(*nation);
    std::vector<InvalidIronManReasons> reasons;
    controlNote_.Write(
        {},
        {Translate(nation->IsComputer ? "txt-computer plays" : "txt-person plays"),
         GameData::Instance().IsIronManModeON(reasons) ? Translate("txt-switch ends ironman") : QString()});
    // The turn owner's own card is about changing faction; another nation's is about war or peace
    // and an invitation.
    if (nation == &player) {
        const int choice = existingFactions_dropdown.value();
        const Symbol faction = _existingFactions.at(size_t(choice));
        const Terms terms = NoteFaction(factionNote_, player, faction);
        joinFaction_button.Refuse(Markup::Escape(terms.refusal));
    } else {
        // Both functions have the same signature, so the relation simply picks one. The note and
        // the button's refusal come from the same terms and can't disagree.
        const Terms terms = (player.IsAtWarWith(nation) ? NotePeace : NoteWar)(statusNote_, player, *nation);
        slot->status_button.Refuse(Markup::Escape(terms.refusal));
        const Terms invitation = NoteInvitation(invitationNote_, player, *nation);
        slot->inviteToAlliance_button.Refuse(Markup::Escape(invitation.refusal));
    }
    Q_EMIT refreshed();
}

// A question that waits for its answer remembers names: a loaded game has other records.
void DiplomacyGO::Confirm(const QString& text, std::function<void()> action) {
    Dialogs::ShowConfirmationWindow(text, std::move(action));
    // Read only after the window has been opened; OnHide and OnFrame close it through this handle.
    _confirmationWindow = ConfirmationWindowGO::active;
}

void DiplomacyGO::ManageRelations(Symbol name) {
    Sounds::PlayUISound("Click");
    const Player* target = FindNation(name);
    if (!target) return;
    const Player& player = Panels::TurnOwner();
    const bool isEnemy = player.IsAtWarWith(target);
    const Terms terms = isEnemy ? AskPeace(player, *target) : AskWar(player, *target);
    if (!Panels::AreGranted(terms)) return;
    const QString price = QString::number(terms.price), country = CountryOf(*target);
    // Peace and a broken truce name their price in the question; a plain war doesn't.
    const QString question = isEnemy ? FillIn("confirmation.makePeace", country, price)
                             : player.HasTruceWith(*target)
                                 ? FillIn("confirmation.breakTruce", country, price)
                                 : AsQuestion(Translate("info-confirmation war") + country);
    // isEnemy is kept from the time of asking, so a yes does what the question said. The result of
    // signing or declaring is judged afresh, as things may have changed while the question stood
    // open.
    Confirm(question, [this, name, isEnemy] {
        Player* target = FindNation(name);
        if (!target) return;
        const bool isDone = Panels::AreGranted(isEnemy ? SignPeace(Panels::TurnOwner(), *target)
                                                       : DeclareWar(Panels::TurnOwner(), *target));
        RefreshDiplomacy();
        if (isDone && !isEnemy) Tutorial::PerformAction(TutorialActions::DECLARE_WAR);
    });
}

void DiplomacyGO::InviteToAlliance(Symbol name) {
    Sounds::PlayUISound("Click");
    Player* invited = FindNation(name);
    if (!invited || !Panels::AreGranted(AskInvitation(Panels::TurnOwner(), *invited))) return;
    // A person is sent the invitation at once, without a question; for other nations the price is
    // confirmed first.
    if (IsPersons(*invited)) {
        if (Panels::AreGranted(InviteToFaction(Panels::TurnOwner(), *invited))) {
            Dialogs::ShowMessage(Translate("info-faction invitation sent"), 2);
        }
        return RefreshDiplomacy();
    }
    const int32_t price = AskInvitation(Panels::TurnOwner(), *invited).price;
    Confirm(Translate("info-confirmation invite cost") + QString::number(price), [this, name] {
        Player* invited = FindNation(name);
        if (!invited || !Panels::AreGranted(InviteToFaction(Panels::TurnOwner(), *invited))) return;
        RefreshDiplomacy();
        Tutorial::PerformAction(TutorialActions::INVITE_TO_FACTION);
    });
}

void DiplomacyGO::KickFromFaction(Symbol name) {
    Sounds::PlayUISound("Click");
    const Player* ally = FindNation(name);
    if (!ally) return;
    // No terms are asked for here; only the question stands before the expulsion.
    Confirm(FillIn("confirmation.expel", CountryOf(*ally)) + '\n' + Translate("txt-expel meaning"),
            [this, name] {
                if (Player* ally = FindNation(name)) ExpelFromFaction(Panels::TurnOwner(), *ally);
                RefreshDiplomacy();
            });
}

void DiplomacyGO::SendMoney(DiplomacySlotGO& slot) {
    Sounds::PlayUISound("Click");
    Player* receiver = FindNation(slot.playerName);
    // When the gift is refused, the typed amount stays in the field; one that goes through empties
    // it by way of the refresh.
    if (!receiver || !Panels::AreGranted(GiveMoney(Panels::TurnOwner(), *receiver, slot.gift()))) return;
    RefreshDiplomacy();
}

void DiplomacyGO::SwapPlayerConfiguration(Symbol name) {
    Sounds::PlayUISound("Click");
    Player* player = FindNation(name);
    if (!player) return;
    if (SwitchPlayerControl(*player)) Dialogs::ShowMessage(Translate("info-ironman mode OFF"), 2);
    // Renews the button's label and the control note, which depend on who plays the nation.
    RefreshDiplomacy();
}

// Serves both the dropdown and the field for a new faction's name. The terms are checked before
// the question, and the purchase again after it.
void DiplomacyGO::JoinFaction(Symbol faction) {
    Sounds::PlayUISound("Click");
    const Terms terms = AskFactionChange(Panels::TurnOwner(), faction);
    if (!Panels::AreGranted(terms)) return;
    Confirm(FillIn("confirmation.joinFaction", FactionOf(faction), QString::number(terms.price)),
            [this, faction] {
                const bool isDone = Panels::AreGranted(BuyFactionChange(Panels::TurnOwner(), faction));
                RefreshDiplomacy();
                // A store that is open is closed and opened again to take in the change; a closed
                // one is left alone.
                if (!isDone || !StoreGO::instance->shown()) return;
                StoreGO::instance->CloseStorePanel();  // the new allies sell their units now
                StoreGO::instance->OpenPanelInPurchaseMode();
            });
}
