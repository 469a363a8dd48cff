/*
 * Draws by chance what friends do on an evening, and holds the tables of mishaps and ways home
 * from which it draws. DrawPlans takes its dice by value and makes its draws in a fixed order, so
 * a caller who passes dice of the same seed gets the same plans again. A row, chance or draw that
 * is added or moved therefore changes the evenings of a seed. Rows are chosen by name, and
 * FindNamed leads from the name in a plan back to its row.
 */
#include "evening_plan.h"

#include "companion.h"
#include "way_in.h"

static constexpr char kTheirWar[] = "Winter War 1939", kOtherWar[] = "Operation Battleaxe";

const RecordType& EveningPlan::record() {
    using Plan = EveningPlan;
    static const RecordType type = RecordType::of<Plan>(
        "EveningPlan", RecordType::Structure,
        {Field("evening", &Plan::evening), Field("name", &Plan::name), Field("device", &Plan::device),
         Field("comes", &Plan::comes), Field("way", &Plan::way), Field("scenario", &Plan::scenario),
         Field("instead", &Plan::instead), Field("nation", &Plan::nation), Field("usual", &Plan::usual),
         Field("answer", &Plan::answer), Field("mishap", &Plan::mishap), Field("after", &Plan::after),
         Field("lasts", &Plan::lasts), Field("home", &Plan::home), Field("turns", &Plan::turns),
         Field("dice", &Plan::dice), Field("friends", &Plan::friends), Field("patience", &Plan::patience),
         Field("locks", &Plan::locks)});
    return type;
}

// The chances add up to 43, so DrawName finds no mishap in 57 of 100 draws and returns an empty
// name.
std::span<const Mishap> Mishaps() {
    static constexpr Mishap kMishaps[] = {
        {"dozes in the lobby", 5, true, kSleep, 30, 120},
        {"falls asleep in the lobby", 2, true, kSleep, 650, 700},
        {"dozes in the battle", 5, false, kSleep, 30, 120},
        {"falls asleep in the battle", 3, false, kSleep, 650, 700},
        {"goes back", 4, false, kGoBack, 0, 0, false, true},
        {"takes a break", 8, false, kBreak, 10, 90},
        {"takes a break with all others", 8, false, kBreak, 40, 90, true},
        {"has a program that is killed", 8, false, nullptr, 20, 90},
    };
    return kMishaps;
}

// These chances must add up to 100: with less, DrawName could return an empty name, and GoHome in
// evenings.cpp uses the row it finds without a check.
std::span<const WayHome> WaysHome() {
    static constexpr WayHome kWays[] = {{"leaves by the menu", 45, kGoHome},
                                        {"closes the window", 35, kCloseWindow},
                                        {"has a program that is killed", 20, nullptr}};
    return kWays;
}

template <typename Row>
static QString DrawName(Dice& dice, std::span<const Row> rows) {
    // Each row takes its chance off the number drawn, and the row that brings it below zero is
    // chosen. With Mishaps, 6 becomes 1 after the first row and -1 after the second, so the friend
    // falls asleep in the lobby.
    int left = dice.Below(100);
    for (const Row& row : rows) {
        if ((left -= row.chance) < 0) return row.name;
    }
    return {};
}

static int Between(Dice& dice, int least, int most) {
    // Both ends can be drawn: 1 to 3 is 1 + Below(3).
    return least + dice.Below(most - least + 1);
}

// Seconds until a friend comes: most are in time, some late, a few come when a host has nearly given them up.
static int DrawArrival(Dice& dice) {
    // Of 100 friends, 75 come within 15 seconds, 21 within 200, and 4 after 600 to 700.
    const int kind = dice.Below(100);
    return kind < 75 ? dice.Below(15) : kind < 96 ? dice.Below(200) : Between(dice, 600, 700);
}

std::vector<EveningPlan> DrawPlans(Dice dice, const std::vector<QString>& names, int evening,
                                   const std::set<QString>& played) {
    const bool isNew = played.empty();
    std::vector<EveningPlan> plans;
    const auto mayHost = [&](const QString& name) { return isNew || played.contains(name); };
    // Walks round from a random friend to the first who may host. In a war that goes on, one of
    // the names must be in `played`, or the walk has no end.
    int host = dice.Below(int(names.size()));
    while (!mayHost(names[size_t(host)])) host = (host + 1) % int(names.size());
    const int turns = Between(dice, 1, 3);
    const bool haveAgreed = dice.Percent(60);  // the friends have agreed on a password
    for (int i = 0; i < int(names.size()); ++i) {
        const bool isHost = i == host, stays = dice.Percent(15);
        const bool isNewcomer = !played.contains(names[size_t(i)]);
        // The host at least sits at the device with the saves of the friends' war.
        const bool isElsewhere = !isHost && !isNewcomer && dice.Percent(10);
        // Initializers in braces run from top to bottom, which fixes the order of the draws. Only
        // the host draws for `instead`.
        EveningPlan plan{.evening = evening,
                         .name = names[size_t(i)],
                         .device = isElsewhere ? 2 : 1,
                         .comes = DrawArrival(dice),
                         .way = DrawName(dice, WayIn::All()),
                         .scenario = kTheirWar,
                         .instead = isHost && dice.Percent(15) ? kOtherWar : "",
                         .nation = dice.Percent(80) ? EveningPlan::Own : Between(dice, 1, 2),
                         .answer = dice.Percent(60) ? EveningPlan::Yes : Between(dice, 1, 2),
                         .mishap = DrawName(dice, Mishaps()),
                         .after = dice.Below(60),
                         .home = DrawName(dice, WaysHome()),
                         .turns = turns,
                         .dice = dice.Below(1'000'000)};
        if (isNewcomer) {  // if he came later, the battle would be closed to him
            plan.way = isNew && isHost ? "hosts a scenario" : "looks at the list of rooms";
            // Brings a late arrival into the first 15 seconds: 650 becomes 5.
            plan.comes %= 15;
        }
        // No host is patient while a new friend is awaited: the room doesn't know of him, and sends out a
        // host who waits long.
        if (played.size() == names.size() && dice.Percent(40)) plan.patience = Between(dice, 150, 500);
        plan.locks = isNew && haveAgreed;
        if (const Mishap* mishap = FindNamed(Mishaps(), plan.mishap))
            plan.lasts = Between(dice, mishap->least, mishap->most);
        // Keeps at least two friends on an evening with two or more names. Of three, the first may
        // stay at home (0 + 3 - 0 is 3), but then the second must come (0 + 3 - 1 is 2). The plan
        // has been drawn by now, so the others' draws don't depend on who stays.
        const bool isNeeded = int(plans.size()) + int(names.size()) - i <= 2;
        if (!stays || isNeeded || isHost) plans.push_back(plan);
    }
    return plans;
}
