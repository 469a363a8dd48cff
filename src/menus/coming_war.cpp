/*
 * Puts a planned war into one sentence for the player. It picks the nation from whose view the war
 * is told, sorts the others into friends and enemies, and returns the first obstacle found, a lack
 * of enemies before a year without units, or else the two sides.
 */
#include "menus/coming_war.h"

#include "core/players/player.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"
#include "menus/open_battle.h"
#include "ui/glance.h"

// The catalogue ends where its wars end; mods may reach further.
static QString TellOfYearWithoutUnits(int year) {
    // Text and glance last from call to call, so the catalogue isn't walked again while year and
    // number of mods stay the same.
    static Glance glance;
    static QString text;
    if (!glance.IsNew(year, PlayerSettings::Instance().ActiveMods.size())) return text;
    int first = 9999, last = 0;
    bool hasUnits = false;
    for (const auto& unit : Utils::GetAllUnits(false)) {
        first = std::min<int>(first, unit->ProductionYear);
        last = std::max<int>(last, unit->EndUseYear);
        // Both ends count: a unit of 1936 to 1943 still serves in 1943 but not in 1944.
        hasUnits |= unit->ProductionYear <= year && year <= unit->EndUseYear;
    }
    text = hasUnits ? QString()
                    : Translate("txt-unit years")
                          .replace("{0}", QString::number(first))
                          .replace("{1}", QString::number(last));
    return text;
}

QString DescribeComingWar(const std::vector<std::shared_ptr<Player>>& nations, bool isFreeForAll, int year) {
    const auto person = std::ranges::find_if(nations, [](const auto& player) { return !player->IsComputer; });
    // Needs at least one nation, as front() has no meaning on an empty list.
    const Player& leader = person == nations.end() ? *nations.front() : **person;
    QStringList friends, enemies;
    for (const auto& player : nations) {
        const bool isFriend = player.get() == &leader || (!isFreeForAll && player->Faction == leader.Faction);
        const char* lead = player->IsComputer ? "drpdwn-IA" : "drpdwn-human";
        const QString name = QString("%1 (%2)").arg(LocalizedCountry(player->Country), Translate(lead));
        // Outside a free-for-all, the default faction has no enemies. A nation that is neither
        // friend nor enemy is left out of the text, and a leader of that faction ends at "no enemy
        // yet".
        const bool isAtPeace = !isFreeForAll && (player->Faction == Player::DEFAULT_FACTION ||
                                                 leader.Faction == Player::DEFAULT_FACTION);
        if (isFriend || !isAtPeace) (isFriend ? friends : enemies) << name;
    }
    if (enemies.isEmpty()) return Translate("txt-no enemy yet");
    if (const QString gap = TellOfYearWithoutUnits(year); !gap.isEmpty()) return gap;
    const QString sides =
        Translate("txt-coming war").replace("{0}", JoinNames(friends)).replace("{1}", JoinNames(enemies));
    return MustTakeTurns(nations, isFreeForAll) ? sides + '\n' + Translate("txt-hot seat") : sides;
}
