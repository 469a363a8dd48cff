/*
 * Makes a loaded battle ready to play, new or resumed, by working on the one list of players in
 * GameData. The steps lean on each other: PreparePlayers hands the sorted catalogue to research,
 * so PrepareCatalogue belongs before it. LoadPrevCampaignPlayers belongs before it too, as the
 * units it takes over get their owner there. BeginGame asks who is at war, which
 * SetupDiplomacyOnMapStarts enters. BeginOrResume then either sets the starting values or only
 * warns about what the save lacks.
 */
#include "battle/scene_start.h"

#include "base/log.h"
#include "base/numbers.h"
#include "battle/campaign.h"
#include "battle/nation/technology.h"
#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "core/players/roster.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "core/world/map.h"
#include "core/world/scenario_events.h"
#include "host/controls/markup.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/mods.h"
#include "ports/peers.h"

namespace {

using Players = std::vector<std::shared_ptr<Player>>;

Players& AllPlayers() {
    return GameData::Instance().listOfPlayers;
}
void Say(const char* text) {
    Dialogs::ShowMessage(Translate(text), 2);
}

}  // namespace

void DropUnkeptChanges() {
    const GameData& game = GameData::Instance();
    // In a game shared with others, or in iron man mode, changes to the mods that weren't kept are
    // dropped; otherwise they stay.
    const bool isShared = game.isPBEM || game.offlinePBEM || Peers::IsRealtimeMultiplayer();
    if (isShared || game.ironManMode) Log::Guard("Reading the mods anew", [] { Mods::DropUnkeptChanges(); });
}

void PrepareCatalogue() {
    auto& units = UnitClasses::now().listOfAllUnits;
    units = Utils::GetAllUnits(false);
    // Also classes of nations that have left: what is researched goes by this order.
    for (const auto& unit : units) unit->CalculateAndSetUnitPrice();
    // Stable, so classes of equal cost stay in the order in which GetAllUnits gives them and ties
    // don't shift the order of research.
    std::stable_sort(units.begin(), units.end(), [](auto& a, auto& b) { return a->Cost < b->Cost; });
}

namespace {

enum class Relation { None, Ally, Enemy };

// The order of the tests matters. The neutral Country is looked at before the factions: it is an
// enemy to whoever has a faction, and nothing to those without. Another country that merely has
// the neutral faction has no relation to anyone else. A nation counts as its own ally, so it ends
// up in its own set of allies.
Relation RelationByFaction(const Player& player, const Player& other) {
    const Symbol neutral = Player::DEFAULT_FACTION;
    if (player.Name == other.Name) return Relation::Ally;
    if (player.Country == neutral) return other.Faction == neutral ? Relation::None : Relation::Enemy;
    if (other.Country == neutral) return player.Faction == neutral ? Relation::None : Relation::Enemy;
    if (player.Faction == neutral || other.Faction == neutral) return Relation::None;
    return player.Faction == other.Faction ? Relation::Ally : Relation::Enemy;
}

// Enters a war or an alliance for both nations. If only one knew of a war, the other couldn't shoot back.
void Relate(Player& player, Player& other, std::optional<OrderedSet<Symbol>> Player::*relation) {
    (player.*relation)->insert(other.Name);
    // A set that doesn't exist yet is left alone. A nation further down the list that has neither
    // set enters the relation itself when the loop reaches it.
    if (other.*relation) (other.*relation)->insert(player.Name);
}

}  // namespace

void SetupDiplomacyOnMapStarts() {
    for (const auto& player : AllPlayers()) {
        if (!player->Truces) player->Truces.emplace();
        // Unset and empty differ: an empty set means that the nation is known to have no wars, and
        // is kept. ForgetRelations unsets both sets, so that the next run works them out from the
        // factions again.
        if (player->PlayersAtWar) continue;
        player->PlayersAtWar.emplace();
        // Known alliances without known wars are taken as they are. The nation keeps its empty set
        // of wars and isn't measured by faction in its own turn.
        if (player->AlliedPlayers) continue;
        player->AlliedPlayers.emplace();
        for (const auto& other : AllPlayers()) {
            const Relation relation = RelationByFaction(*player, *other);
            if (relation == Relation::Ally) Relate(*player, *other, &Player::AlliedPlayers);
            if (relation == Relation::Enemy) Relate(*player, *other, &Player::PlayersAtWar);
        }
    }
}

void ForgetRelations(Player& player) {
    player.PlayersAtWar.reset();
    player.AlliedPlayers.reset();
}

bool LoadPrevCampaignPlayers() {
    const std::optional<Players> veterans = TakeVeterans();
    // The answer says whether there were veterans, not whether they were handed over: after the
    // first turn it is still true, though nothing is changed.
    if (!veterans || GameData::Instance().map->turnCount != 1) return veterans.has_value();
    for (const auto& player : AllPlayers()) {
        if (player->IsComputer) continue;
        for (const auto& unit : player->ListOfUnits) unit->CategoryID = 0;  // veterans keep their numbers
        for (const auto& veteran : *veterans) {
            // Veterans are matched by country, and only to players who aren't computers. Where no
            // country matches, the player keeps what the scenario gave him.
            if (veteran->Country != player->Country) continue;
            for (const auto& unit : veteran->ListOfUnits) {
                if (!unit->IsCoreUnit) continue;
                if (Unit::IsIDTaken(unit->ID)) unit->GenerateNewID();  // all scenarios count from the same ID
                // The unit itself moves over, not a copy. Its owner isn't changed here;
                // PreparePlayers sets it for all units in the list.
                player->ListOfUnits.push_back(unit);
            }
            player->Rank = veteran->Rank;
            player->XP = veteran->XP;
            player->IncomeModifier = veteran->IncomeModifier;
            player->HighCommandPoints = veteran->HighCommandPoints;
            player->ListActivePolicies = veteran->ListActivePolicies;
        }
    }
    return true;
}

void PreparePlayers(Opening opening) {
    const bool hasResearch = Rules::now().research && !GameData::Instance().map->IsCampaign;
    for (const auto& player : AllPlayers()) {
        const bool isNew = !player->CurrentUnitsResearch;
        if (isNew) player->CurrentUnitsResearch.emplace();
        // Research is set up for a player who has none yet, and also for one with an empty list of
        // researched units when the rule applies.
        if (isNew || (hasResearch && player->ListOfUnitsResearched.empty())) {
            SetDefaultResearchPoints(*player, UnitClasses::now().listOfAllUnits);
        }
        player->SetupIdeology();
        if (opening == Opening::New) player->UnitCategoriesQuantity.clear();
        // Must be read before the next call, which may add categories and so hide that there were
        // none. A new game has just cleared them and always numbers its units; a resumed one does
        // so only if the save had no numbers.
        const bool hadNumbers = !player->UnitCategoriesQuantity.empty();
        player->CheckForMissingUnitsCategories();
        if (!hadNumbers) NumberUnits(*player);
        for (const auto& unit : player->ListOfUnits) {
            unit->OwnerPlayer = player.get();
            unit->OwnerName = player->Name;
            // In a resumed game a unit still in reserve gets no date here; in a new game all units
            // do.
            if (opening == Opening::New || !unit->IsReserve) unit->SetCommissionDate();
            unit->CalculateAndSetManpowerCost();
            if (unit->IsReserve) {
                Utils::UpdateUnitStatsOnTurnOne(*unit, opening);
                unit->SetDefaultAuthorizedRotation();
            }
            unit->SetUnitCustomName();
        }
    }
}

static void WarnIfModsDiffer(const GameData& game, const char* warning) {
    const auto mods = game.FindModSignatureMismatches();
    if (mods.empty()) return;
    const QString names = QStringList(mods.begin(), mods.end()).join(", ");
    Log::Warning("[MapGO] Mods differ from the save: " + names);
    // The names are escaped for the dialog only; the log above gets them plain.
    Dialogs::ShowMessage(Translate(warning) + Markup::Escape(names), Dialogs::kUntilRead);
}

void WarnIfModsDifferFromSave(const GameData& game) {
    const bool isShared = game.isPBEM || game.offlinePBEM;
    WarnIfModsDiffer(game, isShared ? "warning-mods content mismatch save" : "warning-save of other mods");
}

namespace {

// Tells the player that the save doesn't say whose turn it is: the next after the last known one goes on.
void TellOfLostTurn() {
    const GameData& game = GameData::Instance();
    const Symbol last = game.map->BackUpPlayerPlaying;
    Say("error-curr player is null");
    if (!last.isEmpty()) Say("info-loading player backup");
    Say(game.TryFindPlayerByName(last) ? "info-loaded player backup" : "error-could not load player backup");
}

void ResumeGame() {
    WarnIfModsDifferFromSave(GameData::Instance());
    if (std::ranges::none_of(AllPlayers(), &Player::IsPlaying)) TellOfLostTurn();
}

void BeginGame() {
    const Map& map = *GameData::Instance().map;
    if (GameData::Instance().HasUnknownNations())
        WarnIfModsDiffer(GameData::Instance(), "error-mods content mismatch");
    for (const auto& event : map.Events) event->ExecutionsLeft = event->MaxExecutions;
    // The check for an empty list comes first, as front() of an empty vector is undefined.
    if (!AllPlayers().empty() && std::ranges::none_of(AllPlayers(), &Player::IsPlayingFirst))
        AllPlayers().front()->IsPlayingFirst = true;
    for (const auto& player : AllPlayers()) {
        // Only a computer with exactly 0 points is helped: it starts with 100, while one with 5
        // keeps its 5.
        const bool isPoor =
            map.IsCampaign && Rules::now().policies && player->IsComputer && player->HighCommandPoints == 0;
        if (isPoor) player->HighCommandPoints = 100;
        // Neutral nations never attack, so a neutral person at war gets a faction of his own. A nation that
        // declares war gets one, too.
        const bool isAlone = player->Faction == Player::DEFAULT_FACTION && player->IsAtWar();
        if (isAlone && !player->IsComputer) player->Faction = player->Country;
        player->GameOutcome = GameOutcomes::NONE;
        // The modifier counts in tenths: 10 leaves the money as it is, 15 turns 1000 into 1500, 5
        // turns it into 500. It belongs to the beginning alone, since on each resume it would
        // scale the money once more. A modifier taken over from veterans counts here already.
        player->MoneyAmount =
            Truncate<int32_t>(float(player->IncomeModifier) / 10.0f * float(player->MoneyAmount));
        for (const auto& unit : player->ListOfUnits) unit->ActionPoints = 2;
    }
}

}  // namespace

void BeginOrResume(Opening opening) {
    opening == Opening::Resumed ? ResumeGame() : BeginGame();
}
