/*
 * Offers the players who may receive a unit and hands it over to the one chosen.
 * ManageTransferPanel remembers the unit and builds one row for each receiver, with the refusal,
 * if there is one, already put on its button. A press leads to TransferUnit, which finds the unit
 * and the player afresh, tries the transfer and tells the listeners only when it succeeded.
 */
#include "ui/battle/units/transfer_panel.h"

#include "battle/army.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/sounds.h"
#include "ui/panel_button.h"

static const InScene<TransferPanel> kTransferPanelInScene({Scene::Game},
                                                          {.creation = Creation::Overlays, .isHidden = true});
static const PanelButton kTransferManners({.panel = [] { return TransferPanel::instance; }});

void TransferPanel::OnCreate() {
    instance = this;
    close.onClick = [this] { Hide(); };
}

void TransferPanel::ManageTransferPanel(const std::shared_ptr<Unit>& unit) {
    Sounds::PlayUISound("Click");
    if (!unit || !unit->OwnerPlayer) return;
    unit_ = unit;
    unitName_text = Markup::Escape(unit->GetUnitName());
    receivers.Clear();
    for (const Player* player : FindReceivers(*unit->OwnerPlayer)) {
        receivers.Add([&](ReceiverSlot& slot) {
            slot.isAlly = unit->OwnerPlayer->IsAlliedWith(player);
            slot.flag.SetPath("Flags/" + player->Country.text());
            slot.button.SetText(Markup::Escape(LocalizedCountry(player->Country)));
            // Only a unit on the map that goes to an ally stays where it is; the tooltip announces
            // the reserve for the rest.
            const bool staysInPlace = slot.isAlly && !unit->IsReserve;
            slot.button.SetTooltip(
                Translate(staysInPlace ? "tooltip-transfer in place" : "tooltip-transfer to reserve"));
            slot.button.Refuse(AskTransfer(*unit, *player).text());
            // The button keeps the receiver's name, not the pointer, and TransferUnit looks the
            // player up again when it is pressed.
            slot.button.onClick = [this, name = player->Name] { TransferUnit(name); };
        });
    }
    if (receivers.IsEmpty()) return Dialogs::ShowMessage(Translate("refusal.no receiver"), 2);
    Show();
    Q_EMIT opened();
}

void TransferPanel::TransferUnit(Symbol receiver) {
    Sounds::PlayUISound("Click");
    Hide();
    // The sheet holds the unit weakly, so it may be gone by now; then nothing is transferred.
    const auto unit = unit_.lock();
    Player* const player = GameData::Instance().TryFindPlayerByName(receiver);
    if (!unit || !player) return;
    const Refusal refusal = ::TransferUnit(unit, *player);
    if (refusal.isGiven()) return Dialogs::ShowMessage(refusal.text(), 2);
    Sounds::PlayUISound("Option select store");
    onTransferred();
}
