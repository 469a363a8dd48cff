#include "evening_judge.h"

#include "core/persistence/file_note.h"
#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "i18n/translate.h"
#include "online/records/utc.h"
#include "played_turn.h"

#include <QDirIterator>
#include <QRegularExpression>

#include <cstdio>

namespace {

constexpr int kMissesThem = 90;  // seconds that friends may sit in different rooms or lack their own nations
constexpr int kFindsRoom = 300;  // seconds until a friend should be in the others' room
constexpr int kComesToPlay = 400;  // seconds until a friend should be in a battle
constexpr int kKeepsPlace = 50;    // seconds that a friend who has left keeps his place at least
constexpr int kSleeps = 480;       // seconds that a battle waits at least for a friend who sleeps
constexpr int kLooksAround = 60;   // as kSleeps, in a lobby: the friend's last press may be a while ago
constexpr int kReadsNothing = 60;  // seconds that a friend may wait without a text that says for what
constexpr int kReadsOfLoss = 60;   // seconds until a friend should have read of what he has lost
constexpr int kSeesNations = 30;   // seconds until a lobby should show its nations

// Texts that tell a player that orders or turns are lost
constexpr const char* kLosses[] = {"info-order is void", "info-orders lost", "info-host went back"};

bool IsToldBy(const QStringList& read, const char* key) {
    static const QRegularExpression kPlaces(R"(\{\d\})");
    const QStringList parts = Translate(key).split(kPlaces);
    const QString longest = *std::ranges::max_element(parts, {}, &QString::size);
    return std::ranges::any_of(read, [&](const QString& text) { return text.contains(longest.trimmed()); });
}

}  // namespace

void EveningJudge::Begin(int evening) {
    evening_ = evening;
    now_ = 0;
    since_.clear();
    losses_.clear();
    stays_.clear();
}

void EveningJudge::Look(double now) {
    const double passed = now - std::exchange(now_, now);
    for (const Friend& one : friends_) {
        CountAwaited(one, passed);
        if (one.isAwake()) {
            LookAt(one);
        } else {
            std::erase_if(since_, [&](const auto& entry) { return entry.first.first == one.name; });
        }
    }
    std::erase_if(losses_, [this](const Loss& loss) {
        const bool knows =
            std::ranges::any_of(kLosses, [&](const char* key) { return IsToldBy(loss.whose->read, key); });
        if (!knows && now_ < loss.until) return false;
        if (!knows) Complain(*loss.whose, loss.what + " without a word");
        loss.whose->read.clear();
        return true;
    });
}

// --- Who owns which nation

QString EveningJudge::War::OwnOf(const QString& name) const {
    const auto own = std::ranges::find(owners, name, &std::pair<const QString, QString>::second);
    return own == owners.end() ? QString() : own->first;
}

// Notes who owns the nation: a friend owns the first that he leads and that nobody owns yet.
void EveningJudge::NoteLeader(const Friend& one) {
    War& war = wars_[one.now.war];
    war.people.insert(one.name);
    war.met[{one.name, one.plan.device}] = war.people;
    if (war.OwnOf(one.name).isEmpty()) war.owners.try_emplace(one.now.nation, one.name);
    for (const Friend& each : friends_) {
        if (each.now.room == one.now.room) war.known.insert(each.name);
    }
}

// The friend who leads the nation this evening, even if his program is down.
const Friend* EveningJudge::FindLeader(const QString& nation) const {
    const auto leads = [&](const Friend& one) { return one.program && one.now.nation == nation; };
    const auto found = std::ranges::find_if(friends_, leads);
    return found == friends_.end() ? nullptr : &*found;
}

bool EveningJudge::IsKept(const QString& nation, const Friend& from, const War& war) const {
    const Friend* const leader = FindLeader(nation);
    if (!leader) return false;
    const QString own = war.OwnOf(leader->name);
    const Friend* const standIn = own.isEmpty() ? nullptr : FindLeader(own);
    return own.isEmpty() || (standIn && standIn != &from);
}

bool EveningJudge::LacksFreeNation(const Friend& one, const War& war) const {
    const auto isNobodys = [&war](const QString& nation) { return !war.owners.contains(nation); };
    return std::ranges::none_of(one.now.open, isNobodys) &&
           std::ranges::any_of(war.nations, [&](auto& each) { return isNobodys(each) && !FindLeader(each); });
}

void EveningJudge::LookAt(const Friend& one) {
    const Whereabouts& now = one.now;
    if (now.place == Whereabouts::Battle && !now.nation.isEmpty()) {
        NoteLeader(one);
        lastWars_[one.name] = now.war;
    }
    const War& war = wars_[now.war];
    const auto others = [&](const auto& fits) {
        return std::ranges::any_of(friends_, [&](const Friend& other) {
            return &other != &one && other.isAwake() && std::invoke(fits, other);
        });
    };
    const auto playsElsewhere = [&](const Friend& other) {
        return now.war != 0 && other.now.war == now.war && other.now.room != now.room;
    };
    Bear(one, one.isInRoom() && others(playsElsewhere), kMissesThem, "is alone in a war that friends play");
    const auto plays = [&](const Friend& other) { return other.isInRoom() && !IsStranger(one, other); };
    Bear(one, !one.isInRoom() && others(plays), kFindsRoom, "can't get into the friends' room");
    const bool isSomebodyAsleep =  // a lobby waits for a sleeper
        std::ranges::any_of(friends_, [](const Friend& each) { return each.isHere() && each.now.isAsleep; });
    const bool couldPlay = others(&Friend::isHere) && !isSomebodyAsleep;
    const auto patienceOf = [](const Friend& each) { return each.plan.patience; };
    const int patience = patienceOf(*std::ranges::max_element(friends_, {}, patienceOf));
    Bear(one, couldPlay && now.place != Whereabouts::Battle, kComesToPlay + patience, "comes into no battle");
    const QString own = war.OwnOf(one.name);
    // After a return to an older save, each friend leads the nation that he led in it.
    const bool areBack = std::ranges::any_of(friends_, &Friend::wentBack);
    const bool wantsOwn = !own.isEmpty() && one.plan.nation == EveningPlan::Own && !areBack;
    const bool lacksOwn = wantsOwn && now.nation != own && !IsKept(own, one, war);
    const bool isOpen = std::ranges::find(now.open, own) != now.open.end();
    Bear(one, one.isInRoom() && lacksOwn && !isOpen, kMissesThem, "can't have his own nation");
    const bool isNew = now.place == Whereabouts::Lobby && now.war != 0 && !war.known.contains(one.name);
    Bear(one, isNew && now.nation.isEmpty() && LacksFreeNation(one, war), kSeesNations,
         "finds no nation that is nobody's");
    if (isNew && war.isLocked && !stays_[one.name].hasTyped)
        Complain(one, "comes into a locked room without its password");
    Bear(one, now.isIdle && now.waits.isEmpty(), kReadsNothing, "waits, and reads nowhere for what");
}

// Counts how long others wait for the friend in the battle that he has left, or before it in the lobby.
void EveningJudge::CountAwaited(const Friend& one, double passed) {
    Stay& stay = stays_[one.name];
    const bool isInBattle = one.now.place == Whereabouts::Battle;
    stay.hasSlept |= one.now.isAsleep;
    if (!one.now.room.isEmpty() && (isInBattle || !stay.hasPlayed)) stay.room = one.now.room;
    stay.hasPlayed |= isInBattle;
    if (stay.room.isEmpty()) return;
    const bool isAwaited = std::ranges::any_of(friends_, [&](const Friend& other) {
        return &other != &one && other.isHere() && other.now.room == stay.room;
    });
    const bool isThere = one.isAwake() && one.now.room == stay.room;
    if (std::exchange(stay.isThere, isThere) && !isThere) {
        stay.awaited = 0;
        stay.hasLeftAfterTurn |= one.now.ended > 0;
        stay.hasLeft |= stay.hasPlayed;
    }
    if (!isThere && isAwaited) stay.awaited += passed;
    const bool isSentOut = one.isHere() && one.now.isAsleep && one.now.room.isEmpty();
    if (!isSentOut) return;
    if (stay.awaited < (stay.hasPlayed ? kSleeps : kLooksAround))
        Complain(one,
                 QString("has lost the room, though others have waited for %1 s").arg(int(stay.awaited)));
    stay.room.clear();
}

void EveningJudge::NoteText(const Friend& reader, const QString& text) {
    const auto complain = [this](const Friend& one, const char* what) {
        const double awaited = stays_[one.name].awaited;
        if (awaited < kKeepsPlace)
            Complain(one, QString("%1, though others have waited for %2 s").arg(what).arg(int(awaited)));
    };
    const Stay& stay = stays_[reader.name];
    // "Anna is still away, so the computer has taken over."
    const QString isLost = Translate("info-room place lost").section("{0}", 1);
    for (const Friend& one : friends_) {
        if (text.contains(one.name + isLost)) complain(one, "has lost his place");
    }
    if (IsToldBy({text}, "info-was away") && !stay.hasSlept) Complain(reader, "is sent out while he waits");
    if (IsToldBy({text}, "error-room full")) Complain(reader, "reads that the room is full");
    // The first news of an evening also tell of earlier evenings, unless the war has begun tonight.
    const bool isOfTonight = stay.hasLeftAfterTurn || wars_[lastWars_[reader.name]].begun == evening_;
    const QString isPlayed = Translate("notif-played by computer").section("{0}", 0, 0);
    if (text.startsWith(isPlayed) && isOfTonight && stay.hasLeft)
        complain(reader, "has lost a turn to the computer");
}

// A friend needs no password for his own war's room, if the devices in it have met him in that war.
void EveningJudge::NotePassword(const Friend& one) {
    stays_[one.name].hasTyped = true;
    int known = 0, unknown = 0;
    for (const Friend& other : friends_) {
        if (&other == &one || !other.isAwake() || !other.isInRoom()) continue;
        const bool knowsHim = wars_[other.now.war].met[{other.name, other.plan.device}].contains(one.name);
        ++(knowsHim ? known : unknown);
    }
    if (known > 0 && unknown == 0) Complain(one, "is asked for the password of his own war");
}

bool EveningJudge::IsStranger(const Friend& one, const Friend& other) const {
    const auto war = wars_.find(other.now.war);
    return other.now.place == Whereabouts::Battle &&
           (war == wars_.end() || !war->second.people.contains(one.name));
}

void EveningJudge::Bear(const Friend& one, bool isSo, int seconds, const char* fault) {
    const std::pair key(one.name, QString(fault));
    if (!isSo) return void(since_.erase(key));
    if (now_ - since_.try_emplace(key, now_).first->second > seconds) Complain(one, fault);
}

void EveningJudge::Complain(const Friend& one, const QString& fault) {
    if (!told_.emplace(evening_, one.name + ' ' + fault).second) return;
    std::printf("FAULT in evening %d: %s %s\n", evening_, qPrintable(one.name), qPrintable(fault));
    constexpr int kLast = 12;
    for (const Friend& each : friends_) {
        for (const QString& deed : each.deeds.last(std::min<qsizetype>(kLast, each.deeds.size())))
            std::printf("    %s\n", qPrintable(deed));
    }
    std::fflush(stdout);
}

int EveningJudge::CountOf(int evening) const {
    return int(std::ranges::count(told_, evening, &std::pair<int, QString>::first));
}

// --- A battle goes on from where each friend has left it

// Reads the last save that was written before the battle opened. An older file may hold a later turn, if the
// friends went back since.
EveningJudge::Save EveningJudge::ReadLatest(const QString& folder, const FoundBattle& before) {
    QFileInfo latest;
    int turn = 0;
    QDirIterator files(folder, {"*.sav"}, QDir::Files, QDirIterator::Subdirectories);
    while (files.hasNext()) {
        const QFileInfo file = files.nextFileInfo();
        const auto note = FileNote::Read(file.filePath());
        if (!note || note->war != before.war || !note->isOfRoom) continue;
        if (file.lastModified() > FromUtc(before.opened)) continue;
        if (latest.isFile() && file.lastModified() < latest.lastModified()) continue;
        latest = file;
        turn = note->turn;
    }
    Save save{.turn = turn};
    if (turn == 0) return save;
    const auto game = Utils::ReadGame(latest.filePath());
    for (const auto& nation : game->listOfPlayers) {
        for (const auto& unit : nation->ListOfUnits)
            save.orders[unit->ID] = TimeOfOrder(unit->ForcedCustomName);
    }
    return save;
}

void EveningJudge::Compare(Friend& one, const FoundBattle& found, const QString& saves) {
    War& war = wars_[latest_ = found.war];
    if (war.begun == 0) {
        war.begun = evening_;
        war.scenario = found.scenario;
        war.rules = found.rules;
        war.isLocked = std::ranges::any_of(friends_, &Friend::hasLocked);
    }
    war.nations = found.nations;
    if (found.rules != war.rules)
        Complain(one, QString("finds other rules than before: %1; not %2").arg(found.rules, war.rules));
    const bool expectsNewWar = std::exchange(one.beginsAnew, false) && !one.wentBack;
    if (expectsNewWar && one.now.host == one.name && war.begun < evening_)
        Complain(one, "has begun anew, and finds a war of before");
    const Save own = ReadLatest(saves, found);
    int lost = 0;
    for (const QString& unit : found.units) {
        const auto known = own.orders.find(unit.section(' ', 0, 0).toInt());
        const QString name = unit.section(' ', 1);
        lost += known != own.orders.end() && name != kNameOfPlans && TimeOfOrder(name) < known->second;
    }
    const int turns = own.turn - found.turn;
    if ((turns <= 0 && lost == 0) || (one.wentBack && one.now.host == one.name)) return one.read.clear();
    losses_.push_back({&one, QString("has lost %1 turns and %2 orders").arg(std::max(0, turns)).arg(lost),
                       now_ + kReadsOfLoss});
}
