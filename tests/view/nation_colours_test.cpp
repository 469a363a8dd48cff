// Counters, borders and the political map tell nations apart by their colours alone.
#include "board/country_colour.h"
#include "board/sprites.h"
#include "core/content/mod_pictures.h"
#include "support/host.h"

#include <cmath>

namespace {

using Light = std::array<double, 3>;  // red, green and blue light that reaches the eye
using Eye = std::array<Light, 3>;     // how the eye sees red, green and blue

// Each row of a matrix sums to 1, give or take rounding, so white and grey stay as they are for
// every eye and just the hues shift. The numbers apply to linear light, which is why a colour must
// go through LightOf first.
constexpr std::pair<const char*, Eye> kEyes[] = {
    {"normal", {{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}}}},
    {"red-blind",
     {{{0.152286, 1.052583, -0.204868}, {0.114503, 0.786281, 0.099216}, {-0.003882, -0.048116, 1.051998}}}},
    {"green-blind",
     {{{0.367322, 0.860646, -0.227968}, {0.280085, 0.672501, 0.047413}, {-0.011820, 0.042940, 0.968881}}}}};

Light LightOf(const QColor& colour) {
    const auto light = [](double value) {
        // Screen values are not proportional to light, and the matrices may only mix light. This
        // is the sRGB curve with its straight part near black: a channel at 0.5 gives about 0.214.
        return value <= 0.04045 ? value / 12.92 : std::pow((value + 0.055) / 1.055, 2.4);
    };
    return {light(colour.redF()), light(colour.greenF()), light(colour.blueF())};
}

double Sum(const Light& a, const Light& b) {
    return a[0] * b[0] + a[1] * b[1] + a[2] * b[2];
}

// A place in the space of colours where equal steps look equally large (Oklab).
Light Seen(const Light& light, const Eye& eye) {
    Light cones;
    // The matrices have negative terms and terms above 1, so a strong colour can leave the range a
    // screen can show. Pure blue gives the red-blind eye a red of -0.205, which becomes 0 here,
    // and pure green gives 1.053, which becomes 1.
    const Light seen = {std::clamp(Sum(eye[0], light), 0.0, 1.0), std::clamp(Sum(eye[1], light), 0.0, 1.0),
                        std::clamp(Sum(eye[2], light), 0.0, 1.0)};
    const Eye toCones = {{{0.4122, 0.5363, 0.0514}, {0.2119, 0.6807, 0.1074}, {0.0883, 0.2817, 0.6300}}};
    // The cube root turns amounts of light into steps of equal look. White gives three cones near
    // 1, hence a lightness near 1 and two hue values near 0, so black and white lie about 1 apart.
    for (size_t i = 0; i < 3; ++i) cones[i] = std::cbrt(Sum(toCones[i], seen));
    return {Sum({0.2105, 0.7936, -0.0041}, cones), Sum({1.9780, -2.4286, 0.4506}, cones),
            Sum({0.0259, 0.7828, -0.8087}, cones)};
}

QColor ColourOf(const QString& nation) {
    return Utils::MiddleOf(Assets::FindSprite("Units/" + nation + "/Counter full square"), QColor());
}

class NationColours : public HostTest {};

}  // namespace

TEST_F(NationColours, LikelyEnemiesDifferForEveryEye) {
    const std::pair<const char*, const char*> rivals[] = {
        {"Nazi Germany",
         "Soviet Union, Great Britain, USA, France, Poland, Belgium, Netherlands, Luxembourg, Norway, "
         "Denmark, "
         "Yugoslavia, Greece, Canada, Australia, New Zealand, Turkey"},
        {"Italy",
         "Great Britain, USA, France, Greece, Yugoslavia, Soviet Union, Australia, New Zealand, British Raj, "
         "Canada, Spanish Republic, Nazi Germany"},
        {"Bulgaria",
         "Great Britain, Greece, Yugoslavia, Soviet Union, Nazi Germany, Hungary, Romania, Turkey"},
        {"Japan",
         "USA, Great Britain, British Raj, Australia, New Zealand, Netherlands, France, China, Communist "
         "China, "
         "Philippines, Soviet Union, Mongolia"},
        {"Soviet Union",
         "Finland, Romania, Hungary, Slovakia, Croatia, Great Britain, USA, France, Poland, Estonia, Latvia, "
         "Lithuania, Turkey, Iran, Manchukuo, China"},
        {"China", "Communist China, Manchukuo, France, Thailand"},
        {"Communist China", "Manchukuo, USA"},
        {"Great Britain", "Vichy France, Thailand, Iraq, Iran, Finland, Hungary, Romania"},
        {"Spain", "Spanish Republic"}};
    for (const auto& [nation, enemies] : rivals) {
        // The pieces of a long literal are joined before the split, so each must end in a comma
        // and a space, or two names run together. A pair needs listing on one side only, as
        // distance has no direction.
        for (const QString& enemy : QString(enemies).split(", ")) {
            for (const auto& [name, eye] : kEyes) {
                const QColor one = ColourOf(nation), other = ColourOf(enemy);
                // A missing picture ends the test here, since a distance to an invalid colour
                // means nothing. The check below lets the loops go on, so one run reports every
                // pair that is too close.
                ASSERT_TRUE(one.isValid() && other.isValid()) << nation << qPrintable(enemy);
                const Light a = Seen(LightOf(one), eye), b = Seen(LightOf(other), eye);
                EXPECT_GE(std::hypot(a[0] - b[0], a[1] - b[1], a[2] - b[2]), 0.1)
                    << nation << " and " << qPrintable(enemy) << " for " << name << " eyes";
            }
        }
    }
}

TEST_F(NationColours, StayWhenAModBringsANationOfSimilarName) {
    const QColor before = CountryColour("Poland");
    // The key ends in the very words that Poland's own counter would have, so a lookup that
    // matched the end of a key would take the mod's picture for Poland.
    ModContent::moddedUnitsGraphics = {{"Free Poland Counter full square", "white.png", {}}};
    EXPECT_EQ(CountryColour("Poland"), before);
    // The list is static and would otherwise reach later tests.
    ModContent::moddedUnitsGraphics.clear();
}
