/*
 * Checks which step FindNext gives for what is known, in two tables of cases: first outside a
 * room, where the listed rooms, his wish and his save decide, then in a lobby, where it counts how
 * far the members' saves reach. Listed and Lobby build the state, Write turns the answer into a
 * few words, and each case compares these with the expected ones. No service and no scene takes
 * part.
 */
#include "realtime/reunion.h"

#include "online/records/room_properties.h"

#include <gtest/gtest.h>

using Reunion::FindNext;

namespace {

constexpr int kWar = 7;

// `people` are there; of `war` only its own people read the number.
RoomClient::ListedRoom Listed(const QString& name, int people, int war, const char* since = "2027") {
    // A case that gives no date has the same Since in its rooms, so only the equally full pair
    // differs in it.
    return {.name = name, .people = people, .properties = {{"War", war}, {"Since", since}}};
}

struct Somebody {
    const char* reached;  // the save that he can offer; null: he hasn't told yet
    // Whether the room's Ppl has his id. The cases expect a stranger's save not to count in a war,
    // even one that reaches 2099.
    bool isFriend = true;
    bool isHere = true;
};

// A lobby with these members, the first of whom has the number 1. `master` and `me` are such numbers.
RoomClient::Room Lobby(const std::vector<Somebody>& members, int master, int me) {
    RoomClient::Room room{.name = "Anna1", .me = me, .master = master};
    QJsonObject people;
    for (const Somebody& one : members) {
        // The map doesn't hold this one yet: the first gets 0 + 1, the next 1 + 1.
        const int number = int(room.members.size()) + 1;
        // Only a null leaves him unintroduced; an empty text is an answer too.
        const RoomClient::Member member{.number = number,
                                        .id = QUuid::createUuid(),
                                        .isHere = one.isHere,
                                        .isIntroduced = one.reached != nullptr,
                                        .reached = HowFar::Read(one.reached)};
        if (one.isFriend)
            people[member.id.toString(QUuid::WithoutBraces)] = QJsonObject{{"nation", "Finland"}};
        room.members[number] = member;
    }
    room.Change({{"War", kWar}, {"Ppl", people}});
    return room;
}

std::string Write(const Reunion::Next& next) {
    // Indexed by the value of the step, so the words must keep the order of its enumerators.
    static constexpr const char* kSteps[] = {"wait", "enter", "host", "offer", "pass lead to", "give up"};
    // A member's number goes before a room's name, and 0 means no member: the results are "pass
    // lead to 2", "enter A" or a bare "host".
    const std::string to = next.member ? std::to_string(next.member) : next.room.toStdString();
    return kSteps[int(next.step)] + (to.empty() ? to : ' ' + to);
}

}  // namespace

// When the room he wishes for has gone, the war decides: with kWar and a save he hosts, with 0 he
// gives up.
TEST(Reunion, WhoeverGoesOnComesToHisFriendsOrIsTheFirstOfThem) {
    struct Case {
        const char* what;
        std::vector<RoomClient::ListedRoom> rooms;
        Reunion::Wish wish;
        bool hasSave;
        const char* next;
    };
    const Case cases[] = {
        {"friends play", {Listed("A", 2, kWar), Listed("B", 5, 8)}, {kWar}, true, "enter A"},
        {"he is at a new device", {Listed("A", 2, kWar)}, {kWar}, false, "enter A"},
        {"all have taken a break", {Listed("A", 0, kWar)}, {kWar}, true, "enter A"},
        {"there are two", {Listed("A", 0, kWar), Listed("B", 1, kWar)}, {kWar}, true, "enter B"},
        {"both are as full",
         {Listed("A", 1, kWar, "2027-01-02"), Listed("B", 1, kWar, "2027-01-01")},
         {kWar},
         true,
         "enter A"},
        {"strangers play", {Listed("A", 2, 8), Listed("B", 2, 0)}, {kWar}, true, "host"},
        {"nobody is there, and he has no save", {}, {kWar}, false, "wait"},
        {"he has lost the line in a new lobby", {Listed("A", 1, 0)}, {0, "A"}, false, "enter A"},
        {"that has gone", {Listed("B", 1, 0)}, {0, "A"}, false, "give up"},
        {"that of his war has gone", {}, {kWar, "A"}, true, "host"},
    };
    for (const Case& one : cases) {
        Reunion::Known known{.wish = one.wish, .hasSave = one.hasSave};
        // Keyed by name, so two rooms of a case need different names.
        for (const auto& room : one.rooms) known.rooms[room.name] = room;
        EXPECT_EQ(Write(FindNext(known)), one.next) << one.what;
    }
}

// Where a friend's save reaches further, the master, 1, passes the lead to 2, while she herself
// waits for it.
TEST(Reunion, TheLatestGameThatSomebodyThereHasIsPlayed) {
    struct Case {
        const char* what;
        std::vector<Somebody> members;
        int master, me;
        const char* next;
        // Stands last so that cases can leave it out; only that of the new scenario sets it.
        int war = kWar;
    };
    const Case cases[] = {
        {"his own", {{"2027-01"}, {"2026-12"}}, 1, 1, "wait"},
        {"a friend's", {{"2026-12"}, {"2027-01"}}, 1, 1, "pass lead to 2"},
        {"as he hears it from her", {{"2026-12"}, {"2027-01"}}, 1, 2, "wait"},
        {"all have the same", {{"2027-01"}, {"2027-01"}}, 2, 2, "wait"},
        {"all have the same, to which a friend gave the last order",
         {{"2027Z00000000010000000012000000000100000002210000000177"},
          {"2027Z00000000010000000012000000000100000002210000000220"}},
         1,
         1,
         "wait"},
        {"a stranger says so", {{"2026-12"}, {"2099", false}}, 1, 1, "wait"},
        {"she has just come", {{"2026-12"}, {nullptr}}, 1, 1, "wait"},
        {"the one who has it has lost the line", {{"2027-01", true, false}, {"2026-12"}}, 2, 2, "wait"},
        {"only a stranger says so", {{""}, {"2099", false}}, 1, 1, "give up"},
        {"a new scenario's host is back",
         {{Reunion::kNewWar, false}, {"", false}},
         2,
         2,
         "pass lead to 1",
         0},
        {"its host has gone", {{"", false}, {"", false}}, 1, 2, "give up"},
    };
    for (const Case& one : cases) {
        RoomClient::Room room = Lobby(one.members, one.master, one.me);
        room.war = one.war;
        EXPECT_EQ(Write(FindNext({.room = &room, .isOffering = true})), one.next) << one.what;
    }
    // The lobby of the first case again, in which he waited because he was offering already.
    // Without isOffering he has to offer, and once the room is running he waits.
    RoomClient::Room room = Lobby({{"2027-01"}, {"2026-12"}}, 1, 1);
    EXPECT_EQ(Write(FindNext({.room = &room})), "offer") << "its former host has left";
    room.isRunning = true;
    EXPECT_EQ(Write(FindNext({.room = &room})), "wait") << "they play";
}
