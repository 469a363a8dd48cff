/*
 * Computes the textures of relief, woods and fields as sheets of numbers and packs four sheets
 * into the channels of each picture. Sheets wrap around and the noise repeats with them, so the
 * pictures can be laid side by side without a seam. Relief is shaped by noise, worn by drops of
 * rain, enlarged and then lit; woods keep at each pixel the lowest density that makes something
 * grow there; fields are divided, filled and then bent. All dice and noise have fixed seeds, so a
 * changed order of draws changes the picture.
 */
#include "ground.h"

#include "canvas.h"

#include <cmath>
#include <vector>

namespace art {
namespace {

constexpr int kSheetSize = 1024;

// A square sheet of values whose opposite edges meet.
class Sheet {
  public:
    explicit Sheet(float value = 0, int size = kSheetSize)
        : size_(size), values_(size_t(size) * size, value) {}
    int size() const { return size_; }
    // The mask wraps a place around the sheet: with 1024, -1 becomes 1023 and 1024 becomes 0. This
    // works just for sizes that are powers of two.
    float& at(int x, int y) { return values_[size_t(y & (size_ - 1)) * size_ + size_t(x & (size_ - 1))]; }
    float at(int x, int y) const { return const_cast<Sheet*>(this)->at(x, y); }
    // Rounds down, not towards zero, so places left of the sheet blend rightly too: -0.25 lies
    // between -1 and 0 with a share of 0.75.
    float between(double x, double y) const {
        const int left = int(std::floor(x)), top = int(std::floor(y));
        const auto u = float(x - left), v = float(y - top);
        return std::lerp(std::lerp(at(left, top), at(left + 1, top), u),
                         std::lerp(at(left, top + 1), at(left + 1, top + 1), u), v);
    }
    // Values are written at once, row by row. A function that reads the sheet being filled may
    // look at its own pixel alone, as the neighbours may have changed already.
    template <typename Value>
    void fill(Value value) {
        for (int y = 0; y < size_; ++y) {
            for (int x = 0; x < size_; ++x) at(x, y) = float(value(x, y));
        }
    }
    // Averages over a square of 2 * radius + 1, first along the rows, then down the columns of
    // that result. The size is always kSheetSize, so smaller sheets must be enlarged before.
    Sheet blurred(int radius) const {
        Sheet across, both;
        for (const auto& [from, to, isAcross] : {std::tuple(this, &across, true), {&across, &both, false}}) {
            for (int line = 0; line < kSheetSize; ++line) {
                const auto value = [&](int i) { return isAcross ? from->at(i, line) : from->at(line, i); };
                float sum = 0;
                for (int i = -radius; i <= radius; ++i) sum += value(i);
                for (int i = 0; i < kSheetSize; ++i) {
                    (isAcross ? to->at(i, line) : to->at(line, i)) = sum / float(2 * radius + 1);
                    // Moves the window by one instead of adding it up anew, so a large radius
                    // costs no more. With radius 1 at pixel 0, the sum of -1, 0, 1 gains 2 and
                    // loses -1.
                    sum += value(i + radius + 1) - value(i - radius);
                }
            }
        }
        return both;
    }

  private:
    int size_;
    std::vector<float> values_;
};

// Unsigned numbers, so that overflow and negative places wrap in a defined way.
uint32_t Hash(int x, int y, uint32_t seed) {
    uint32_t hash = uint32_t(x) * 374761393u + uint32_t(y) * 668265263u + seed * 2246822519u;
    hash = (hash ^ (hash >> 13)) * 1274126177u;
    return hash ^ (hash >> 16);
}

// Soft noise from -1 to 1 with so many waves over the sheet.
double Waves(double x, double y, int waves, uint32_t seed) {
    // x and y count pixels of a full sheet. Callers with a half sheet pass twice their place,
    // those with a double sheet half of it.
    const double u = x * waves / kSheetSize, v = y * waves / kSheetSize;
    const int left = int(std::floor(u)), top = int(std::floor(v));
    const auto slope = [&](int dx, int dy) {
        // The cell after the last is the first again: with 7 waves, 7 becomes 0 and -1 becomes 6.
        // Without this the noise would break at the sheet's edge.
        const auto wrap = [waves](int cell) { return (cell % waves + waves) % waves; };
        const double angle = Hash(wrap(left + dx), wrap(top + dy), seed) * (2 * M_PI / 4294967296.0);
        return std::cos(angle) * (u - left - dx) + std::sin(angle) * (v - top - dy);
    };
    // Slope and curvature are zero at both ends, so no crease shows between cells.
    const auto ease = [](double t) { return t * t * t * (t * (t * 6 - 15) + 10); };
    const double across = ease(u - left), down = ease(v - top);
    return 1.5 * std::lerp(std::lerp(slope(0, 0), slope(1, 0), across),
                           std::lerp(slope(0, 1), slope(1, 1), across), down);
}

double Octaves(double x, double y, int waves, int count, uint32_t seed) {
    double sum = 0, high = 1;
    for (int octave = 0; octave < count; ++octave, high /= 2) {
        // Doubling keeps the number of waves whole, and so the edges still meet: 6 waves are
        // followed by 12 and 24. The weights 1, 1/2, 1/4 let the sum go beyond 1. Each octave
        // takes the next seed, so nearby seeds share some patterns.
        sum += high * Waves(x, y, waves << octave, seed + uint32_t(octave));
    }
    return sum;
}

// Drops of rain run down and carry ground along: valleys branch, crests stay sharp.
void Erode(Sheet& heights, int drops) {
    // Each drop runs over the ground that earlier drops have changed, so the drops can't be
    // computed independently of each other.
    Random dice(1939);
    const Sheet before = heights;
    for (int drop = 0; drop < drops; ++drop) {
        double x = dice.unitDouble() * heights.size(), y = dice.unitDouble() * heights.size();
        double east = 0, south = 0, speed = 1, water = 1, load = 0;
        for (int step = 0; step < 40; ++step) {
            const int left = int(std::floor(x)), top = int(std::floor(y));
            const auto slope = [&](int dx, int dy) {
                return double(heights.between(x + dx, y + dy) - heights.between(x - dx, y - dy)) / 2;
            };
            // The drop mostly follows the slope but keeps 15 % of its former direction, which
            // smooths its path.
            east = east * 0.15 - slope(1, 0) * 0.85;
            south = south * 0.15 - slope(0, 1) * 0.85;
            const double length = std::hypot(east, south);
            // On level ground there is no direction to go, and the division below would fail.
            if (length < 1e-9) break;
            const double high = double(heights.between(x, y));
            // Each step is one pixel long, however steep the ground is.
            x += east / length;
            y += south / length;
            const double fall = high - double(heights.between(x, y));
            // The least fall of 0.01 lets a drop carry a little even where the ground is nearly
            // flat.
            const double carries = std::max(fall, 0.01) * speed * water * 4;
            // A negative amount lays ground down. Going uphill, the drop fills the hollow behind
            // it as far as its load lasts. Going down with a fall of 0.2, speed 1 and water 1, it
            // can carry 0.8: with a load of 1 it drops 0.06, with a load of 0.4 it takes 0.1. It
            // never takes more than the fall, or it would dig below the place it runs to.
            const double taken = fall < 0         ? -std::min(-fall, load)
                                 : load > carries ? (carries - load) * 0.3
                                                  : std::min((carries - load) * 0.25, fall);
            load += taken;
            // The drop takes ground from the neighbours too, or it would dig holes.
            for (int dy = -1; dy <= 2; ++dy) {
                for (int dx = -1; dx <= 2; ++dx) {
                    const bool isNear = (dx == 0 || dx == 1) && (dy == 0 || dy == 1);
                    // Four near pixels at 0.13 and twelve others at 0.04 add up to 1, so the
                    // ground changes by exactly what the load gains or loses.
                    heights.at(left + dx, top + dy) -= float(taken * (isNear ? 0.13 : 0.04));
                }
            }
            // Falling speeds the drop up, climbing slows it; the limit keeps the root from a
            // negative number.
            speed = std::sqrt(std::max(0.0, speed * speed + fall));
            // After 40 steps about 0.3 of the water is left, so drops lay down more towards their
            // end.
            water *= 0.97;
        }
    }
}

// Heights stay while distances double, so slopes become half as steep. The slight blur hides the
// grid of the smaller sheet.
Sheet Enlarged(const Sheet& half) {
    Sheet whole;
    whole.fill([&](int x, int y) { return half.between(x / 2.0, y / 2.0); });
    return whole.blurred(1);
}

// Light from the north-west, from 0 to 1; places deeper than their surroundings are darker.
Sheet Lit(const Sheet& heights, double steepness, double depth) {
    const Sheet around = heights.blurred(9);
    Sheet light;
    light.fill([&](int x, int y) {
        const double dx = double(heights.at(x + 1, y) - heights.at(x - 1, y)) * steepness,
                     dy = double(heights.at(x, y + 1) - heights.at(x, y - 1)) * steepness;
        // Ground that rises to the east or south faces the light. Level ground gets 0.5; with dx
        // and dy both 1 it is 0.5 + 1.155 * 0.36, about 0.92.
        const double lit = (dx + dy) / std::sqrt(1 + dx * dx + dy * dy);
        const double hollow = double(heights.at(x, y) - around.at(x, y)) * depth;
        return std::clamp(0.5 + lit * 0.36 + hollow, 0.0, 1.0);
    });
    return light;
}

// The values are no colours, so nothing may multiply them with the alpha.
QImage Pack(const Sheet& red, const Sheet& green, const Sheet& blue, const Sheet& alpha) {
    // All four sheets must have the size of the first, which sets that of the picture.
    const int size = red.size();
    QImage picture(size, size, QImage::Format_ARGB32);
    // Values outside 0 to 1 are cut off here, so callers needn't do it: 0.5 becomes 128, 1.2
    // becomes 255.
    const auto byte = [](float value) { return int(std::lround(std::clamp(value, 0.0f, 1.0f) * 255)); };
    for (int y = 0; y < size; ++y) {
        auto* line = reinterpret_cast<QRgb*>(picture.scanLine(y));
        for (int x = 0; x < size; ++x) {
            line[x] =
                qRgba(byte(red.at(x, y)), byte(green.at(x, y)), byte(blue.at(x, y)), byte(alpha.at(x, y)));
        }
    }
    return picture;
}

// The crown of a tree is no circle: its edge swings in and out.
struct Tree {
    double x, y, radius;
    // The density of the wood at which the tree's middle appears; lower values come first.
    double needs;
    // `turn` is an angle in radians. `swing` is a share of the radius, at most 0.1 here, so the
    // edge moves by less than 17 % and the divisor in away() stays positive.
    double turn, swing;

    // How far a place lies from the middle: 0 in the middle, 1 at the edge, more beyond it.
    double away(double dx, double dy) const {
        const double angle = std::atan2(dy, dx) + turn;
        return std::hypot(dx, dy) /
               (radius * (1 + swing * (std::sin(3 * angle) + 0.7 * std::sin(5 * angle))));
    }
};

// A grid with chance shifts: no large gaps open, yet no rows show. With 13.2 apart, radii go from
// about 5.5 to 10, so neighbours often overlap. Trees that land beyond the size come in again at
// the opposite edge when they are drawn.
std::vector<Tree> Trees(int size, double apart) {
    std::vector<Tree> trees;
    Random dice(7);
    for (double y = 0; y < size; y += apart * 0.8) {
        for (double x = 0; x < size; x += apart) {
            trees.push_back({x + dice.unitDouble() * apart, y + dice.unitDouble() * apart * 0.9,
                             apart * (0.42 + 0.34 * dice.unitDouble()), 0.02 + 0.72 * dice.unitDouble(),
                             dice.unitDouble() * 2 * M_PI, 0.05 + 0.05 * dice.unitDouble()});
        }
    }
    return trees;
}

}  // namespace

QImage DrawHeights() {
    // Mountains and hills are worn down on a coarser sheet, which takes a quarter of the time and looks
    // smoother.
    Sheet mountains(0, kSheetSize / 2), hills(0, kSheetSize / 2), dunes;
    mountains.fill([](int x, int y) {
        // Noise shifts the place before the ridges are looked up, which bends them. The place is
        // doubled because this sheet has half the size.
        const double u = 2 * x + 30 * Octaves(2 * x, 2 * y, 6, 3, 3),
                     v = 2 * y + 30 * Octaves(2 * x, 2 * y, 6, 3, 9);
        // Highest where the noise crosses zero, and zero crossings form long lines: these become
        // the ridges. Squaring below narrows them.
        const double ridge = 1 - std::abs(Waves(u, v, 7, 20));
        return (ridge * ridge * 0.9 + Octaves(u, v, 9, 6, 21) * 0.75) * 30;
    });
    Erode(mountains, 110000);
    hills.fill([](int x, int y) { return Octaves(2 * x, 2 * y, 17, 4, 50) * 11; });
    Erode(hills, 40000);
    dunes.fill([](int x, int y) {
        // 26 waves down and 9 across are whole numbers, so the dunes meet at the sheet's edges.
        const double way = (y * 26.0 + x * 9.0) / kSheetSize + 0.9 * Octaves(x, y, 6, 3, 60);
        const double wave = way - std::floor(way);
        // A long rise and a short, steep fall: the height is half at 0.35 of the wave and again at
        // 0.85.
        return (wave < 0.7 ? wave / 0.7 : (1 - wave) / 0.3) * 8 * (0.6 + 0.4 * Waves(x, y, 9, 66));
    });
    const Sheet high = Enlarged(mountains), low = Enlarged(hills);
    Sheet crests;
    // Taken from the heights, not from their light: height 0 gives 0.35, height 45 gives 0.85.
    crests.fill([&](int x, int y) { return 0.35 + double(high.at(x, y)) / 90; });
    return Pack(Lit(high, 1.0, 0.02), Lit(low, 1.5, 0.03), Lit(dunes, 0.5, 0), crests);
}

// The density that a wood must have for a tree to reach a place grows from the tree's middle outwards,
// without a leap: so its edge is smooth from near, thin woods have small trees, and no tree is cut.
QImage DrawWoodland() {
    constexpr int kSize = 2 * kSheetSize;  // trees are the smallest things that players look at from near
    constexpr int kShadow = 4;             // pixels that a tree's shadow falls to the south-east
    // `needs` starts at 1 because the lowest value wins; `light` and `shares` are sums and start
    // at 0.
    Sheet light(0, kSize), shares(0, kSize), needs(1, kSize), shadow(0, kSize), paper(0, kSize);
    // Where two trees meet, their light does so softly.
    const auto grow = [&](int x, int y, double need, double lit) {
        // What needs less density counts far more: a need lower by 0.1 weighs about 28 times as
        // much, so the uppermost crown sets the light.
        const double share = std::exp(-need / 0.03);
        needs.at(x, y) = std::min(needs.at(x, y), float(need));
        light.at(x, y) += float(share * lit);
        shares.at(x, y) += float(share);
    };
    for (int y = 0; y < kSize; ++y) {  // between dense trees the ground lies in shade
        // This pass reaches each pixel, so no share is zero when the light is divided by it below.
        for (int x = 0; x < kSize; ++x) grow(x, y, 0.80 + 0.12 * Octaves(x / 2.0, y / 2.0, 40, 2, 70), 0.1);
    }
    for (const Tree& tree : Trees(kSize, 13.2)) {
        const int reach = int(tree.radius * 1.8) + 1;
        const int left = int(tree.x), top = int(tree.y);
        const double tone = 0.13 * Octaves(tree.x / 2, tree.y / 2, 12, 3, 80);
        for (int y = -reach; y <= reach; ++y) {
            for (int x = -reach; x <= reach; ++x) {
                const double dx = left + x - tree.x, dy = top + y - tree.y;
                const double away = tree.away(dx, dy);
                // A tree that needs 0.2 in its middle needs 0.5 at its edge, so a wood of density
                // 0.3 shows just the inner part of the crown. Places beyond the sheet wrap around.
                grow(left + x, top + y, tree.needs + 0.3 * away * away,
                     0.52 - (dx + dy) / tree.radius * 0.34 - away * away * 0.1 + tone);
            }
        }
    }
    // Turns the weighted sums into means; this must wait until all trees are in.
    light.fill([&](int x, int y) { return light.at(x, y) / shares.at(x, y); });
    paper.fill([](int x, int y) {
        return 0.55 + 0.16 * Octaves(x / 2.0, y / 2.0, 6, 3, 90) + 0.10 * Waves(x / 2.0, y / 2.0, 97, 95) +
               0.09 * Waves(x / 2.0, y / 2.0, 211, 96);
    });
    // Each pixel takes the need of the place four pixels to the north-west, so the shadow has the
    // crowns' shape at any density. It needs the finished `needs`.
    shadow.fill([&](int x, int y) { return needs.at(x - kShadow, y - kShadow); });
    return Pack(light, needs, paper, shadow);
}

namespace {

struct Field {
    int left, top, wide, tall;
};

// A village divides its land, and divides the parts again.
void Divide(const Field& field, Random& dice, std::vector<Field>& fields) {
    const int most = std::max(field.wide, field.tall);
    // Parts of up to 18 pixels stay whole, and those up to 44 do so by chance. Larger ones are
    // always cut.
    if (most <= 18 || (most <= 44 && dice.range(0, 5) == 0)) {
        fields.push_back(field);
        return;
    }
    // The cut lies between 0.34 and 0.66, so both parts shrink and the division comes to an end.
    const double at = 0.34 + 0.32 * dice.unitDouble();
    Field one = field, other = field;
    if (field.wide * dice.range(0.8f, 1.25f) > float(field.tall)) {
        one.wide = int(field.wide * at);
        // The second part takes the remainder, so rounding leaves no gap: 101 pixels cut at 0.4
        // give 40 and 61.
        other.left += one.wide;
        other.wide -= one.wide;
    } else {
        one.tall = int(field.tall * at);
        other.top += one.tall;
        other.tall -= one.tall;
    }
    Divide(one, dice, fields);
    Divide(other, dice, fields);
}

}  // namespace

QImage DrawFields() {
    Random dice(1914);
    std::vector<Field> fields;
    Divide({0, 0, kSheetSize, kSheetSize}, dice, fields);
    Sheet ripe, light, lane, needs;
    for (const Field& field : fields) {
        const auto crop = float(dice.unitDouble()), tone = float(0.35 + 0.4 * dice.unitDouble());
        const auto need = float(0.05 + 0.9 * dice.unitDouble());
        const bool isAcross = dice.range(0, 2);
        for (int y = 0; y < field.tall; ++y) {
            for (int x = 0; x < field.wide; ++x) {
                const int px = field.left + x, py = field.top + y;
                ripe.at(px, py) = crop;
                // Furrows two pixels wide: places 0 and 1 are darker, 2 and 3 lighter.
                light.at(px, py) = tone + (((isAcross ? x : y) / 2) % 2 ? 0.05f : -0.05f);
                // Just the north and west edges carry a lane, so neighbours share one line instead
                // of drawing two.
                lane.at(px, py) = x == 0 || y == 0 ? 1.0f : 0.0f;
                needs.at(px, py) = need;
            }
        }
    }
    // The borders of fields aren't quite straight.
    Sheet bent[4];
    const Sheet* straight[] = {&ripe, &light, &lane, &needs};
    for (int i = 0; i < 4; ++i) {
        bent[i].fill([&](int x, int y) {
            // Each pixel looks up the place it comes from. All four sheets use the same shift, so
            // lanes stay on the borders of their fields.
            const double east = x + 46 * Waves(x, y, 5, 101) + 9 * Waves(x, y, 23, 102),
                         south = y + 46 * Waves(x, y, 5, 103) + 9 * Waves(x, y, 23, 104);
            // Lanes are one pixel wide and would fray without blending. The other sheets take the
            // nearest value, which keeps each field's own.
            return i == 2 ? straight[i]->between(east, south)
                          : straight[i]->at(int(std::floor(east)), int(std::floor(south)));
        });
    }
    Sheet lit, wet;
    // A tone of 0.5 gives 0.78, and 0.36 where a lane runs through it.
    lit.fill([&](int x, int y) { return 0.56f + 0.44f * bent[1].at(x, y) - 0.42f * bent[2].at(x, y); });
    // Doubling y makes the patches half as tall as wide, and the edges still meet because 2 is
    // whole.
    wet.fill([](int x, int y) { return 0.5 + 0.42 * Octaves(x, y * 2, 27, 3, 99); });
    // Soft edges, or from near the sheet's pixels would show.
    return Pack(bent[0].blurred(1), lit, wet, bent[3].blurred(1));
}

}  // namespace art
