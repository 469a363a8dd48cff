// Friends who meet for a war on one evening after the other, each with a real program at the real service.
// They press what people press between "Continue" and the first turn, and go home after a few turns.
#include "base/files.h"
#include "command.h"
#include "evening_judge.h"
#include "online/records/json.h"
#include "quick_time.h"
#include "way_in.h"

#include <QProcess>

#include <cstdio>
#include <set>

namespace {

// Both are paces for SetPace: seconds of the evening for each second on the wall.
constexpr double kUsually = 10, kWaiting = 60;  // how fast time runs; the latter while all can only wait
constexpr int kLongest = 1500;                  // seconds of an evening
constexpr int kCallsAfter = 60;  // seconds until a friend calls those who have missed the others
// Seconds until a friend gives up: kLooksOn if the others' battle is closed to him, else kTries
constexpr int kLooksOn = 60, kTries = 400;
// Seconds that all have to leave, and seconds until a program that has failed is started again
constexpr int kGoingHome = 120, kStartsAgain = 20;
// Measured with a timer that Hear restarts, so a faster pace doesn't shorten it.
constexpr int kHangs = 60'000;  // milliseconds on the wall without a word from the program
constexpr int kNight = 1000;    // seconds: longer than the service keeps anybody's seat

// Leads the friends through their evenings. Two paths meet in the Friend records: Hear takes in
// what the programs say and keeps it in `now`, while Look, called again and again during the wait,
// reads it and decides who comes, fails, suffers a mishap, gives up or gets a call. Moments are
// kept in seconds since the evening began, so Plan has to reset them for each evening.
class Evenings {
  public:
    Evenings(int people, int seed, const QString& plans, bool isLoud)
        : table_("Winter War 1939", people, {QCoreApplication::applicationFilePath(), "quick-service"}),
          seed_(seed),
          isLoud_(isLoud) {
        for (const char* name : {"Anna", "Mika", "Olga", "Jonas"}) {
            if (int(friends_.size()) < people) friends_.push_back({.name = name});
        }
        Dice dice{unsigned(seed)};
        // In 60 of 100 seeds with more than two people, one friend joins only on evening 2 or 3.
        if (people > 2 && dice.Percent(60)) dice.OneOf(friends_).first = 2 + dice.Below(2);
        // Needs friends_ to be filled, because a plan for an unknown name is refused.
        if (!plans.isEmpty()) ReadPlans(plans);
        // A line "a b c" is split into the word "a" and the rest "b c". Programs are told apart by
        // address, so what an earlier program of a restarted friend still says reaches nobody.
        table_.onWord = [this](Table::Program& program, const QString& line) {
            for (Friend& one : friends_) {
                if (one.program == &program) Hear(one, line.section(' ', 0, 0), line.section(' ', 1));
            }
        };
    }

    int Spend(int evenings) {
        for (evening_ = 1; evening_ <= evenings; ++evening_) SpendEvening();
        return table_.CountFaults() + judge_.faults();
    }

  private:
    double Now() const { return time_.Seconds() - began_; }

    // Deeds are kept even if they aren't printed: Hear searches them to see whether a text is new.
    void Note(Friend& one, const QString& deed) {
        one.deeds << QString("%1 s  %2 %3").arg(Now(), 6, 'f', 1).arg(one.name, deed);
        if (isLoud_) std::printf("%s\n", qPrintable(one.deeds.last()));
        std::fflush(stdout);
    }
    static void Tell(const Friend& one, const char* word, const QString& more) {
        one.program->process.write(QString("%1 %2\n").arg(word, more).toUtf8());
    }
    void SetPace(double pace) {
        // Look asks for a pace on every round; only a change is sent. The service and all programs
        // must run at the same pace, and a program that starts later learns it in Come.
        if (time_.pace() == pace) return;
        time_.SetPace(pace);
        const QString number = QString::number(pace);
        table_.service().Tell(number.toLatin1() + '\n');
        for (const Friend& one : friends_) {
            if (one.isHere()) Tell(one, kPace, number);
        }
    }

    void Hear(Friend& one, const QString& word, const QString& more) {
        // Any word shows that the program is alive, even one that is not handled below.
        one.sinceHeard.restart();
        if (word == kIs) {
            // Starts from an empty record, so that nothing of the former whereabouts remains, and
            // keeps the old one to find what has changed.
            const Whereabouts before = std::exchange(one.now, {});
            FromJson(more.toUtf8(), one.now);
            // Befall counts the time until a mishap from this moment, so it starts again with each
            // change of place.
            if (one.now.place != before.place) one.moved = Now();
            NoteNews(one, before);
        } else if (word == kFinds) {
            FoundBattle found;
            FromJson(more.toUtf8(), found);
            Note(one, QString("finds turn %1 of war %2").arg(found.turn).arg(found.war));
            wars_.insert(found.war);
            turns_.insert(found.turn);
            judge_.Compare(one, found, DeviceOf(one) + "/Saves");
        } else if (word == kDoes) {
            // Stays true for the rest of the evening, unlike beginsAnew, which follows the latest
            // way that the friend has taken.
            one.wentBack |= more == "loads an older save for all";
            const bool isWay = FindNamed(WayIn::All(), more), isOthers = more.startsWith("enters the room");
            if (isWay || isOthers) one.beginsAnew = more == "hosts a scenario";
            one.hasLocked |= more == "sets a password";
            Note(one, more);
            if (more == "types the password") judge_.NotePassword(one);
        } else if (word == kReads) {
            // A text is judged once for each friend and evening. This must come before the Note
            // below, which adds the very deed that is searched for. Texts that appear while all go
            // home aren't judged.
            const bool isNews = std::ranges::none_of(
                one.deeds, [&](const QString& deed) { return deed.endsWith("reads: " + more); });
            if (isNews && !areGoing_) judge_.NoteText(one, more);
            one.read << more;
            Note(one, "reads: " + more);
        } else if (word == kErrs) {
            judge_.Complain(one, "has an error in his log: " + more);
        }
    }
    // Tells only of changes to a room or nation that has a name, so leaving a room makes no note.
    void NoteNews(Friend& one, const Whereabouts& before) {
        const Whereabouts& now = one.now;
        if (now.place == Whereabouts::Loading) return;
        if (now.room != before.room && !now.room.isEmpty()) Note(one, "is in the room " + now.room);
        if (now.nation != before.nation && !now.nation.isEmpty()) Note(one, "leads " + now.nation);
        if (now.waits != before.waits && now.place != Whereabouts::Battle) Note(one, "sees: " + now.waits);
    }
    QString DeviceOf(const Friend& one) const { return table_.DeviceOf(one.name, one.plan.device); }

    // --- An evening

    void SpendEvening() {
        // Must come first, since Now counts from here and Plan and Look work with Now.
        began_ = time_.Seconds();
        judge_.Begin(evening_);
        Plan();
        table_.WaitUntil(
            [this] {
                // The condition does the work of the evening: each time it is checked, Look moves
                // everybody on before the question whether all have played.
                Look();
                return HaveAllPlayed() || Now() > kLongest;
            },
            600);
        GoHome();
        // Comes after GoHome so that the count includes friends who couldn't leave.
        Report();
        SpendNight();
    }

    void Plan() {
        areGoing_ = false;
        wars_.clear();
        turns_.clear();
        std::vector<QString> names;
        for (Friend& one : friends_) {
            // Forgets all but the name, the first evening and the texts read. Without a program
            // from the evening before, `program` also tells who has come tonight, as Report needs.
            one = {.name = one.name, .first = one.first, .read = one.read};
            if (one.first <= evening_) names.push_back(one.name);
        }
        // A war ends when somebody has seen it over, and on every tenth evening. The exchange
        // stands first so that it always clears the flag; behind the ||, evening 10 would leave it
        // set and evening 11 would begin yet another war.
        const bool isNew = std::exchange(isWarOver_, false) || evening_ % 10 == 0;
        const EveningJudge::War war = isNew ? EveningJudge::War() : judge_.latestWar();
        std::vector<EveningPlan> plans =
            plans_.empty() ? DrawPlans(Dice(unsigned(seed_ * 1000 + evening_)), names, evening_, war.people)
                           : plans_[evening_];
        // Friends and usual nation are set anew even in plans from a file, since they depend on
        // who comes and on the war as it stands.
        for (EveningPlan& plan : plans) {
            plan.friends.clear();
            for (const EveningPlan& other : plans) {
                if (other.name != plan.name) plan.friends.push_back(other.name);
            }
            // Always found: drawn plans use names from friends_, and ReadPlans refuses others.
            Friend& one = *std::ranges::find(friends_, plan.name, &Friend::name);
            plan.usual = war.OwnOf(one.name);
            if (!war.scenario.isEmpty()) plan.scenario = war.scenario;
            one.plan = plan;
            // From 0 on, `returns` is the time at which Look lets the friend come; below 0, he
            // isn't expected.
            one.returns = plan.comes;
            std::printf("%s\n", ToJson(plan).constData());
        }
    }
    void ReadPlans(const QString& file) {
        for (const QByteArray& line : Files::Read(file).split('\n')) {
            EveningPlan plan;
            if (!line.startsWith('{')) continue;  // the file may hold all that an earlier run has printed
            // Checks the names that are later looked up without a test: GoHome relies on the way
            // home, and Plan on the friend.
            const bool isKnown = FromJson(line, plan) && FindNamed(WayIn::All(), plan.way) &&
                                 FindNamed(WaysHome(), plan.home) &&
                                 std::ranges::find(friends_, plan.name, &Friend::name) != friends_.end();
            if (!isKnown) throw std::runtime_error("nobody can follow this plan: " + line.toStdString());
            plans_[plan.evening].push_back(plan);
        }
    }

    void Come(Friend& one) {
        // In a war begun this evening the nation wasn't known to Plan, but may be when a program
        // is started again.
        if (one.plan.usual.isEmpty()) one.plan.usual = judge_.latestWar().OwnOf(one.name);
        // Otherwise Look would start another program on its next round.
        one.returns = -1;
        one.now = {};
        one.moved = one.tries = Now();
        one.sinceHeard.start();
        // The "--" ends the options, so that the plan and the device folder are read as plain
        // arguments.
        one.program =
            &table_.Start(one.name, {"companion", "--", QString::fromUtf8(ToJson(one.plan)), DeviceOf(one)});
        // SetPace only speaks when the pace changes, so a new program has to be told the present
        // one.
        Tell(one, kPace, QString::number(time_.pace()));
        Note(one, QString("comes, at device %1").arg(one.plan.device));
    }

    void Look() {
        // Latecomers come at once when all others have played: nothing new would happen until then.
        const bool areDone = HaveAllHerePlayed();
        for (Friend& one : friends_) {
            if (one.returns >= 0 && (Now() >= one.returns || areDone)) Come(one);
            if (HasFailed(one)) {
                // Keeps HasFailed from complaining again on the next round, while the friend waits
                // for his restart.
                one.program->isGone = true;
                one.returns = Now() + kStartsAgain;
            }
            if (!one.isHere()) continue;
            // Kept until the next evening, when Plan begins another war because of it.
            isWarOver_ |= one.now.isOver;
            Befall(one);
            LetGo(one);
        }
        CallLostOnes();
        judge_.Look(Now());
        // Time runs faster only if nobody here has anything to do; one busy friend holds it at the
        // usual pace.
        const bool canOnlyWait = std::ranges::all_of(
            friends_, [](const Friend& one) { return !one.isHere() || one.now.isAway || one.now.isIdle; });
        SetPace(canOnlyWait ? kWaiting : kUsually);
    }

    // A program that ends by itself with code 0 has not failed.
    bool HasFailed(Friend& one) {
        if (!one.program || one.program->isGone) return false;
        const QProcess& process = one.program->process;
        const bool hasCrashed = !one.program->isRunning() &&
                                (process.exitStatus() != QProcess::NormalExit || process.exitCode() != 0);
        const bool hangs = one.program->isRunning() && one.sinceHeard.elapsed() > kHangs;
        if (hasCrashed) judge_.Complain(one, "has a program that has crashed");
        if (hangs) judge_.Complain(one, "has a program that hangs");
        return hasCrashed || hangs;
    }

    void Befall(Friend& one) {
        const Mishap* const mishap = FindNamed(Mishaps(), one.plan.mishap);
        const bool isThere =
            mishap && one.now.place == (mishap->isInLobby ? Whereabouts::Lobby : Whereabouts::Battle);
        const bool mayBefall = isThere && (!mishap->isHosts || one.now.host == one.name);
        // With `after` at 30, a friend who enters the lobby at second 100 meets his mishap there
        // at 130, if he hasn't left it by then.
        if (!mayBefall || Now() < one.moved + one.plan.after) return;
        for (Friend& each : friends_) {
            // A mishap for all also befalls those who are awake and in a room, for as long as it
            // lasts for the first friend.
            if (&each != &one && (!mishap->isForAll || !each.isAwake() || !each.isInRoom())) continue;
            each.plan.mishap.clear();  // one an evening is enough
            // The name comes from the table's row, since the plan's own has just been cleared.
            Note(each, QString("%1, for %2 s").arg(mishap->name).arg(one.plan.lasts));
            if (mishap->word) {
                Tell(each, mishap->word, QString::number(one.plan.lasts));
            } else {
                table_.Kill(*each.program);
                // Look starts the program again at this time.
                each.returns = Now() + one.plan.lasts;
            }
        }
    }

    // A friend who only finds a battle that is closed to him, or has tried for long enough, gives up.
    void LetGo(Friend& one) {
        const auto isCompany = [&](const Friend& other) { return &other != &one && other.isHere(); };
        // The patience only runs while a friend is awake, outside any room and not the only one
        // here; otherwise it starts afresh.
        if (!one.isAwake() || one.isInRoom() || std::ranges::none_of(friends_, isCompany)) {
            one.tries = Now();
            return;
        }
        const bool isStranger = std::ranges::any_of(
            friends_, [&](const Friend& other) { return isCompany(other) && judge_.IsStranger(one, other); });
        if (Now() < one.tries + (isStranger ? kLooksOn : kTries)) return;
        Note(one, "gives up");
        Tell(one, kCloseWindow, {});
        // He doesn't come again this evening, as `returns` is still -1. GoHome kills the program
        // if it hasn't closed by then.
        one.program->isGone = true;
    }

    // Friends who have missed each other speak on the phone. All come to where most are, best of all in a
    // battle.
    void CallLostOnes() {
        const auto isThere = [](const Friend& one) { return one.isAwake() && !one.now.room.isEmpty(); };
        const auto worth = [&](const Friend& host) {
            const auto company = std::ranges::count_if(
                friends_, [&](const Friend& one) { return isThere(one) && one.now.room == host.now.room; });
            // Compared from left to right: being awake in a room counts first, then the number of
            // friends there, then the place. Two friends in a lobby thus outweigh one in a battle.
            return std::tuple(isThere(host), company, host.now.place);
        };
        const Friend& host = *std::ranges::max_element(friends_, {}, worth);
        const auto isLost = [&](const Friend& one) { return one.isAwake() && one.now.room != host.now.room; };
        // The clock starts again as long as there is no room to call to, or nobody is missing from
        // it.
        if (!isThere(host) || std::ranges::none_of(friends_, isLost)) missedSince_ = Now();
        if (Now() < missedSince_ + kCallsAfter) return;
        // Those who still haven't come are called again only after another kCallsAfter seconds.
        missedSince_ = Now();
        for (const Friend& one : friends_) {
            // `host` is just somebody in the chosen room; the lost ones are sent to the one who
            // hosts it.
            if (isLost(one)) Tell(one, kJoin, host.now.host);
        }
    }

    bool HaveAllHerePlayed() const {
        const auto hasPlayed = [](const Friend& one) {
            return !one.isHere() || one.now.isOver || one.now.ended >= one.plan.turns;
        };
        // Friends who aren't here count as having played, so at least one must be here, or an
        // evening would be over before anybody came.
        return std::ranges::any_of(friends_, &Friend::isHere) && std::ranges::all_of(friends_, hasPlayed);
    }
    // Whether the evening can end: all have played, or fewer than two friends are left.
    bool HaveAllPlayed() const {
        const auto isToCome = [](const Friend& one) { return one.returns >= 0; };
        const auto isExpected = [&](const Friend& one) { return isToCome(one) || one.isHere(); };
        return (std::ranges::none_of(friends_, isToCome) && HaveAllHerePlayed()) ||
               std::ranges::count_if(friends_, isExpected) < 2;
    }

    void GoHome() {
        SetPace(kUsually);
        areGoing_ = true;
        const double end = Now() + kGoingHome;
        for (Friend& one : friends_) {
            if (!one.isHere()) continue;
            const WayHome& way = *FindNamed(WaysHome(), one.plan.home);
            Note(one, way.name);
            // A way without a word ends the program from outside, as if it had been killed.
            way.word ? Tell(one, way.word, {}) : table_.Kill(*one.program);
        }
        table_.WaitUntil([&] { return Now() > end || std::ranges::none_of(friends_, &Friend::isHere); }, 60);
        // First complains of those who are still here, then ends every program still running, also
        // those of friends who gave up earlier.
        for (Friend& one : friends_) {
            if (one.isHere()) judge_.Complain(one, "can't leave");
            if (one.program && one.program->isRunning()) table_.Kill(*one.program);
        }
    }

    void Report() {
        QStringList came;
        for (const Friend& one : friends_) {
            if (one.program) came << one.name + ' ' + one.plan.way;
        }
        // The sets are sorted, so the first and last elements are the lowest and highest turn
        // found.
        const QString turns =
            turns_.empty() ? "none" : QString("%1 to %2").arg(*turns_.begin()).arg(*turns_.rbegin());
        table_.Say(QString("evening %1, %2 min: %3; %4 war, turns found: %5; %6 FAULTS")
                       .arg(evening_)
                       .arg(Now() / 60, 0, 'f', 1)
                       .arg(came.join(", "))
                       .arg(wars_.size())
                       .arg(turns)
                       .arg(judge_.CountOf(evening_)));
    }

    void SpendNight() {
        if (evening_ % 3 == 0) {
            table_.RestartService();
            // Sets only the clock, without telling the service. The next Look then finds a
            // different pace, and so SetPace tells it to the restarted service.
            time_.SetPace(1);
            return;
        }
        SetPace(1000);
        // At a pace of 1000, the 1000 seconds of the night take one second on the wall.
        table_.Wait(kNight / 1000.0);
    }

    Table table_;
    const int seed_;
    const bool isLoud_;  // tells every deed
    std::vector<Friend> friends_;
    // Must be declared after friends_, from which it is built. The list is still empty then; the
    // constructor's body fills it.
    EveningJudge judge_{friends_};
    QuickTime time_;
    std::map<int, std::vector<EveningPlan>> plans_;  // by evening, if they aren't drawn by chance
    int evening_ = 0;
    double began_ = 0, missedSince_ = 0;
    bool isWarOver_ = false, areGoing_ = false;
    std::set<int> wars_, turns_;  // that friends have found this evening
};

int SpendEvenings(const QCommandLineParser& given) {
    // A number of players that can't be read becomes 0 and is raised to 2.
    Evenings evenings(std::clamp(given.value("players").toInt(), 2, 4), given.value("seed").toInt(),
                      given.value("plans"), given.isSet("loud"));
    return evenings.Spend(given.value("evenings").toInt()) ? 1 : 0;
}

const DevCommand kEvenings(
    {.name = "evenings",
     .what = "friends who go on with their war on one evening after the other, from \"Continue\" to a few "
             "turns: who is alone, can't come in, lacks his nation, loses a turn or waits without a word",
     .options = {{"seed", "other ones, other evenings", "n", "1"},
                 {"players", "2 to 4", "n", "3"},
                 {"evenings", "in a row", "n", "5"},
                 {"plans", "that they follow: lines as it prints them before each evening", "file"},
                 {"loud", "tells all that they do and read"}},
     .run = SpendEvenings});

}  // namespace
