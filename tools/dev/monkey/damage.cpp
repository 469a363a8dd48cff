// Stored files as a bad disk or a stopped copy leaves them. Each is refused, or can be played.
#include "base/files.h"
#include "battle/session.h"
#include "battle/turn/computers_turn.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/save_files.h"
#include "core/settings/player_settings.h"
#include "core/world/map.h"
#include "dice.h"
#include "host/host.h"
#include "host/scenes.h"
#include "monkey.h"
#include "open_scenario.h"

#include <QElapsedTimer>
#include <QFileInfo>

#include <cstdio>
#include <limits>

namespace {

// Overwrites four bytes in the machine's own byte order. Near the end the array grows instead of
// being cut: at 8 of 10 bytes, two are replaced and the result has 12.
void WriteOddNumber(QByteArray& bytes, qsizetype at, Dice& dice) {
    using Limits = std::numeric_limits<qint32>;
    static const qint32 kOdd[] = {0,     -1,      1,  127,           128,           255,        256,
                                  32767, 1 << 30, -2, Limits::max(), Limits::min(), 0x7FC00000, 0x7F800000};
    const qint32 value = dice.OneOf(kOdd);
    bytes.replace(at, 4, QByteArray(reinterpret_cast<const char*>(&value), 4));
}

// Works on its own copy and deals one to four blows: Below(4) gives 0 to 3, and the loop still
// runs at 0. Later blows hit what earlier ones left, and the loop stops once nothing is left, as
// there would be no place to choose. Three of the seven draws, 4 to 6, end in an odd number.
QByteArray Damage(QByteArray bytes, Dice& dice) {
    for (int i = dice.Below(4); i >= 0 && !bytes.isEmpty(); --i) {
        const qsizetype at = dice.Below(int(bytes.size()));
        const int length = 1 + dice.Below(64);
        switch (dice.Below(7)) {
            case 0:
                bytes.truncate(at);
                break;
            case 1:
                bytes.remove(at, length);
                break;
            case 2:
                bytes.insert(at, bytes.mid(dice.Below(int(bytes.size())), length));
                break;
            case 3:
                bytes.replace(at, length, QByteArray(length, 0));
                break;
            case 4:
                bytes[at] = char(dice.Below(256));
                break;
            default:
                WriteOddNumber(bytes, at, dice);
        }
    }
    return bytes;
}

// The file beside the settings tells the outcome, so one from an earlier try has to go before the
// menu loads; otherwise it would count as a refusal of these bytes.
bool TrySettings(const QByteArray& bytes) {
    const QString path = PlayerSettings::filePath();
    Files::Write(path, bytes);
    QFile::remove(path + ".unreadable");
    Scenes::Load(Scene::MainMenu);
    Host::RunFor(0.1);
    return !QFile::exists(path + ".unreadable");
}

// Only an exception while reading counts as a refusal. What is thrown later, when the game is
// opened or played, isn't caught here and ends the whole run.
bool TryGame(const QByteArray& bytes) {
    const QString path = Files::DataFolder() + "/damaged.sav";
    Files::Write(path, bytes);
    std::shared_ptr<GameData> read;
    try {
        read = Utils::ReadGame(path);
    } catch (const std::exception&) {
        return false;
    }
    OpenGame(read, Opening::Resumed, LetComputersPlay);
    const GameData& game = GameData::Instance();
    ComputersTurn::now().startAITurn = true;
    // The round is noted before the game runs on, because the wait below ends when the count has
    // risen above it. A game that stands still until the limit is reported, yet counts as played.
    const int round = game.map->turnCount;
    if (!Host::RunUntil([&] { return game.map->turnCount > round || Session::now().isOver; }, 60'000))
        std::puts("its round doesn't end");
    return true;
}

}  // namespace

int PlayDamagedFiles(const QString& file, unsigned seed, double minutes) {
    const bool isSettings = QFileInfo(file).fileName().startsWith("playerSettings");
    // Only the stream within a save is damaged: the check sum finds what is wrong around it.
    const QByteArray whole = isSettings ? Files::Read(file) : Utils::Decompress(Files::Read(file));
    int played = 0, refused = 0;
    QElapsedTimer time;
    // Each try starts from the whole bytes with dice of its own, so it doesn't depend on the tries
    // before. A run begun at seed 5 uses 7 for its third try, and --seed 7 begins with that very
    // damage.
    for (time.start(); double(time.elapsed()) < minutes * 60'000; ++seed) {
        std::printf("%u\r", seed);  // after a crash, --seed tries the same again
        std::fflush(stdout);
        Dice dice(seed);
        const QByteArray bytes = Damage(whole, dice);
        // Packed and summed anew after the damage, so that the bytes get past the check sum and
        // reach the code that reads the game.
        const bool isPlayed =
            isSettings ? TrySettings(bytes) : TryGame(Utils::WithCheckSum(Utils::Compress(bytes)));
        ++(isPlayed ? played : refused);
    }
    std::printf("%d damaged files were played, %d refused\n", played, refused);
    return 0;
}
