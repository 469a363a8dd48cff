/*
 * Raises a victory point's flag and changes it when the point's rank or owner does. SetVPFlag
 * compares what should hang there with what does: a first flag appears at once, a new rank
 * exchanges the whole holder, and a new owner alone exchanges only the cloth. In view of a near
 * camera the old part swings out while the new one swings in; otherwise the change is immediate.
 */
#include "board/sprites.h"
#include "board/tile_go.h"
#include "board/victory_flag.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/tile.h"
#include "ports/map_camera.h"

namespace {

constexpr float kMaxOrthographicSize = 100;  // from further away nobody sees the change
constexpr float kSwitchDuration = 0.42f;
constexpr float kSwitchInDelay = 0.1f;
constexpr float kSwitchOverlap = 0.06f;
// Worked out, the new part waits 0.04 s and moves for 0.38 s, so it arrives at 0.42 s, just when
// the switch ends. The old part leaves within 0.16 s, and from 0.04 s until then both move.
constexpr float kInDelay = kSwitchInDelay - kSwitchOverlap;
constexpr float kInDuration = kSwitchDuration - kSwitchInDelay + kSwitchOverlap;
constexpr float kOutDuration = kSwitchInDelay + kSwitchOverlap;
constexpr float kHolderShift = 0.55f;
constexpr float kAccentShift = 0.16f;
constexpr float kSpriteShift = 1.35f;
constexpr float kRotation = 24;
constexpr float kHolderScale = 0.82f;
constexpr float kSpriteScale = 0.58f;
constexpr float kStartAlpha = 0.14f;
constexpr QVector2D kWorldOffset(-1, 2.3f);
constexpr float kHolderRestScale = 0.56f;
constexpr float kRestScale = 1.78f;

// A part that comes starts low, small and tilted, and swings into place.
template <typename T>
void SwingIn(T& part, QVector2D rest, float restScale, QVector2D from, float fromScale) {
    // The tweens name only their goals, so the starting pose has to be set before them; it is also
    // what shows during the delay. A holder starts at 0.56 * 0.82, about 0.46 of full size.
    part.position = rest + from;
    part.scale = restScale * fromScale;
    part.rotation = -kRotation;
    part.alpha = kStartAlpha;
    const TweenOptions swing{.ease = Ease::OutBack, .delay = kInDelay};
    Tween(part, part.position, rest, kInDuration, swing);
    Tween(part, part.scale, restScale, kInDuration, swing);
    Tween(part, part.rotation, 0, kInDuration, swing);
    // Opacity goes without OutBack, which overshoots its goal and would carry alpha past 1.
    Tween(part, part.alpha, 1, kInDuration, {.delay = kInDelay});
}

template <typename T>
void SwingOut(T& part, QVector2D to, float toScale, std::function<void()> onDone) {
    const TweenOptions swing{.ease = Ease::InBack};
    Tween(part, part.position, to, kOutDuration, swing);
    Tween(part, part.scale, part.scale * toScale, kOutDuration, swing);
    Tween(part, part.rotation, kRotation, kOutDuration, swing);
    part.alpha = 1;
    // Callers destroy the part in onDone, so this tween must not end before the other three; all
    // four have the same duration.
    Tween(part, part.alpha, 0, kOutDuration, {.onDone = std::move(onDone)});
}

void Rest(VPFlag::Part& cloth) {
    cloth.position = {};
    cloth.scale = kRestScale;
    cloth.rotation = 0;
    cloth.alpha = 1;
}

}  // namespace

void TileGO::RemoveVPFlag() {
    // Only the standing flag goes; those in leavingFlags are still drawn until their swing ends.
    if (extras_) extras_->flagGO.reset();
}

void TileGO::SetVPFlag() {
    // A hex that has stopped being a victory point keeps its flag until RemoveVPFlag is called.
    if (!tile->IsVictoryPoint) return;
    const QString name = GetVPFlagHolderName();
    // This call also renews the tile's owner pointers, even when the flag turns out to be
    // unchanged.
    const Sprite sprite = Utils::GetFlagSprite(Symbol(ResolveVPFlagCountry()));
    auto& flag = Own().flagGO;
    if (!flag) {
        flag = CreateVPFlagHolder(name);
        flag->representation->sprite = sprite;
        return;
    }
    if (flag->name != name) {
        // The new holder is in its slot, with its cloth, before anything moves. Without animation
        // the old one is destroyed at the end of this block.
        auto previous = std::exchange(flag, CreateVPFlagHolder(name));
        flag->representation->sprite = sprite;
        if (ShouldAnimateVPFlag()) AnimateVPFlagHolderSwitch(std::move(previous), *flag);
    } else if (flag->representation->sprite != sprite) {
        // A cloth that had no picture has nothing to swing out, so it is filled at once.
        flag->representation->sprite&& ShouldAnimateVPFlag() ? AnimateVPFlagSpriteSwitch(*flag, sprite)
                                                             : SetVPFlagInstant(*flag, sprite);
    }
}

QString TileGO::GetVPFlagHolderName() const {
    return tile->PrimaryObjective ? "Major VP" : tile->SecondaryObjective ? "Secondary VP" : "Normal VP";
}

QString TileGO::ResolveVPFlagCountry() {
    // An empty name and one that no player bears both give no owner, and the point flies the
    // neutral flag.
    Player* owner =
        tile->OwnerName.isEmpty() ? nullptr : GameData::Instance().TryFindPlayerByName(tile->OwnerName);
    tile->ownerPlayer = tile->terrainOwner = owner;
    return owner ? owner->Country.text() : "Neutral";
}

QVector2D TileGO::FlagPlace() const {
    return QVector2D(position()) + kWorldOffset;
}

std::unique_ptr<VPFlag> TileGO::CreateVPFlagHolder(const QString& holderName) const {
    auto holder = std::make_unique<VPFlag>();
    holder->name = holderName;
    holder->sprite = Assets::FindSprite("Flags/" + holderName);
    holder->position = FlagPlace();
    holder->representation = std::make_unique<VPFlag::Part>();
    Rest(*holder->representation);
    return holder;
}

bool TileGO::ShouldAnimateVPFlag() const {
    const float size = MapCamera::OrthographicSize();
    // A size of exactly 100 still animates; zero or less never does.
    return size > 0 && size <= kMaxOrthographicSize && MapCamera::IsWithinFOV(position());
}

void TileGO::SetVPFlagInstant(VPFlag& holder, const Sprite& sprite) const {
    // Ends a swing that is under way and puts back the resting pose, or the flag could stay tilted
    // and half faded.
    holder.transition.reset();
    CancelTweens(holder);
    holder.position = FlagPlace();
    holder.scale = kHolderRestScale;
    holder.rotation = 0;
    holder.alpha = 1;
    CancelTweens(*holder.representation);
    holder.representation->sprite = sprite;
    Rest(*holder.representation);
}

void TileGO::AnimateVPFlagHolderSwitch(std::unique_ptr<VPFlag> previous, VPFlag& next) {
    SwingIn(next, FlagPlace(), next.scale, QVector2D(-0.18f, -1.25f) * kHolderShift, kHolderScale);

    previous->transition.reset();
    CancelTweens(*previous);
    // Taken before the move, which empties `previous`. The address stays good while the list
    // grows, since only the owning pointers in it are moved.
    VPFlag* const leaving = previous.get();
    Own().leavingFlags.push_back(std::move(previous));
    SwingOut(*leaving, FlagPlace() + QVector2D(0.14f, 1) * kHolderShift, kHolderScale, [this, leaving] {
        // Several holders may be leaving at once after quick changes, so just this one is taken
        // out.
        std::erase_if(Own().leavingFlags, [&](const auto& flag) { return flag.get() == leaving; });
    });
}

void TileGO::AnimateVPFlagSpriteSwitch(VPFlag& holder, const Sprite& sprite) const {
    VPFlag::Part& cloth = *holder.representation;
    CancelTweens(holder);
    CancelTweens(cloth);
    holder.transition = std::make_unique<VPFlag::Part>();
    // The old picture moves to a part of its own, while the cloth stays the same object with the
    // new picture. A cloth still leaving from an earlier change was dropped by the line above.
    holder.transition->sprite = std::exchange(cloth.sprite, sprite);
    Rest(*holder.transition);
    SwingIn(cloth, {}, kRestScale, QVector2D(-0.12f, -1) * kSpriteShift, kSpriteScale);
    AnimateVPFlagHolderAccent(holder);
    SwingOut(*holder.transition, QVector2D(0.08f, 0.9f) * kSpriteShift, kSpriteScale,
             [&holder] { holder.transition.reset(); });
}

void TileGO::AnimateVPFlagHolderAccent(VPFlag& holder) const {
    constexpr float dip = 0.045f;
    const QVector2D place = FlagPlace();
    holder.position = place;
    holder.scale = kHolderRestScale;  // the holder may have been on its way in
    holder.rotation = 0;
    holder.alpha = 1;
    // The holder dips by 0.16 in 0.045 s and takes the remaining 0.375 s to rise, so it settles
    // together with the cloth. The rise starts only when the dip is done, because both drive the
    // same position.
    Tween(holder, holder.position, place - QVector2D(0, kAccentShift), dip,
          {.ease = Ease::InSine, .onDone = [&holder, place] {
               Tween(holder, holder.position, place, kSwitchDuration - dip, {.ease = Ease::OutBack});
           }});
}
