/*
 * Shows whether a game counts as iron-man, and on hovering which conditions it breaks.
 * RefreshIronMan gets the verdict and the reasons from the game and keeps them in the mark; the
 * shared tooltip receives them when the pointer enters.
 */
#include "menus/ironman.h"

#include "host/scenes.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"

static const InScene<IronmanTooltip> kIronmanTooltipInScene({Scene::MainMenu}, {.isHidden = true});

namespace {

using Reasons = InvalidIronManReasons;

struct Condition {
    const char* text;
    Reasons brokenBy;
};
// The rows appear in this order. A reason without an entry here would break iron-man without the
// tooltip telling why.
constexpr Condition kConditions[] = {
    {"txt-iron man FOW", Reasons::FOW},
    {"txt-ironman ZoC", Reasons::ZOC},
    {"txt-ironman upkeep", Reasons::UPKEEP},
    {"txt-ironman historical focus", Reasons::HISTORICAL_FOCUS},
    {"txt-realistic supplies", Reasons::REALISTIC_SUPPLIES},
    {"txt-realistic units production on", Reasons::PRODUCTION_TAKES_TIME},
    {"txt-infinite ammo fuel", Reasons::INFINITE_AMMO_FUEL},
    {"txt-weather on", Reasons::WEATHER},
    {"txt-difficulty", Reasons::DIFFICULTY},
    {"txt-no mods", Reasons::MODS},
    {"txt-official scenario", Reasons::OFFICIAL_MAP},
    {"txt-scenario setup", Reasons::SCENARIO_SETUP},
};

}  // namespace

IronmanMark::IronmanMark(QObject* parent) : Button(parent) {
    Localize(*this, "txt-ironman mode");
    onPointerEnter = [this] {
        if (!IronmanTooltip::instance) return;
        IronmanTooltip::instance->RefreshValidations(reasons_);
        IronmanTooltip::instance->Show();
    };
    onPointerExit = [] {
        if (IronmanTooltip::instance) IronmanTooltip::instance->Hide();
    };
}

void IronmanMark::RefreshIronMan(const GameData& game) {
    Set(isOn_, game.IsIronManModeON(reasons_));
    IronmanTooltip* const tooltip = IronmanTooltip::instance;
    // A tooltip already open must be told at once, as it otherwise learns the reasons only when
    // the pointer enters again.
    if (tooltip && tooltip->shown()) tooltip->RefreshValidations(reasons_);
}

void IronmanTooltip::RefreshValidations(const std::vector<Reasons>& reasons) {
    conditions.Clear();
    for (const Condition& condition : kConditions) {
        conditions.Add([&](IronmanCondition& row) {
            row.text = Translate(condition.text);
            // A condition is met when its reason is absent: with FOW and MODS as reasons, two rows
            // are unmet and ten met.
            row.isMet = std::find(reasons.begin(), reasons.end(), condition.brokenBy) == reasons.end();
        });
    }
}
