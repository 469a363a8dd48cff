/*
 * Runs a panel that gathers towns clicked on the map and offers to give them away, ask for them or
 * annex them. While it is shown, the hooks installed in OnCreate() send picked hexes to
 * ClickedOnTile(), which adds a town or takes out one already picked; ReorganizeSlots() then sorts
 * the rows and sets them up again. Transfer() and Strike() carry out the deals, and a granted one
 * ends in TakeOut(), which picks the town once more to remove its row. Hiding the panel drops the
 * rows, the rings and an open question.
 */
#include "ui/battle/nations/owned_towns.h"

#include "battle/diplomacy/hex_transfers.h"
#include "battle/selection.h"
#include "board/board.h"
#include "board/hex_rings.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/town_yield.h"
#include "core/world/tile.h"
#include "host/scenes.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/hex_transfers.h"
#include "ports/sounds.h"
#include "ui/battle/map/map_switches.h"
#include "ui/battle/turn_owner.h"
#include "ui/dialogs.h"
#include "ui/panel_button.h"
#include "ui/with_click.h"
#include "view/camera_go.h"

static const InScene<TilesManagerGO> kTilesManagerGOInScene({Scene::Game}, {.creation = Creation::Overlays,
                                                                            .isHidden = true});
static const PanelButton kTownsManners({.panel = [] { return TilesManagerGO::instance; },
                                        .givesWay = true,
                                        .closesOthers = true});

namespace {

QString NameOf(const Tile& tile) {
    const QString kind = tile.GetLocalizedDisplayName();
    return Markup::Escape(tile.CityName.isEmpty() ? kind : tile.CityName + " - (" + kind + ")");
}

bool IsOurs(const Tile& tile) {
    return tile.ownerPlayer == &Panels::TurnOwner();
}
bool IsOfOurCountry(const Tile& tile) {
    // Compares countries and not players, so a town can be of our country while somebody else
    // holds it, and the other way round.
    return tile.OriginalCountryOwner == Panels::TurnOwner().Country;
}

// Writes the price of the deal into the button's caption.
void OfferTerms(Button& button, const char* caption, const Terms& terms, const char* tooltip) {
    // A deal without a price leaves the caption bare; one of 40 adds " · 40".
    const QString price = terms.price > 0 ? " · " + QString::number(terms.price) : QString();
    button.SetText(Translate(caption) + price);
    button.Refuse(Markup::Escape(terms.refusal));
    LocalizeTooltip(button, tooltip);
}

}  // namespace

void TileTransferSlotGO::Setup(TileGO& tileGO) {
    // Runs again for rows already filled, so each button's visibility is set anew whatever it was
    // before.
    hex = &tileGO;
    const Tile& tile = *tileGO.tile;
    text = NameOf(tile);
    // The tile must have an owner; ProcessTileAddition() turns away those without one.
    image.SetPath("Flags/" + tile.ownerPlayer->Country.text());
    const bool isOurs = IsOurs(tile);
    transfer_button.SetVisible(isOurs);
    // A held town can be transferred, and annexed too if it was another country's at first. A town
    // held by somebody else can only be requested.
    annex_button.SetVisible(isOurs && !IsOfOurCountry(tile));
    request_button.SetVisible(!isOurs);
    Localize(transfer_button, "bttn-transfer owned tile");
    LocalizeTooltip(transfer_button, "tooltip-transfer tile");
    if (!isOurs)
        OfferTerms(request_button, "bttn-request owned tile", AskRequest(tile, Panels::TurnOwner()),
                   "tooltip-request tile");
    if (isOurs)
        OfferTerms(annex_button, "btn-annex", AskAnnexation(tile, Panels::TurnOwner()), "tooltip-annex tile");
    // Comes after OfferTerms(), which gives this button a plain tooltip, to add the yield now and
    // in full. The yield is read here, so it is as old as the last Setup().
    LocalizeTooltip(annex_button, [yield = ReadProduction(tile)] {
        return Translate("tooltip-annex tile") + '\n' +
               Captioned(Translate("txt-income"), QString("%1 → %2").arg(yield.now).arg(yield.full));
    });
}

void TileTransferSlotGO::SetHeading(const QString& heading) {
    heading_ = heading;
    Q_EMIT headingChanged();
}

// What tells a request from an annexation, so that Strike() serves both: the key of the question,
// a function that states the terms and one that carries out the deal.
struct TilesManagerGO::Deal {
    const char* question;
    Terms (*ask)(const Tile& tile, const Player& player);
    Terms (*strike)(TileGO& hex, Player& player);
};

void TilesManagerGO::OnCreate() {
    instance = this;
    Localize(hint, "txt-tiles pick");
    close.onClick = WithClick([this] { DisableTilesManagerPanel(); });
    // Only the choice of a receiver is dropped; the town stays picked.
    cancelTransfer.onClick = [this] { receivers.Clear(); };
    Install(HexTransfers::IsPicking, [this] { return shown(); });
    Install(HexTransfers::Pick, [this](TileGO& hex) { ClickedOnTile(hex); });
}

void TilesManagerGO::EnableTilesManagerPanel() {
    UnselectUnit();
    Show();
}

void TilesManagerGO::DisableTilesManagerPanel() {
    Hide();
}

void TilesManagerGO::OnShow() {
    // Remembered so that OnFrame() can notice when another nation takes over, for which the terms
    // in the rows don't hold.
    owner_ = Panels::TurnOwner().Name;
    MapSwitches::ShowHideAllUnits(false);
}

void TilesManagerGO::OnFrame() {
    if (Panels::TurnOwner().Name != owner_) DisableTilesManagerPanel();  // the turn is over
}

void TilesManagerGO::OnHide() {
    // A question left open could still strike its deal after the panel is gone.
    if (question_) question_->Close();
    // The rings go before the rows, since the rows are what tells which hexes have one.
    for (const TileTransferSlotGO& town : towns) HideRing(*town.hex);
    towns.Clear();
    receivers.Clear();
    Board::instance->overlays.hidesUnits = false;
}

void TilesManagerGO::ClickedOnTile(TileGO& hex) {
    // Receivers on show belong to one town, and any pick ends that choice.
    receivers.Clear();
    for (const TileTransferSlotGO& town : towns) {
        if (town.hex != &hex) continue;
        HideRing(hex);
        towns.Remove(town);
        // Leaves at once, as the loop must not go on over rows that it has just changed.
        return ReorganizeSlots();
    }
    ProcessTileAddition(hex);
    ReorganizeSlots();
}

void TilesManagerGO::ProcessTileAddition(TileGO& hex) {
    // The owner is checked first because Setup() reads his country.
    if (!hex.tile->ownerPlayer || !Panels::AreGranted(AskToManage(*hex.tile, Panels::TurnOwner()))) return;
    towns.Add([&](TileTransferSlotGO& town) {
        town.Setup(hex);
        town.slot_button.onClick =
            WithClick([&hex] { CameraGO::instance->MoveCameraToPosition(hex.position()); });
        // The same path as a second click on the map, so the ring, the order and the hint follow
        // along.
        town.delete_button.onClick = WithClick([this, &hex] { ClickedOnTile(hex); });
        town.transfer_button.onClick = [this, &hex] { Transfer(hex); };
        town.request_button.onClick = [this, &hex] {
            Strike({"info-request tile cost", AskRequest, RequestTile}, hex);
        };
        town.annex_button.onClick = [this, &hex] {
            Strike({"info-annex tile cost", AskAnnexation, AnnexTile}, hex);
        };
    });
    ShowRing(hex);
}

// Towns of our own country first, then others; in each part those that we hold first. Each part has a
// heading.
void TilesManagerGO::ReorganizeSlots() {
    const auto rank = [](const TileTransferSlotGO& town) {
        // 0 and 1 are towns of our country, held by us and by others; 2 and 3 are the same for
        // other countries' towns.
        return (IsOfOurCountry(*town.hex->tile) ? 0 : 2) + (IsOurs(*town.hex->tile) ? 0 : 1);
    };
    // An insertion sort that passes only higher ranks, so towns of equal rank stay as they were:
    // ranks 2, 0, 2, 0 become 0, 0, 2, 2 with each pair in its old order.
    for (int i = 1; i < towns.size(); ++i) {
        int to = i;
        while (to > 0 && rank(towns[to - 1]) > rank(towns[i])) --to;
        if (to != i) towns.Move(i, to);
    }
    QStringList known;
    for (TileTransferSlotGO& town : towns) {
        town.Setup(*town.hex);  // the last deal may have used up the money
        // Setup() must have run by now, as the annex button's visibility decides on the second
        // heading.
        QStringList headings{
            Translate(IsOurs(*town.hex->tile) ? "txt-tiles transfers" : "txt-tiles requests")};
        if (town.annex_button.visible()) headings << Translate("txt-tiles annexations");
        // Keeps only headings that no earlier row has: after a held town of our country, a held
        // foreign one gets just the annexations, and the next such town gets an empty heading.
        headings.removeIf([&](const QString& heading) { return known.contains(heading); });
        known << headings;
        town.SetHeading(headings.join(" · "));
    }
    hint.SetVisible(towns.IsEmpty());
}

namespace {

void TakeOut(TileGO& hex) {
    // Picking a picked town removes it. With the panel closed in the meantime its rows are gone
    // already, so there is nothing to take out.
    if (HexTransfers::IsPicking()) HexTransfers::Pick(hex);
}

}  // namespace

void TilesManagerGO::Transfer(TileGO& hex) {
    Sounds::PlayUISound("Click");
    gift = NameOf(*hex.tile);
    receivers.Clear();
    for (const std::shared_ptr<Player>& player : GameData::Instance().listOfPlayers) {
        // Nations that would be refused aren't offered at all, so the list can stay empty.
        if (player.get() == &Panels::TurnOwner() || AskTransfer(*hex.tile, *player).areRefused()) continue;
        receivers.Add([&](ReceiverSlot& receiver) {
            receiver.isAlly = Panels::TurnOwner().IsAlliedWith(player.get());
            receiver.flag.SetPath("Flags/" + player->Country.text());
            receiver.button.SetText(Markup::Escape(LocalizedCountry(player->Country)));
            receiver.button.onClick = [this, &hex, name = player->Name] {
                // The receiver is looked up by name at the press, and nothing is given if he can
                // no longer be found.
                Player* receiver = GameData::Instance().TryFindPlayerByName(name);
                receivers.Clear();
                if (receiver && Panels::AreGranted(TransferTile(hex, *receiver))) TakeOut(hex);
            };
        });
    }
}

void TilesManagerGO::Strike(const Deal& deal, TileGO& hex) {
    Sounds::PlayUISound("Click");
    // Asked before the question, so that a refused deal never gets that far, and to put the price
    // into it.
    const Terms terms = deal.ask(*hex.tile, Panels::TurnOwner());
    if (!Panels::AreGranted(terms)) return;
    Dialogs::ShowConfirmationWindow(Translate(deal.question) + QString::number(terms.price),
                                    [&hex, strike = deal.strike] {
                                        // The terms are checked again on agreement, since they may
                                        // have changed while the question stood open.
                                        if (Panels::AreGranted(strike(hex, Panels::TurnOwner())))
                                            TakeOut(hex);
                                    });
    // Kept so that OnHide() can close the window along with the panel.
    question_ = ConfirmationWindowGO::active;
}
