// Experience, levels, morale, victories and the history of a unit.
#include "base/log.h"
#include "base/numbers.h"
#include "core/persistence/game_data.h"
#include "core/settings/rules.h"
#include "core/units/figures.h"
#include "core/units/kept_words.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"

namespace {

// Ships and guns learn at half the speed, but always something.
int32_t LearnedBy(const Unit& unit, int32_t amount) {
    if (unit.FilterType != UnitFilters::Boat && unit.Type != UnitTypes::Artillery) return amount;
    // Division cuts towards zero, so 1 / 2 would teach nothing; the bounds keep at least one point
    // in either direction. 5 becomes 2, 1 stays 1, -1 stays -1 and -5 becomes -2.
    return amount == 0 ? 0 : amount > 0 ? std::max(amount / 2, 1) : std::min(amount / 2, -1);
}

// Returns the counter to raise, or null for a kind that has none. The first match wins, so a land
// unit killed aboard a boat counts as a boat, and a dropable one that is neither fighter nor CAS
// counts as a heavy bomber.
uint16_t* KillCounter(Unit& unit, const Unit& killed) {
    if (killed.IsOnBoat || killed.Type == UnitTypes::Boat) return &unit.BoatKill;
    if (killed.Type == UnitTypes::Plane || killed.IsDropable) {
        if (killed.FilterType == UnitFilters::Fighter) return &unit.FighterKill;
        if (killed.FilterType == UnitFilters::CAS) return &unit.CASKill;
        const bool isHeavy = killed.FilterType == UnitFilters::Bomber || killed.IsDropable;
        return isHeavy ? &unit.HeavyBomberKill : nullptr;
    }
    if (killed.Type == UnitTypes::Tank) return &unit.TankKill;
    if (killed.FilterType == UnitFilters::Antitank) return &unit.AntitankKill;
    if (killed.FilterType == UnitFilters::Artillery) return &unit.ArtilleryKill;
    if (killed.FilterType == UnitFilters::Infantry || killed.IsParatrooper) return &unit.InfantryKill;
    return killed.Type == UnitTypes::AA ? &unit.AAKill : nullptr;
}

}  // namespace

void Unit::AddToHistory(const char* text, const QString& name, const QString& place) {
    const Map* map = GameData::Instance().map.get();
    // The list is made with the first entry, and SetCommissionDate takes a missing list to mean
    // that the unit is not commissioned yet. Anything recorded earlier therefore keeps the
    // commission entry from being written.
    if (!StuffThatHappened) StuffThatHappened = std::make_shared<std::vector<QString>>();
    StuffThatHappened->push_back(
        WriteWords(WordsOfHistory((map ? map->Date : Date()).toIsoText(), text, name, place)));
}

QString Unit::TranslateHistory(const QString& line) {
    return ReadWords(line);
}

void Unit::SetCommissionDate() {
    if (!StuffThatHappened) AddToHistory("history-commissioned", Name);
}

void Unit::AddToKillCount(const Unit& unitKilled) {
    // A kill without a counter of its own still counts in the total.
    if (uint16_t* counter = KillCounter(*this, unitKilled)) AddTo(*counter, 1);
    AddTo(TotalKill, 1);
}

void Unit::GetLevelAndXPToNext(int32_t& level, int32_t& xpToNextLevel) const {
    // XP_OF_LEVEL[level] is what the next level requires. Testing MAX_LEVEL first ends the climb
    // before that entry is read, and at the top nothing is left to earn.
    level = 1;
    while (level < MAX_LEVEL && XP >= XP_OF_LEVEL[level]) ++level;
    xpToNextLevel = level < MAX_LEVEL ? XP_OF_LEVEL[level] - XP : 0;
}

int32_t Unit::AddXP(int amount) {
    int32_t gain = amount;
    int32_t bonus = 0;
    if (gain > 0 && OwnerPlayer) {
        const int32_t difficulty = Rules::now().difficulty;
        // The computer's extra goes in before LearnedBy halves the gain, the policy's bonus after
        // it. At difficulty 4 a computer's gun that earns 4 gets (4 + 2) / 2 = 3, plus 1 with the
        // policy.
        if (OwnerPlayer->IsComputer) gain += difficulty == 3 ? 1 : difficulty == 4 ? 2 : 0;
        bonus = OwnerHas(*this, Policies::Type::Lessons_of_war) ? 1 : 0;
    }
    gain = LearnedBy(*this, gain) + bonus;
    AddTo(XP, gain);

    // Must be read before WorkOutFigures, after which MaxHP may differ. A unit at full strength is
    // then filled to the new maximum, while a damaged one is only capped by it.
    const bool isWhole = CurrHP == MaxHP;
    const int32_t levelBefore = Lvl;
    int32_t level = 0;
    int32_t toNext = 0;
    GetLevelAndXPToNext(level, toNext);
    Lvl = static_cast<uint8_t>(level);
    XP = std::max<int16_t>(XP, 0);

    if (level != levelBefore) WorkOutFigures(*this);
    if (MaxHP == 0) {
        Log::Error("-------");
        Log::Error("Max HP is 0 for " + Name.text());
        Log::Error("Base max HP=" + QString::number(BaseMaxHP));
        Log::Error(QString("Is the unit dead? ") + (IsDead ? "True" : "False"));
    }
    CurrHP = isWhole ? MaxHP : std::min(CurrHP, MaxHP);
    return gain;
}

void Unit::AddMorale(int amount) {
    // Political units gain double and lose half, cut towards zero: 5 becomes 10 and -5 becomes -2.
    if (IsPoliticalUnit) amount = amount > 0 ? amount * 2 : amount / 2;
    // For other units strength limits morale: at half HP the cap is 50, so a morale of 80 drops to
    // 50 even when the amount is positive.
    const int cap = IsPoliticalUnit ? 100 : Truncate<int32_t>(GetHPPercent(false) * 100.0f);
    Morale = static_cast<uint8_t>(std::clamp(Morale + amount, 0, cap));
}
