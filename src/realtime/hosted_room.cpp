/*
 * Turns a game into the properties by which its room is described, and reads such properties back
 * for the lobby and the menus. Describe builds the whole set for a new room, and DescribeAnew
 * sends the set again for a room that stands already. KeepOffers goes the other way and copies the
 * room's rules and nations into a game, so it has to run before DescribeAnew if the room's
 * arrangements are to last. NationsOf joins the nations with the members who have chosen them, and
 * CanStart builds on it. No state is held here: the room itself belongs to RoomClient.
 */
#include "realtime/hosted_room.h"

#include "base/hash.h"
#include "base/random.h"
#include "core/content/shipped_files.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/settings/player_settings.h"
#include "core/world/map.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"
#include "mods/mods_manager.h"
#include "online/client/service_base.h"
#include "online/records/json.h"
#include "realtime/room_game.h"

#include <QJsonArray>

#include <utility>

using namespace RoomProperties;

// The game's rules without those that its scenario switches off.
static GameSettings RulesIn(const GameData& game) {
    // The copy is changed, so the game keeps its own settings. &= can only switch a rule off: one
    // that is off already stays off, whatever the scenario says.
    GameSettings rules = game.gameSettings;
    rules.manpower &= !game.map->DisableManpower;
    rules.research &= !game.map->DisableResearch;
    rules.upkeep &= !game.map->DisableUpkeep;
    return rules;
}

// One entry a line, since MayPlay splits the signatures at the line breaks again.
static QString Lines(const std::vector<QString>& list) {
    return QStringList(list.begin(), list.end()).join('\n');
}

// The number by which friends find the room of their war. 0 for a new war, and for one that this player
// hasn't played.
static int NumberOfWar(const GameData& game) {
    const QJsonObject friends = RoomGame::DescribePeople(game);
    const bool isHis = friends.contains(PlayerSettings::Instance().UserId.toString(QUuid::WithoutBraces));
    return isHis && game.map->HasBegun() ? game.map->WarNumber() : 0;
}

// The turn isn't compared, so that another save of the same war passes. For a new war both numbers
// are 0, and the scenario's name alone decides.
bool HostedRoom::IsOffered(const GameData& game, const RoomClient::Room& room) {
    return room.properties[SCENARIO].toString() == game.map->ScenarioName && room.war == NumberOfWar(game);
}

RoomClient::Wishes HostedRoom::Describe(const GameData& game) {
    // The three lists run parallel: place i of each belongs to the same nation, and NationsOf
    // joins them by that index. So every nation must add one entry to each list.
    QJsonArray names, countries, computers;
    QString first;
    int people = 0;
    for (const auto& nation : game.listOfPlayers) {
        names.append(nation->Name.text());
        countries.append(nation->FamiliarName().text());
        const bool isOpen = RoomGame::IsOpen(*nation, game);
        computers.append(!isOpen);
        people += isOpen;
        // The room names one nation only: if several are marked, the first in the game's list
        // wins.
        if (nation->IsPlayingFirst && first.isEmpty()) first = nation->Name.text();
    }
    // A player reads the listed part before he joins. It therefore has the salt, with which
    // Meeting::Enter hashes what he types, while the password itself goes inside.
    QJsonObject listed{{SCENARIO, game.map->ScenarioName},
                       {DESCRIPTION, game.roomDescription},
                       {MODS, Lines(ModBase::GameplayMods())},
                       {MODS_SIGNATURES, Lines(ModsManager::GetGameplayModSignatures())},
                       {GAME_SETTINGS, QString::fromUtf8(ToJson(RulesIn(game)))},
                       {CATALOGUES, HashOfShippedCatalogues()},
                       {SALT, QString::fromLatin1(SaltOf(game.roomPassword).toHex())}};
    // The random number makes it unlikely that two rooms get the same name. The places follow the
    // nations open to people, within the limits: 1 gives 2, 5 gives 5, and 20 gives 16.
    return {.name = PlayerSettings::Instance().Username + QString::number(Random::looks().range(0, 999'999)),
            .password = game.roomPassword,
            .most = std::clamp(people, MIN_PLAYERS, MAX_PLAYERS),
            .listed = listed,
            .inside = {{PLAYERS, names},
                       {COUNTRIES, countries},
                       {AIS, computers},
                       {FIRST, first},
                       {WAR, NumberOfWar(game)},
                       {TURN, game.map->HasBegun() ? game.map->turnCount : 0},
                       {EVENINGS,
                        QJsonArray::fromStringList(QStringList(game.evenings.begin(), game.evenings.end()))},
                       {PEOPLE, RoomGame::DescribePeople(game)},
                       {PASSWORD, game.roomPassword}}};
}

// Tells the service what the room plays now: a player who comes back later finds it in the list by that.
void HostedRoom::DescribeAnew(const GameData& game) {
    RoomClient& rooms = *RoomClient::Instance;
    if (!rooms.isMaster()) return;
    // Of the wishes only the two sets of properties are sent; the name and the number of places go
    // unused.
    const auto wishes = Describe(game);
    QJsonObject properties = wishes.inside;
    // Replaces the people that Describe has written, because Describe sees the game alone and
    // doesn't know whom the room has removed.
    properties[PEOPLE] = RoomGame::DescribePeople(game, rooms.room()->removed);
    Merge(properties, wishes.listed);
    rooms.SetRoomProperties(properties);
}

// This device must be in a room. The rules offered there have passed through RulesIn, so what the
// scenario switches off is off in the game's own settings afterwards.
void HostedRoom::KeepOffers(GameData& game) {
    const RoomClient::Room& room = *RoomClient::Instance->room();
    FromJson(room.properties[GAME_SETTINGS].toString().toUtf8(), game.gameSettings);
    game.roomPassword = room.properties[PASSWORD].toString();
    game.roomDescription = room.properties[DESCRIPTION].toString();
    for (const Nation& offered : NationsOf(room)) {
        // Nations are matched by name; one that this game lacks is skipped.
        Player* const nation = game.TryFindPlayerByName(offered.name);
        if (!nation) continue;
        // Only a nation of friends takes the computer mark from the room. The mark for playing
        // first is set on each nation found, which also clears it where the save had it on
        // another.
        if (game.IsOfFriends(*nation)) nation->IsComputer = offered.isComputer;
        nation->IsPlayingFirst = offered.playsFirst;
    }
}

// Also strikes the member from the people of the war: else the others would wait for him, and he could come
// back on the next evening.
void HostedRoom::Kick(int number) {
    RoomClient& rooms = *RoomClient::Instance;
    if (!rooms.isMaster() || !rooms.room()->members.contains(number)) return;
    QJsonObject people = rooms.room()->properties[PEOPLE].toObject();
    // The id is looked up, and the people are sent, while the member still sits in the room.
    const QString id = rooms.room()->members.at(number).id.toString(QUuid::WithoutBraces);
    // Without the test, the assignment would add an entry for a member who doesn't belong to the
    // war.
    if (people.contains(id)) people[id] = QJsonObject();
    rooms.SetRoomProperties({{PEOPLE, people}});
    rooms.Kick(number);
}

// Meeting::HearOffer compares this with the offer before, and a difference sets the member back to
// not ready. Turn, description and people are left out, so a change in those alone doesn't count.
QJsonObject HostedRoom::OfferOf(const RoomClient::Room& room) {
    QJsonObject offer;
    for (const char* key : {SCENARIO, GAME_SETTINGS, MODS_SIGNATURES, CATALOGUES, PLAYERS, AIS, WAR, SCENE})
        offer[key] = room.properties[key];
    return offer;
}

QString HostedRoom::BattleIn(const RoomClient::Room& room) {
    const QString scenario = LocalizedScenario(room.properties[SCENARIO].toString());
    const int turn = room.properties[TURN].toInt();
    // The turn is filled in before the scenario, so that a scenario name containing {1} would stay
    // as it is.
    return turn == 0 ? scenario
                     : Translate("txt-battle and turn")
                           .replace("{1}", QString::number(turn))
                           .replace("{0}", scenario);
}

QString HostedRoom::RulesOf(const QJsonObject& properties) {
    GameSettings rules;
    // Rules that can't be read give an empty text, not a list of default values.
    if (!FromJson(properties[GAME_SETTINGS].toString().toUtf8(), rules)) return {};
    const auto written = [](bool isOn) { return Translate(isOn ? "btn-yes" : "btn-no"); };
    // The player reads the lines in this order. The winter damage is written as a factor: 2
    // becomes x2.
    const std::pair<const char*, QString> lines[] = {
        {"tggl-fog of war", written(rules.fogOfWar)},
        {"tggl-zone of control", written(rules.zoneOfControl)},
        {"tggl-upkeep", written(rules.upkeep)},
        {"tggl-policies", written(rules.policies)},
        {"tggl-manpower", written(rules.manpower)},
        {"tggl-units production time", written(rules.productionTakesTime)},
        {"tggl-realistic supplies", written(rules.complexSupplies)},
        {"tggl-research", written(rules.research)},
        {"tggl-unlimited supplies", written(rules.infiniteAmmoAndFuel)},
        {"tggl-morale", written(rules.morale)},
        {"tggl-partisans", written(rules.partisans)},
        {"txt-winter damage modifier", 'x' + QString::number(rules.winterDamage)},
        {"txt-AI difficulty", QString::number(rules.difficulty)},
        {"tggl-one more tile planes", written(rules.planeMoveAfterAttack)},
        {"tggl-overrun", written(rules.overrun)},
    };
    QStringList text;
    for (const auto& [key, value] : lines) text << Captioned(Translate(key), value);
    return text.join('\n');
}

bool HostedRoom::MayPlay(const QJsonObject& properties) {
    // Without SkipEmptyParts a room without mods would yield one empty signature instead of none.
    const QStringList signatures = properties[MODS_SIGNATURES].toString().split('\n', Qt::SkipEmptyParts);
    const auto others = ModsManager::FindModSignatureMismatches({signatures.begin(), signatures.end()});
    const QString names = JoinNames(QStringList(others.begin(), others.end()));
    const QString catalogues = properties[CATALOGUES].toString();  // older programs don't tell them
    // The player reads one message at most: other catalogues are mentioned only if the mods match.
    // A room that tells no catalogues passes.
    if (!others.empty()) {
        Log::Info("[RealtimeMenu] Mods don't match the room's: " + names);
        ShowText("error-mods content mismatch", names);
    } else if (!catalogues.isEmpty() && catalogues != HashOfShippedCatalogues()) {
        ShowText("error-other catalogues");
    } else {
        return true;
    }
    return false;
}

// Empty if the nation's own player is in the room, even if he leads another nation now, or if
// everyone who had it has surrendered.
static QString FindAbsent(const QString& nation, const RoomClient::Room& room) {
    const auto isHere = [&](const auto& one) { return room.OwnNationOf(one.second) == nation; };
    if (std::ranges::any_of(room.members, isHere)) return {};
    for (const auto& [account, person] : room.people) {
        if (person.nation == nation && !person.hasSurrendered) return person.name;
    }
    return {};
}

std::vector<HostedRoom::Nation> HostedRoom::NationsOf(const RoomClient::Room& room) {
    std::vector<Nation> nations;
    // The names set the length. An entry missing from the other two lists reads as an empty
    // country, or as a nation that isn't a computer's.
    const QJsonArray names = room.properties[PLAYERS].toArray(),
                     countries = room.properties[COUNTRIES].toArray(),
                     computers = room.properties[AIS].toArray();
    for (qsizetype i = 0; i < names.size(); ++i) {
        Nation nation{.name = names[i].toString(),
                      .country = countries[i].toString(),
                      .isComputer = computers[i].toBool()};
        nation.playsFirst = nation.name == room.properties[FIRST].toString();
        for (const auto& [number, member] : room.members) {
            if (nation.isComputer || member.nation != nation.name) continue;
            // If several have chosen the nation, it goes to its own player, else to the first of them.
            const bool isOwn = room.OwnNationOf(member) == nation.name;
            // The pointer leads into room.members, so the result must not outlive the room or a
            // change of its members. Say members 1 and 2 have both chosen a nation that is 2's
            // own: 1 gets it first, then 2 replaces him. If it is 1's own, 2 changes nothing.
            if (!nation.player || isOwn) nation.player = &member;
        }
        // A member who hasn't chosen anything yet doesn't count as having left his nation.
        const auto hasLeftIt = [&](const auto& one) {
            return !one.second.nation.isEmpty() && room.OwnNationOf(one.second) == nation.name;
        };
        nation.isLeft = !nation.player && std::ranges::any_of(room.members, hasLeftIt);
        // Never filled together with isLeft: that needs the nation's own player in the room, and
        // then FindAbsent finds nobody absent.
        if (!nation.isComputer && !nation.player) nation.absent = FindAbsent(nation.name, room);
        nations.push_back(nation);
    }
    return nations;
}

// A nation has one player at most, so the last count equals the number of members only if each
// leads a nation of his own. If two of three members have chosen the same one, two nations are
// led, and the battle can't start.
bool HostedRoom::CanStart(const RoomClient::Room& room) {
    const auto isHere = [](const auto& member) { return member.second.isHere; };
    const auto isReady = [](const auto& member) { return member.second.isReady; };
    const auto leads = [](const Nation& nation) { return nation.player != nullptr; };
    return std::ranges::count_if(room.members, isHere) >= MIN_PLAYERS &&
           std::ranges::all_of(room.members, isReady) &&
           std::ranges::count_if(NationsOf(room), leads) == std::ssize(room.members);
}
