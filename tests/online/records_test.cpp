// Records as the JSON that client and service exchange.
#include "online/records/account_records.h"
#include "online/records/json.h"
#include "online/records/routes.h"
#include "online/records/session_records.h"
#include "online/records/utc.h"

#include <gtest/gtest.h>

using namespace ServerDTOs;

// Pins down the JSON text of the records in both directions and the paths of the routes. Writing
// is compared with exact text, so the order of members, escapes and nulls count. Reading is more
// lenient about letter case and unknown members, but has to refuse text of the wrong shape.
TEST(Json, HoldsTheMembersInTheirOrder) {
    EXPECT_EQ(ToJson(LoginRequest{"Ada \"A\"\n\\é", {}}).toStdString(),
              "{\"username\":\"Ada \\\"A\\\"\\u000a\\\\é\",\"password\":null}");
    const QUuid id("67c8770b-44f1-410a-ab9a-f9b5446f13ee");
    // The bytes "abc" travel as Base64, which gives "YWJj".
    EXPECT_EQ(
        ToJson(EndTurnRequest{id, "abc", "x", 7}).toStdString(),
        "{\"gameSessionId\":\"67c8770b-44f1-410a-ab9a-f9b5446f13ee\",\"data\":\"YWJj\",\"dataHash\":\"x\","
        "\"turnNumber\":7}");
    // States are written as numbers, here OPEN as 0 and FINISHED as 2, and a search that isn't set
    // becomes null.
    const FetchGamesRequest fetch{{GameSessionStates::OPEN, GameSessionStates::FINISHED}, {}, true, false};
    EXPECT_EQ(ToJson(fetch).toStdString(),
              "{\"states\":[0,2],\"search\":null,\"iAmHost\":true,\"iAmIn\":false}");
}

TEST(Json, IsReadWhateverTheLetterCase) {
    std::vector<GameSessionDetails> sessions;
    // The state comes by name under a key in capitals, and the unknown member "newer" is skipped
    // instead of failing the whole text.
    ASSERT_TRUE(FromJson(R"([{"id":"67c8770b-44f1-410a-ab9a-f9b5446f13ee","STATE":"ONGOING","newer":{},
        "createdAtUtc":"2026-03-01T14:00:00.5+02:00","lastPlayedAtUtc":null,"mods":null,
        "playerSlots":[{"index":0,"username":"Ada"},{"index":1},{"index":2,"isAIcontrolled":true}]}])",
                         sessions));
    ASSERT_EQ(sessions.size(), 1u);
    EXPECT_EQ(sessions[0].State, GameSessionStates::ONGOING);
    // 14:00:00.5 at two hours ahead of UTC is 12:00:00.500 in UTC.
    EXPECT_EQ(UtcText(sessions[0].CreatedAtUtc), "2026-03-01T12:00:00.500Z");
    EXPECT_FALSE(sessions[0].LastPlayedAtUtc);
    // Of the three slots the computer's isn't counted, which leaves 2, and Ada sits in one of
    // them, so 1 is free.
    EXPECT_EQ(sessions[0].TotalSlotsCount(), 2);
    EXPECT_EQ(sessions[0].AvailableSlotsCount(), 1);

    std::vector<GameSessionDetails> again;
    ASSERT_TRUE(FromJson(ToJson(sessions), again));
    EXPECT_TRUE(SameStored(sessions[0], again[0]));
}

TEST(Json, OfAnotherShapeIsRefused) {
    ProblemDetails problem;
    // A fraction or 3000000000, which is above the 32-bit limit of 2147483647, is refused rather
    // than rounded or wrapped, and so is anything that follows a complete value.
    for (const char* text : {"", "[]", "{", "{\"title\":5}", "{\"status\":1.5}", "{\"status\":3000000000}",
                             "\"title\"", "{} {}", "{},{}"}) {
        EXPECT_FALSE(FromJson(QByteArray(text), problem)) << text;
    }
    QUuid id;
    EXPECT_TRUE(FromJson("\"67c8770b-44f1-410a-ab9a-f9b5446f13ee\"", id));
    EXPECT_FALSE(FromJson("\"67c8770b\"", id));
    EndTurnRequest turn;
    // The dollar sign isn't in the Base64 alphabet.
    EXPECT_FALSE(FromJson("{\"data\":\"$$\"}", turn));
    FetchGamesRequest fetch;
    EXPECT_FALSE(FromJson("{\"states\":[9]}", fetch));
}

TEST(Routes, AreJoinedAndFilled) {
    // Slashes on both sides of the seam shrink to one, but when one side is empty the other keeps
    // its slash.
    EXPECT_EQ(Routes::Join("a//", "//b"), "a/b");
    EXPECT_EQ(Routes::Join("", "/b"), "/b");
    EXPECT_EQ(Routes::Join("a/", ""), "a/");
    EXPECT_EQ(Routes::Join({}, {}), "");
    // The argument has to stay a single path segment, so its slash becomes %2F; é is encoded as
    // its two UTF-8 bytes, C3 and A9.
    EXPECT_EQ(Routes::Api(Routes::Format(Routes::Users::Profile, QString("a b/é"))),
              "/v1/users/profile/a%20b%2F%C3%A9");
}
