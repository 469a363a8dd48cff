#include "editor/map/unsaved_work.h"

#include "base/files.h"
#include "base/log.h"
#include "core/persistence/file_note.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/scenario_files.h"
#include "core/world/map.h"
#include "core/world/scenario_events.h"
#include "editor/map/map_files.h"
#include "host/clock.h"
#include "host/input.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "ui/value_row.h"

#include <QDir>

// Its frames come last: in the first one others still bring the opened map into order.
static const InScene<UnsavedWork> kUnsavedWorkInScene({Scene::MapEditor}, {.frame = FrameStep::Last});

namespace {

constexpr float kSecondsBetweenCopies = 20;

// Leaves out what changes while the author only looks: the time spent on the map, and the order of events,
// which their list sorts.
size_t HashOfEditedMap() {
    GameData& game = GameData::Instance();
    Map& map = *game.map;
    const float time = std::exchange(map.CreationTotalTime, 0.0f);
    const std::vector<std::shared_ptr<Event>> events = map.Events;
    std::ranges::stable_sort(map.Events, {}, [](auto& event) { return event->ID; });
    const QByteArray bytes = Utils::ObjectToBlob(Boxed::borrow(game));
    map.CreationTotalTime = time;
    map.Events = events;
    return qHash(bytes);
}

// A file for the copy. One that an earlier run has left isn't replaced: it is the author's work, too.
QString FreeFile() {
    constexpr int kLongest = 120;  // bytes: the name's end must not be cut off
    QString map = EditedMap::mapName;
    while (map.toUtf8().size() > kLongest) map.chop(1);
    const QString name = Translate("txt-unsaved map").replace("{0}", map);
    QFileInfo file = MapFiles::OwnFile(name);
    for (int number = 2; file.exists(); ++number)
        file = MapFiles::OwnFile(name + ' ' + QString::number(number));
    return file.filePath();
}

// The name of the map that is kept in a copy; empty for other files. The copy's own name tells nothing: it is
// in the language that the player had then.
QString MapKeptIn(const QFileInfo& file) {
    const auto note = FileNote::Read(file.filePath());
    return note ? note->unsavedMap : QString();
}

}  // namespace

std::optional<QFileInfo> UnsavedWork::FindCopy() {
    const QStringList maps{QString("*") + GameData::EXTENSION_NAME};
    for (const QFileInfo& file : QDir(Utils::MapsFolder()).entryInfoList(maps, QDir::Files, QDir::Time)) {
        if (!MapKeptIn(file).isEmpty()) return file;
    }
    return std::nullopt;
}

void UnsavedWork::OnCreate() {
    instance = this;
}

void UnsavedWork::OnFirstFrame() {
    NoteSaved();
    GoOnWithCopy();
}

// An author who opens the copy that an earlier run has left goes on with its map, under that map's name.
// Until he saves it, his work lies in the copy alone.
void UnsavedWork::GoOnWithCopy() {
    if (EditedMap::selectedMap != MapFiles::OwnFile(EditedMap::mapName)) return;
    const QString map = MapKeptIn(*EditedMap::selectedMap);
    if (map.isEmpty()) return;
    copy_ = std::exchange(EditedMap::selectedMap, std::nullopt)->filePath();
    EditedMap::mapName = map;
    Hold();
}

void UnsavedWork::Hold() {
    Keep();
    if (copy_.isEmpty()) return;  // nothing has changed since the last save
    Log::Guard("Holding unsaved work", [this] {
        held_ = Files::Read(copy_);
        saved_ = kept_;
    });
}

void UnsavedWork::OnDestroy() {
    DropChanges();
}

bool UnsavedWork::IsThere() const {
    return HashOfEditedMap() != saved_;
}

void UnsavedWork::NoteSaved() {
    saved_ = kept_ = HashOfEditedMap();
    untilCopy_ = kSecondsBetweenCopies;
    DropCopy();
}

void UnsavedWork::OnFrame() {
    untilCopy_ -= Clock::RealFrameTime();
    const bool isDrawing = Input::IsHeld(KeyCode::Mouse0) || Input::IsHeld(KeyCode::Mouse1);
    if (untilCopy_ <= 0 && !isDrawing) Keep();
}

void UnsavedWork::OnQuit() {
    LeaveOpenField();
    Keep();
    saved_ = kept_;  // the copy stays
}

void UnsavedWork::Keep() {
    untilCopy_ = kSecondsBetweenCopies;
    const size_t now = HashOfEditedMap();
    if (now == kept_) return;
    if (now == saved_) return DropChanges();
    if (copy_.isEmpty()) copy_ = FreeFile();
    GameData& game = GameData::Instance();
    game.unsavedMap = EditedMap::mapName;
    Log::Guard("Keeping unsaved work", [&] {
        game.Save(QFileInfo(copy_));
        kept_ = now;
    });
    game.unsavedMap.clear();
}

void UnsavedWork::DropChanges() {
    if (std::exchange(kept_, saved_) == saved_) return;
    if (held_.isEmpty()) return DropCopy();
    Log::Guard("Taking back changes", [this] { Files::Write(copy_, held_); });
}

void UnsavedWork::DropCopy() {
    held_.clear();
    const QFileInfo copy(std::exchange(copy_, {}));
    // The author may have saved the map itself under the copy's name.
    if (copy.isFile() && copy != EditedMap::selectedMap) QFile::remove(copy.filePath());
}
