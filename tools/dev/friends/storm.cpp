// Friends with bad lines, old machines and little patience, at a service that falls over. In the end all
// players must have the same war, and no order may be missing that had reached the others.
#include "command.h"
#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "payday.h"
#include "played_turn.h"
#include "seat.h"
#include "table.h"

#include <QDateTime>
#include <QDeadlineTimer>

#include <csignal>
#include <cstdio>
#include <random>
#include <set>

namespace {

constexpr int kCalm = 150;  // seconds in which all must find together, after the storm

class Storm {
  public:
    Storm(const QString& scenario, int people, unsigned seed, bool isRoomLasting)
        : payday_(scenario), table_(payday_.path(), people), dice_(seed), isRoomLasting_(isRoomLasting) {
        table_.onWord = [this](Table::Program& program, const QString& line) { Hear(program, line); };
        static constexpr const char* kNames[] = {"Anna", "Mika", "Olga", "Jonas"};
        for (int i = 0; i < people; ++i)
            Sit(kNames[i], table_.nations()[i], i == 1 ? kHost : kGuest);  // a guest has the first turn
    }

    int Blow(int seconds) {
        if (!table_.PlayUntil(1)) return 1;
        const auto sometime = [&] { return QDeadlineTimer(qint64(Below(size_t(seconds) * 700))); };
        kills_ = sometime();
        const QDeadlineTimer falls = sometime(), goHome = sometime();
        const QDeadlineTimer end(seconds * 1000), latest(seconds * 2000);
        while (!end.hasExpired() || (!hasKilled_ && !latest.hasExpired())) {
            const bool canEnd = !isRoomLasting_ && !inBattle_.empty();
            if (canEnd && falls.hasExpired() && !hasServiceFallen_) {
                LetServiceFall();
            } else if (canEnd && goHome.hasExpired() && !hasEveningEnded_) {
                EndEvening();
            } else {
                Trouble();
            }
            table_.Wait(0.5 + Below(50) / 10.0);
        }
        isOver_ = true;
        table_.Say("the storm is over");
        for (const auto& program : table_.programs) program->cable.Slow(Cable::kFree);
        for (auto& [name, player] : players_) {
            if (!player.program->isRunning() && !player.hasLeft) Return(player);
        }
        for (const auto& program : table_.programs) Tell(*program, kRest);
        const bool isCalm = table_.WaitUntil([this] { return HaveAllRested(); }, kCalm);
        if (!isCalm) table_.Say("it doesn't go on");
        return Judge() || !isCalm;
    }

  private:
    struct Player {
        QString name, nation;
        Table::Program* program = nullptr;  // the latest; older ones may still run
        int device = 1;
        bool hasLeft = false;
    };
    struct Order {
        int unit = 0;
        QString name;
        bool isVoid = false;  // the player has read that this order is void
    };

    size_t Below(size_t end) { return dice_() % end; }

    void Sit(const QString& name, const QString& nation, const char* role) {
        players_[name] = {name, nation, &table_.Seat(name, nation, role)};
    }
    // The player sits down at a new program: at another device if the old one still runs.
    void Return(Player& player) {
        if (player.program->isRunning()) {
            mayBeOut_.insert(player.name);  // the old program may reconnect, and take his seat
            ++player.device;
        }
        Abandon(*player.program, kAway);
        player.program = &table_.Seat(player.name, player.nation, kReturns, player.device);
    }
    void Abandon(Table::Program& program, const char* word) {
        Tell(program, word);
        program.isGone = true;
        Forget(program);
    }
    static void Tell(Table::Program& program, const QByteArray& word) { program.process.write(word + '\n'); }

    void Trouble() {
        auto player = std::next(players_.begin(), ptrdiff_t(Below(players_.size())));
        Player& one = player->second;
        if (one.hasLeft) return;
        const auto say = [&](const char* what) { table_.Say(one.name + ' ' + what); };
        if (!one.program->isRunning()) {
            say("starts the program again");
            return Return(one);
        }
        Cable& cable = one.program->cable;
        if (!cable.isFree() && Below(3)) {
            say("has a good line again");
            return cable.Slow(Cable::kFree);
        }
        // When no other running program has the war, this player's program mustn't be killed.
        const bool isNeeded = std::ranges::none_of(players_, [&](const auto& entry) {
            const Player& other = entry.second;
            return &other != &one && !other.hasLeft && other.program->isRunning() &&
                   inBattle_.contains(other.program);
        });
        const bool mustFall = !isNeeded && !hasKilled_ && kills_.hasExpired();
        const size_t what = mustFall ? 13 : Below(isNeeded ? 13 : 19);
        if (what < 9) {
            static constexpr std::pair<const char*, Cable::Pace> kLines[] = {
                {"has a line that hangs", Cable::kHangs},
                {"has a line that trickles", Cable::kTrickles},
                {"has a line that lags", Cable::kLags}};
            const auto& [words, pace] = kLines[what % 3];
            say(words);
            cable.Slow(pace);
        } else if (what < 12) {
            say("loses the line");
            cable.Break();
        } else if (what == 12) {
            say("has a program that hangs");
            Hang(one.program->process);
        } else if (what == 13) {
            say("has a program that is killed");
            hasKilled_ = true;
            table_.Kill(*one.program);
            Forget(*one.program);
        } else if (what == 14) {
            say("goes on at another device");
            Return(one);
        } else if (what < 17) {
            say("leaves by the menu, and comes back");
            GoHome(one, Below(8));
        } else {
            ChangeCompany(one);
        }
    }
    void Hang(QProcess& process) {
        const auto tell = [&process](int signal) {
            if (process.processId() > 0) kill(pid_t(process.processId()), signal);
        };
        tell(SIGSTOP);
        QTimer::singleShot(int(Below(20'000)), &process, [tell] { tell(SIGCONT); });
    }
    void GoHome(Player& one, size_t seconds) {
        inBattle_.erase(one.program);
        Tell(*one.program, kMenu + QByteArray(" ") + QByteArray::number(qulonglong(seconds)));
    }
    // All leave for so long that none of their seats waits any more. They come back one after the other, but
    // soon enough that the first doesn't begin without the last, who may have the latest save.
    void EndEvening() {
        table_.Say("all go home, until another day");
        hasEveningEnded_ = true;
        for (auto& [name, player] : players_) {
            player.program->cable.Slow(Cable::kFree);
            if (!player.program->isRunning()) Return(player);
            if (!player.hasLeft) GoHome(player, 40 + Below(10));
        }
        table_.Wait(40);
    }
    // Somebody comes to watch, or a player leaves for good: each happens once at most.
    void ChangeCompany(Player& one) {
        if (!players_.contains("Vera")) {
            table_.Say("Vera comes to watch");
            Sit("Vera", "", kReturns);
        } else if (!std::exchange(hasSomebodyLeft_, true)) {
            table_.Say(one.name + " leaves for good");
            one.hasLeft = true;
            // On all his devices: the others would wait for one that stays.
            for (const auto& program : table_.programs) {
                if (program->name == one.name) Abandon(*program, kLeave);
            }
        }
    }
    void LetServiceFall() {
        hasServiceFallen_ = true;
        table_.Say("the service is killed, and started again");
        table_.RestartService();
        for (auto& [program, orders] : orders_) gone_ += int(std::exchange(orders, {}).size());
        // What the killed service told a program in its last seconds may have reached nobody else.
        const qint64 since = QDateTime::currentMSecsSinceEpoch() - 5000;
        std::erase_if(names_, [&](const auto& one) { return TimeOfOrder(one.second) > since; });
        wars_.clear();
        for (const auto& [name, player] : players_) mayBeOut_.insert(name);
        callsBefore_ += std::exchange(calls_, 0);
    }
    // Counts the program's orders that the room hasn't sent back as gone: nobody else may know them.
    void Forget(Table::Program& program) {
        program.round = 0;
        gone_ += int(std::exchange(orders_[&program], {}).size());
    }

    // Breaks the line of a host who tells what events have done. The news may still be on its way, or all
    // others have heard it and the host doesn't know.
    void CutNews(Table::Program& program, int size) {
        if (isOver_ || !program.cable.isFree() || Below(size ? 2 : 10)) return;
        table_.Say(program.name + "'s line breaks while he tells events");
        ++cuts_;
        program.cable.Slow(Cable::kLags);
        QTimer::singleShot(int(Below(2000)), &program.process, [&cable = program.cable] {
            cable.Break();
            cable.Slow(Cable::kFree);
        });
    }

    void Hear(Table::Program& program, const QString& line) {
        const QString word = line.section(' ', 0, 0), name = line.section(' ', 2);
        const int unit = line.section(' ', 1, 1).toInt();
        std::vector<Order>& open = orders_[&program];
        if (word == kOpens) inBattle_.insert(&program);
        if (players_[program.name].hasLeft || program.isGone) return;
        if (word == kOrders) {
            open.push_back({unit, name});
            ++given_;
        } else if (word == kIsHeard) {
            std::erase_if(open, [&](const Order& order) { return order.name == name; });
            names_[unit] = name;
        } else if (word == kIsAtWar) {
            wars_.insert(line.section(' ', 1));
        } else if (word == kIsVoid) {
            for (Order& order : open) order.isVoid = true;
        } else if (word == kIsUndone) {
            const auto isUndone = [&](const QString& order) {
                return TimeOfOrder(order) < line.section(' ', 1).toLongLong();
            };
            for (Order& order : open) order.isVoid |= isUndone(order.name);
            std::erase_if(names_, [&](const auto& one) {
                return one.second.startsWith(program.name + ' ') && isUndone(one.second);
            });
        } else if (word == kTurn) {
            calls_ = std::max(calls_, line.section(' ', 2, 2).section(':', 1).toInt());
        } else if (word == kTells) {
            CutNews(program, unit);
        } else if (word == kIsOut) {
            table_.Say(program.name + " is out of the battle");
            inBattle_.erase(&program);
            Forget(program);
            outs_ += mayBeOut_.erase(program.name) == 0;
        }
    }

    // Whether all have played two rounds since the last order, or a program has ended, as at the war's end.
    bool HaveAllRested() {
        int last = 0;
        for (const auto& program : table_.programs) last = std::max(last, program->round);
        if (!restsFrom_) restsFrom_ = last;
        const auto hasEnded = [](const auto& entry) {
            return !entry.second.hasLeft && !entry.second.program->isRunning();
        };
        const auto hasRested = [this](const auto& entry) {  // who only watches may find the room full
            const Player& player = entry.second;
            return player.hasLeft || player.nation.isEmpty() || player.program->round > restsFrom_ + 1;
        };
        const bool isDecided = std::ranges::any_of(players_, hasEnded);
        if (isDecided) table_.Say("the war is decided");
        return isDecided || std::ranges::all_of(players_, hasRested);
    }

    int Judge() {
        int faults = table_.Judge(), lost = 0, isVoid = 0;
        const auto& last = **std::ranges::max_element(table_.programs, {}, &Table::Program::round);
        const auto game =
            last.round ? Utils::ReadGame(qEnvironmentVariable(kStates) + '/' + last.lastGame) : nullptr;
        for (const auto& [program, orders] : orders_) {
            for (const Order& order : orders) {
                isVoid += order.isVoid;
                // A player who was in the menu when the room sent his order back has missed that, but finds
                // the order in the others' game.
                if (order.isVoid || (game && !FindWhoLacks(*game, order.unit, order.name))) continue;
                ++lost;
                std::printf("LOST: \"%s\"\n", qPrintable(order.name));
            }
        }
        const int undone = game ? CountUndone(*game) : 0;
        const int wrongEvents = game ? payday_.CountFaults(*game, wars_) : 0;
        std::printf(
            "%d calls; %d orders: %d void, %d gone with a device or the service, %d LOST, %d UNDONE; "
            "%d cuts while events were told, %d wars declared, %d WRONG events; %d OUT of the battle\n",
            callsBefore_ + calls_, given_, isVoid, gone_, lost, undone, cuts_, int(wars_.size()), wrongEvents,
            outs_);
        return faults + lost + undone + wrongEvents + outs_;
    }

    // The unit, if it has neither that name nor a later one
    static const Unit* FindWhoLacks(const GameData& game, int number, const QString& name) {
        for (const auto& nation : game.listOfPlayers) {
            for (const auto& unit : nation->ListOfUnits) {
                const QString& now = unit->ForcedCustomName;
                if (unit->ID == number && now != kNameOfPlans && TimeOfOrder(now) < TimeOfOrder(name))
                    return unit.get();
            }
        }
        return nullptr;
    }

    // Counts orders that all had heard and that are undone: the unit has lost the name that came with the
    // order.
    int CountUndone(const GameData& game) {
        int undone = 0;
        for (const auto& [number, name] : names_) {
            const Unit* const unit = FindWhoLacks(game, number, name);
            if (!unit) continue;
            std::printf("UNDONE: unit %d, \"%s\", is called \"%s\"\n", number, qPrintable(name),
                        qPrintable(unit->ForcedCustomName));
            ++undone;
        }
        return undone;
    }

    const Payday payday_;
    Table table_;
    std::mt19937 dice_;
    const bool isRoomLasting_;
    std::map<QString, Player> players_;
    std::map<const Table::Program*, std::vector<Order>> orders_;  // orders that the room hasn't sent back
    std::set<const Table::Program*> inBattle_;
    std::set<QString> mayBeOut_;    // players who may once be put out: see Return and LetServiceFall
    std::map<int, QString> names_;  // units' names that the room has sent to all
    std::set<QString> wars_;        // wars that people have declared, such as "Finland|Sweden"
    int calls_ = 0, callsBefore_ = 0, given_ = 0, gone_ = 0, outs_ = 0, restsFrom_ = 0, cuts_ = 0;
    bool isOver_ = false;
    QDeadlineTimer kills_;  // when it expires a program is killed, unless one has been before
    bool hasKilled_ = false, hasServiceFallen_ = false, hasEveningEnded_ = false, hasSomebodyLeft_ = false;
};

int BlowStorm(const QCommandLineParser& given) {
    const QString seed = given.value("seed");
    qputenv(kDice, seed.toUtf8());
    Storm storm(given.positionalArguments().value(0, "Winter War 1939"), given.value("players").toInt(),
                seed.toUInt(), given.isSet("lasting"));
    return storm.Blow(given.value("seconds").toInt()) ? 1 : 0;
}

const DevCommand kStorm(
    {.name = "storm",
     .what = "a room of real programs in trouble: lines hang, trickle and break, best of all while the host "
             "tells what his events do, programs and the service are killed, people come, go, change their "
             "devices and meet again on another day",
     .words = {{"[SCENARIO]", "or a save (Winter War 1939)"}},
     .options = {{"seed", "other ones, other troubles", "n", "1"},
                 {"players", "2 to 4", "n", "3"},
                 {"seconds", "of trouble", "n", "75"},
                 {"lasting", "one room to the end: nobody goes home, and the service isn't killed"}},
     .run = BlowStorm});

}  // namespace
