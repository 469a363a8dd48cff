/*
 * Turns a game into one blob and sends it slice by slice, at the pace at which the network takes
 * it. A start and a running game differ in what their first slice says, then go through the same
 * routine. Both keep their routine in one handle, which is also what tells whether a transfer is
 * under way and what stops it. Only the start learns how the sending ended, because it has a lobby
 * to reopen.
 */
#include "realtime/game_sender.h"

#include "base/log.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/unit_numbers.h"
#include "core/players/player.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "realtime/room_game.h"

static constexpr int kQueue = 9;        // slices that may wait for the network
static constexpr float kPatience = 10;  // seconds that a full queue may wait for the network
static constexpr int kSeatWaits = 300;  // seconds that a lost member's seat waits

void GameSender::SendStart(std::shared_ptr<GameData> game, std::function<void(const QByteArray&)> then) {
    sending_ = StartRoutine(CR_SendStart(std::move(game), std::move(then)));
}

Routine GameSender::CR_SendStart(std::shared_ptr<GameData> game,
                                 std::function<void(const QByteArray&)> then) {
    RoomClient& rooms = *RoomClient::Instance;
    rooms.SetOpen(false);
    rooms.SetWaiting(kSeatWaits);
    // Comes before the blob is made, so that the bytes contain who leads which nation.
    const std::vector<Player*> unclaimed = RoomGame::GiveChosenNations(*game, *rooms.room());
    co_await NextFrame();
    const QByteArray blob = Utils::ConvertObjectToByteArray(game);
    // Computers lead these nations in the sent game. If the sending fails, the lobby offers them to people
    // again.
    for (Player* nation : unclaimed) nation->IsComputer = false;
    GameSlice first(blob);
    first.isStart = true;
    // Stays false on each early exit of CR_SendSlices, so only a transfer that got through sets
    // it. It lives in this routine, which waits until the other has ended.
    bool isSent = false;
    co_await CR_SendSlices(blob, first, &isSent);
    if (isSent) {
        then(blob);
        co_return;
    }
    rooms.OpenLobby();
    then({});
    // If the room is still there, the line held, and the game was too large or the queue stayed
    // full too long.
    const char* const why = rooms.room() ? "error-unexpected" : "error-realtime connexion";
    Dialogs::ShowMessage(Translate(why), 2);
}

void GameSender::SendRunningGame(const RoomClient::Progress& game, int ahead) {
    NumberUnits(GameData::Instance());  // every device that receives the game numbers them, too
    const QByteArray blob = Utils::ConvertObjectToByteArray(Boxed::borrow(GameData::Instance()));
    GameSlice first(blob);
    first.game = game;
    first.ahead = ahead;
    // Nobody is told of a failure here beyond the log. A member who still waits asks again after a
    // while.
    sending_ = StartRoutine(CR_SendSlices(blob, first, nullptr));
}

// Takes the game and the slice by value, because SendRunningGame returns while this routine still
// runs.
Routine GameSender::CR_SendSlices(QByteArray game, GameSlice slice, bool* isSent) {
    RoomClient& rooms = *RoomClient::Instance;
    Log::Info(QString("[MapSync] Sending %1 bytes in %2 chunks (ID %3).")
                  .arg(slice.total)
                  .arg(slice.count)
                  .arg(slice.id));
    if (game.size() > GameSlice::kMostBytes) {
        Log::Error("The game is too large to be sent");
        co_return;
    }
    for (; slice.index < slice.count; ++slice.index) {
        // The wait is counted anew for each slice, so a slow line may take far longer than
        // kPatience in all. Sending pauses while more than 9 * 16384 = 147456 bytes are queued.
        for (float waited = 0; rooms.bytesToWrite() > kQueue * GameSlice::CHUNK_SIZE; waited += 0.1f) {
            if (!rooms.room()) {
                Log::Error("Connection lost while sending chunks");
                co_return;
            }
            if (waited > kPatience) {
                Log::Error("Timeout while sending chunks");
                co_return;
            }
            co_await RealSeconds(0.1f);
        }
        slice.TakeBytes(game);
        const uint16_t to = slice.isStart ? SentTo::kOthers : SentTo::kLacking;
        if (!rooms.Send(to, GameSlice::kKind, Utils::ObjectToBlob(Peers::ValuesOf(slice)))) {
            Log::Error("Connection lost while sending chunks");
            co_return;
        }
        // The slices before this one are all full, so for index 2 with 7232 bytes this gives 2 *
        // 16384 + 7232 = 40000.
        const int64_t done = int64_t(slice.index) * GameSlice::CHUNK_SIZE + int64_t(slice.bytes.size());
        ShowTransfer("txt-sending data", done, slice.total);
        co_await NextFrame();
    }
    // The room may have gone during the last wait for a frame, so having sent every slice isn't
    // enough.
    if (isSent) *isSent = rooms.room();
}
