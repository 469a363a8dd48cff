/*
 * Lays a picture of the player's choice over the map and lets keys move, scale and fade it. The
 * settings come from the local player or from the map; Place copies them into the working values
 * that Draw uses, and the Save methods carry changes back. A routine loads the picture while a
 * pool thread reads the file, and the keys go on working meanwhile.
 */
#include "view/map_overlay_manager.h"

#include "base/files.h"
#include "base/log.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/settings/key_hint.h"
#include "core/settings/player_settings.h"
#include "core/world/map.h"
#include "host/desktop.h"
#include "host/input.h"
#include "host/scaled_picture.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "ports/peers.h"
#include "ports/sounds.h"
#include "view/tracing_files.h"

#include <QImageReader>
#include <QThreadPool>

#include <atomic>
#include <cmath>

static const InScene<MapOverlayManager> kMapOverlayManagerInScene({Scene::Game, Scene::MapEditor});

namespace {

constexpr int kLongestSide = 8192;  // that graphics cards take
// At scale 1 a picture 1000 pixels wide covers 10 units of the map, at the default scale of 15 it
// covers 150.
constexpr double kPixelsPerUnit = 100;

// Reads the picture in a thread of its own, while the game goes on.
struct PictureRequest {
    explicit PictureRequest(const QString& path) : path(path) {}

    // Runs on the pool thread. `isDone` is set last: whoever sees it true finds the other fields
    // written and no longer changing.
    void Read() {
        QImageReader reader(path);
        // The content counts, not the ending, so a PNG named .jpg can be read too.
        reader.setDecideFormatFromContent(true);
        size = reader.size();
        picture = ReadUpTo(reader, kLongestSide);
        if (picture.isNull()) error = reader.errorString();
        isDone = true;
    }

    const QString path;
    QSize size;  // of the file's picture, which may be larger
    QImage picture;
    QString error;
    std::atomic<bool> isDone = false;
};

// With Shift held the keys change the tracing image in larger steps.
float Step(float fine, float coarse) {
    return Input::IsHeld(KeyCode::LeftShift) ? coarse : fine;
}

Map& TheMap() {
    return *GameData::Instance().map;
}

}  // namespace

// --- Where the image is remembered

Player* MapOverlayManager::FindOnlineLocalPlayer() {
    // Null sends the caller to the map's settings.
    const GameData& game = GameData::Instance();
    return game.isPBEM || Peers::IsRealtimeMultiplayer() ? game.TryFindLocalPlayer() : nullptr;
}

// The values go by position, so their order must match the members of OverlaySettings. A further
// setting has to be added here and in SetMapOverlay, or it is lost on the way.
OverlaySettings MapOverlayManager::GetMapOverlay(const Map& map) {
    return {map.OverlayPosX, map.OverlayPosY, map.OverlayScale, map.OverlayOpacity, map.OverlayPath};
}

void MapOverlayManager::SetMapOverlay(Map& map, const OverlaySettings& overlay) {
    map.OverlayPosX = overlay.PosX;
    map.OverlayPosY = overlay.PosY;
    map.OverlayScale = overlay.Scale;
    map.OverlayOpacity = overlay.Opacity;
    map.OverlayPath = overlay.Path;
}

// While the player has no image set, the map's settings are read, but SaveActiveOverlay writes to
// the player. His first change therefore leaves the map's settings as they were.
OverlaySettings MapOverlayManager::GetActiveOverlay() {
    const Player* player = FindOnlineLocalPlayer();
    return player && player->Overlay.IsSet() ? player->Overlay : GetMapOverlay(TheMap());
}

void MapOverlayManager::MigrateLegacyOverlayToLocalPlayer() {
    Player* player = FindOnlineLocalPlayer();
    if (!player || player->Overlay.IsSet()) return;
    // Taken over only if the map's picture can be found on this device; otherwise the player's
    // settings stay unset.
    const QString file = TracingFiles::Find(TheMap().OverlayPath);
    if (!file.isEmpty() && QFile::exists(file)) player->Overlay = GetMapOverlay(TheMap());
}

void MapOverlayManager::SaveActiveOverlay() const {
    if (Player* player = FindOnlineLocalPlayer()) {
        player->Overlay = settings_;
    } else {
        SetMapOverlay(TheMap(), settings_);
    }
}

// The Save methods each put one working value into `settings_` and write out the whole. A change
// that isn't saved this way is undone by the next Place.
void MapOverlayManager::SaveScale() {
    settings_.Scale = scale_;
    SaveActiveOverlay();
}

void MapOverlayManager::SavePosition() {
    settings_.PosX = float(position_.x());
    settings_.PosY = float(position_.y());
    SaveActiveOverlay();
}

void MapOverlayManager::SaveOpacity() {
    settings_.Opacity = opacity_;
    SaveActiveOverlay();
}

// --- The picture

void MapOverlayManager::OnCreate() {
    instance = this;
}

void MapOverlayManager::OnFirstFrame() {
    // Comes before the settings are read, so that they are already the player's own.
    MigrateLegacyOverlayToLocalPlayer();
    settings_ = GetActiveOverlay();
    Place();
    if (settings_.IsSet()) loading_ = StartRoutine(CR_LoadOverlay());
}

void MapOverlayManager::OpenFileManager() {
    Desktop::FileQuestion question;
    question.title = "Load";
    question.confirm = "Select";
    question.kind = "Images";
    question.endings = QStringList{".jpg", ".png", ".jpeg"};
    question.folder = Files::DataFolder() + "/MODS/";
    // The handle is tested in case the manager is gone when the answer arrives; an empty path
    // means that nothing was picked.
    Desktop::AskForFile(question, [self = Handle<MapOverlayManager>(this)](const QString& path) {
        if (self && !path.isEmpty()) self->Success(path);
    });
}

void MapOverlayManager::Success(const QString& path) {
    // With no image set before, the new one starts fully visible. A picture that replaces another
    // keeps its position, scale and opacity.
    if (!settings_.IsSet()) settings_.Opacity = DEFAULT_OPACITY;
    settings_.Path = TracingFiles::Remember(path);
    SaveActiveOverlay();
    // An earlier load is stopped, or its picture could arrive late and replace the new one.
    loading_.Stop();
    loading_ = StartRoutine(CR_LoadOverlay());
}

// When loading fails, the former picture and its name stay.
Routine MapOverlayManager::CR_LoadOverlay() {
    Sounds::PlayUISound("Click");
    const QString path = TracingFiles::Find(settings_.Path);
    if (path.isEmpty()) {
        Log::Warning("Could not load the map overlay '" + settings_.Path +
                     "': it was neither picked on this device nor does an active mod hold it.");
        co_return;
    }
    // Shared by the routine and the pool thread: if the routine is stopped while it waits, the
    // thread still has a request to write into.
    const auto request = std::make_shared<PictureRequest>(path);
    QThreadPool::globalInstance()->start([request] { request->Read(); });
    const PictureRequest& asked = *request;
    co_await Until([&asked] { return asked.isDone.load(); });
    if (asked.picture.isNull()) {
        Log::Warning("Could not load the map overlay '" + path + "': " + asked.error);
        co_return;
    }
    // Counted across all managers of a run, so that a later one doesn't use a name again.
    static int number = 0;
    pictureName_ = kPictureName + QString::number(++number);
    picture_ = asked.picture;
    // Measured by the file's own size, so a picture that was shrunk for reading still covers the
    // same ground.
    size_ = QSizeF(asked.size) / kPixelsPerUnit;
    // Keys pressed during the loading were saved to `settings_`, so placing again keeps their
    // changes.
    Place();
}

// Also before the picture has been read, or if it can't be: the keys change the remembered place.
void MapOverlayManager::Place() {
    // A scale of 0 would leave the picture without extent, and the keys, which multiply, could
    // never bring it back.
    if (settings_.Scale == 0) settings_.Scale = DEFAULT_SCALE;
    position_ = QPointF(double(settings_.PosX), double(settings_.PosY));
    scale_ = settings_.Scale;
    opacity_ = settings_.Opacity;
}

// `position_` is the south-west corner, which stays in place when the scale changes; the picture
// grows to the north and east.
void MapOverlayManager::Draw(MapMesh& mesh) const {
    const int alpha = int(std::lround(std::clamp(opacity_, 0.0f, 1.0f) * 255));
    mesh.picture(QRectF(position_, size_ * double(scale_)), QRectF(0, 0, 1, 1), qRgba(255, 255, 255, alpha));
}

// --- Keys

QString MapOverlayManager::Tooltip() {
    static constexpr std::pair<const char*, KeyCode PlayerSettings::*> kKeys[] = {
        {"kbd-toggle overlay", &PlayerSettings::ToggleOverlay},
        {"kbd-move overlay up", &PlayerSettings::MoveOverlayUp},
        {"kbd-move overlay down", &PlayerSettings::MoveOverlayDown},
        {"kbd-move overlay left", &PlayerSettings::MoveOverlayLeft},
        {"kbd-move overlay right", &PlayerSettings::MoveOverlayRight},
        {"kbd-scale up", &PlayerSettings::ScaleOverlayUp},
        {"kbd-scale down", &PlayerSettings::ScaleOverlayDown},
        {"kbd-increase opacity", &PlayerSettings::IncreaseOverlayOpacity},
        {"kbd-decrease opacity", &PlayerSettings::DecreaseOverlayOpacity}};
    QStringList lines(Translate("tooltip-import overlay"));
    for (const auto& [text, key] : kKeys) {
        // A key equal to KeyCode() counts as not assigned and gets no line.
        if (PlayerSettings::Instance().*key != KeyCode()) lines << WithKey(text, key);
    }
    return lines.join('\n');
}

void MapOverlayManager::OnFrame() {
    if (Seats::now().isSheetOpen()) return;
    // Not saved: a new manager starts with the image shown.
    if (Input::WasPressed(PlayerSettings::Instance().ToggleOverlay)) isShown_ = !isShown_;
    Scale();
    Move();
    Fade();
}

void MapOverlayManager::Scale() {
    const PlayerSettings& settings = PlayerSettings::Instance();
    // If both keys are held, enlarging wins.
    const bool isLarger = Input::IsHeld(settings.ScaleOverlayUp);
    if (!isLarger && !Input::IsHeld(settings.ScaleOverlayDown)) return;
    // Applied on each frame while the key is held. With Shift, one frame takes a scale of 15 to
    // 15.75.
    scale_ *= isLarger ? Step(1.0001f, 1.05f) : Step(0.9999f, 0.95f);
    SaveScale();
}

void MapOverlayManager::Move() {
    const PlayerSettings& settings = PlayerSettings::Instance();
    const std::pair<KeyCode, QPointF> keys[] = {{settings.MoveOverlayUp, {0, 1}},
                                                {settings.MoveOverlayDown, {0, -1}},
                                                {settings.MoveOverlayLeft, {-1, 0}},
                                                {settings.MoveOverlayRight, {1, 0}}};
    // Keys add up: two held together move the image aslant, opposite ones cancel out.
    for (const auto& [key, direction] : keys) {
        if (!Input::IsHeld(key)) continue;
        position_ += direction * double(Step(0.1f, 2.5f));
        SavePosition();
    }
}

void MapOverlayManager::Fade() {
    const PlayerSettings& settings = PlayerSettings::Instance();
    // The limit is tested before the step, so 0.95 can become 1.05; Draw clamps it.
    if (Input::WasPressed(settings.IncreaseOverlayOpacity) && opacity_ < 1) {
        opacity_ += 0.1f;
    } else if (Input::WasPressed(settings.DecreaseOverlayOpacity) && opacity_ > 0) {
        opacity_ -= 0.1f;
    } else {
        // Without a change nothing is written.
        return;
    }
    SaveOpacity();
}
