/*
 * Turns a stored piece of news into a sentence in the player's language, and finds the towns that
 * changed hands. DescribeNotification lets Read choose the words by the type of the news, then
 * tidies the blanks. What the Description holds depends on that type: one hex, several split by
 * semicolons, a unit's name, kept words or a finished text. Hexes and senders are looked up in the
 * current GameData, so a game must be loaded first.
 */
#include "ui/battle/news/notification_texts.h"

#include "board/tile_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/kept_words.h"
#include "core/units/unit.h"
#include "core/world/hex_grid.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/notification.h"
#include "core/world/tile.h"
#include "core/world/tile_words.h"
#include "core/world/towns.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"
#include "ui/battle/town_name.h"

#include <QLocale>
#include <QRegularExpression>

namespace {

// Reads one place such as 12:7 as the two numbers that FindTile takes. A part that is no number
// counts as 0, so a list of several places must be split before it comes here. The result can be
// null, and callers have to test it.
const Tile* TileAt(const QString& place) {
    return GameData::Instance().map->FindTile(place.section(':', 0, 0).toInt(),
                                              place.section(':', 1).toInt());
}

// " (Tobruk)": the town on that hex, or the nearest within so many hexes
QString NearTown(const Tile& place, int hexes) {
    // A hex with a name of its own starts with least at 0, so no distance can beat it and its name
    // stays. Otherwise least starts one above the limit: with 5 hexes it is 6, a town 5 away still
    // counts, and a second one also 5 away doesn't replace it.
    QString name = place.CityName;
    int least = name.isEmpty() ? hexes + 1 : 0;
    for (const Tile* town : Towns::now().victoryPoints) {
        const int away = Utils::GetHeuristicDistance(place, *town);
        if (away >= least || town->CityName.isEmpty()) continue;
        least = away;
        name = town->CityName;
    }
    return name.isEmpty() ? QString() : " (" + name + ')';
}

// Where a unit was lost; empty for other news
QString PlaceOfLoss(const Notification& news) {
    constexpr int kNear = 5;
    const QPoint hex = HexLayout::HexAt({news.PosX, news.PosY});
    const Tile* const place = GameData::Instance().map->FindTile(hex.x(), hex.y());
    // A position of 0 and 0 is taken as none given, so such a loss is told without a place. One of
    // the two alone may be 0.
    const bool isLoss = news.IsUnitDeathNotification() && (news.PosX != 0 || news.PosY != 0);
    return isLoss && place ? NearTown(*place, kNear) : QString();
}

// The news name the town's hex. Hexes where reinforcements or convoys enter have no names of their own: then
// the nearest town is named, too.
QString PlaceOfTown(const Notification& news) {
    constexpr int kInSight = 40;
    const Tile* const tile = TileAt(news.Description);
    if (!tile) return {};
    return tile->CityName.isEmpty() ? NameOfTown(*tile) + NearTown(*tile, kInSight) : NameOfTown(*tile);
}

// "2× Tank, Plane" for Tank, Plane and Tank: no language has a plural of each name. Of more kinds than there
// is room for, only two are named: "2× Tank, Plane + 6".
QString CountNames(const QStringList& all, qsizetype room) {
    // Names are counted in the full list, which stays unchanged, while the number is put before
    // the name in the shortened copy. With room for 3, the list Tank, Tank, Plane, Ship, Truck has
    // 4 kinds: Tank and Plane stay, others falls from 5 to 3 to 2, and the end is "+ 2". So the
    // rest is told in single names, not in kinds.
    QStringList counted = all;
    counted.removeDuplicates();
    auto others = all.size();
    if (counted.size() > room) counted = counted.first(2);
    for (QString& name : counted) {
        const auto amount = all.count(name);
        others -= amount;
        if (amount > 1) name.prepend(QString::number(amount) + "×\u00a0");
    }
    return JoinNames(counted) + (others > 0 ? " + " + QString::number(others) : QString());
}

// Turns that a friend has played for an absent player, or the computer if `by` is empty
QString TurnsPlayed(int first, int last, const QString& by) {
    const bool isOne = first == last;
    const char* const byComputer = isOne ? "notif-turn played by computer" : "notif-turns played by computer";
    const char* const byFriend = isOne ? "notif-turn played by friend" : "notif-turns played by friend";
    // The name goes in last, so that braces in it can't be taken for the place of a turn number.
    return Translate(by.isEmpty() ? byComputer : byFriend)
        .replace("{0}", QString::number(first))
        .replace("{1}", QString::number(last))
        .replace("{2}", by);
}

// "12 (Copenhagen, Aarhus, Odense, Aalborg …)"
QString NameTowns(const Notification& news) {
    constexpr int kMostNamed = 4;
    QStringList names;
    for (const Tile* town : FindTowns(news))
        names << (town->CityName.isEmpty() ? NameOfTown(*town) : town->CityName);
    names.removeDuplicates();  // a town's harbour and airfield bear its name, too
    const QString named = JoinNames(names.mid(0, kMostNamed));
    // The number counts different names, not hexes: a town and its harbour are one.
    return names.size() <= kMostNamed ? named : QString("%1 (%2 …)").arg(names.size()).arg(named);
}

// Names are translated before they are counted, so two that read the same in the player's language
// become one entry. The room is the length of the list itself, so no kind is cut off.
QString CountUnits(const QString& names) {
    QStringList all = names.split(';', Qt::SkipEmptyParts);
    std::ranges::transform(all, all.begin(), Unit::TryTranslateUnitName);
    return CountNames(all, all.size());
}

// The words for each kind of news: the compiler tells which kind is missing. The texts themselves hold the
// blanks between their parts.
QString Read(const Notification& news) {
    const QString& named = news.Description;
    const Player* sender = GameData::Instance().TryFindPlayerByName(news.SenderName);
    const QString country = sender ? LocalizedCountry(sender->FamiliarName()) : QString();
    const QString amount = QString::number(double(news.Amount), 'f', QLocale::FloatingPointShortest);
    // PlaceOfLoss is empty unless the news tells of a unit's death, so low health or a missing
    // path can share this with the losses.
    const auto unitThen = [&](const char* words) {
        return ReadWords(named, KeptWord::Unit) + Translate(words) + PlaceOfLoss(news);
    };
    const auto thenUnit = [&](const char* words) {
        return Translate(words) + ReadWords(named, KeptWord::Unit);
    };
    const auto town = [&] { return PlaceOfTown(news); };
    const auto unit = [&] { return Unit::TryTranslateUnitName(named); };
    const auto territory = [&](const char* words) {  // an earlier version named no towns
        return named.isEmpty() ? Translate(words) : Captioned(Translate(words), NameTowns(news));
    };

    using enum NotificationTypes;
    // A default label would silence that warning. Each case but DEFAULT returns, so only that one,
    // or a value outside the list, gets to the end.
    switch (news.Type) {
        case DEFAULT:
            break;
        case VP_LOST:
            if (named.contains(';'))  // while others played for the reader
                return Translate("notif-towns lost meanwhile").replace("{0}", NameTowns(news));
            return town() + Translate("notif-lost vp");
        case UNIT_LOW_HEALTH:
            return unitThen("notif-low health");
        case UNIT_NO_SUPPLIES:
            return unitThen("notif-out of supplies");
        case UNIT_UNDER_ATTACK:
            // Two names in one text: the part before the first semicolon stands before the words,
            // the rest after them.
            return Unit::TryTranslateUnitName(named.section(';', 0, 0)) + Translate("notif-was attacked") +
                   Unit::TryTranslateUnitName(named.section(';', 1));
        case UNIT_AMBUSH:
            return thenUnit("notif-you ambushed");
        case UNIT_KILLED:
            return unitThen("notif-was killed");
        case UNIT_DESTROYED:
            return unitThen("notif-was destroyed");
        case UNIT_SUNK:
            return unitThen("notif-was sunk");
        case UNIT_SHOT_DOWN:
            return unitThen("notif-was shot down");
        case UNIT_SURRENDERED:
            return unitThen("notif-surrendered");
        case UNIT_BLEW_UP:
            return unitThen("notif-detonated");
        case UNIT_CANNOT_FIND_PATH:
            return news.Reason.isEmpty()  // news of an older save
                       ? unitThen("notif-no path found")
                       : Captioned(CountNames(ReadEachWord(named), 3), ReadWords(news.Reason));
        case UNIT_REACHED_DESTINATION:
            return unitThen("notif-reached destination");
        case RESEARCH_COMPLETE:
            return thenUnit("notif-new tech");
        case COUNTRY_CHANGED:
            return Translate("notif-your country changed") + LocalizedCountry(named);
        case TERRITORY_LOSS:
            return territory("notif-you lost territory");
        case TERRITORY_GAIN:
            return territory("notif-you gained territory");
        case REINFORCEMENTS_PLAYER:
            return Translate("notif-player got reinforcements") + ' ' + CountUnits(named);
        case REINFORCEMENTS_ALLIES:
            return Translate("notif-allies got reinforcements");
        case REINFORCEMENTS_ENEMIES:
            return Translate("notif-enemy got reinforcements");
        case PLAYED_BY_COMPUTER:
            // Here Amount holds the first turn played and TurnCreated the last; the Description is
            // the friend's name, or empty for the computer.
            return TurnsPlayed(int(news.Amount), news.TurnCreated, named);
        // News from another nation, which may have left the game.
        case UNIT_PURCHASE:
            // Country is empty without a sender, and the invitation below reads his faction, so
            // these cases test the pointer first.
            return sender ? country + Translate("notif-bought from you") + unit() : "ERROR: UNIT PURCHASE.";
        case UNIT_TRANSFER:
            return sender ? country + Translate("notif-transferred you") + unit() : "ERROR: UNIT TRANSFER.";
        case VP_ANNEXED:
            return sender ? country + Translate("txt-tile annexed") + town() : "ERROR: VP ANNEXED.";
        case VP_RECEIVED:
            return sender ? country + Translate("txt-tile transfer received") + town()
                          : "ERROR: VP RECEIVED.";
        case VP_OWNERSHIP_LOSS:
            return sender ? country + Translate("txt-tile transfer lost ownership") + town()
                          : "ERROR: VP OWNERSHIP LOSS.";
        case ALLIANCE_INVITATION:
            return sender ? country + Translate("notif-player invited you in his alliance") +
                                Translate(sender->Faction)
                          : "ERROR: ALLIANCE PROPOSITION.";
        case ALLIANCE_PROPOSITION_ACCEPTED:
            return sender ? country + Translate("info-alliance proposition accepted")
                          : "ERROR: ALLIANCE PROPOSITION ACCEPTED.";
        case ALLIANCE_PROPOSITION_REJECTED:
            return sender ? country + Translate("info-alliance proposition rejected")
                          : "ERROR: ALLIANCE PROPOSITION REJECTED.";
        case MONEY_TRANSFER:
            return sender ? Translate("notif-received funds 1") + ' ' + amount +
                                Translate("notif-received funds 2") + country
                          : "ERROR: MONEY PURCHASE.";
        case MONEY_TRANSFER_NEUTRALITY:
            return sender ? country + Translate("info-sent you money") + amount + ' ' + Translate("txt-funds")
                          : "ERROR: NEUTRALITY MONEY TRANSFER.";
    }
    return ReadWords(named);  // the whole text was written when it happened
}

}  // namespace

// The parts of a text bring their own blanks, so an empty part can leave two in a row or one at an
// end; both are removed here. Only plain blanks and line breaks are squeezed, which also keeps the
// no-break space that CountNames puts after a number.
QString DescribeNotification(const Notification& news) {
    static const QRegularExpression gaps("[ \\n]+");  // French has blanks that must stay as they are
    return CloseGaps(Read(news).trimmed().replace(gaps, " "));
}

std::vector<const Tile*> FindTowns(const Notification& news) {
    using enum NotificationTypes;
    std::vector<const Tile*> towns;
    if (news.Type != VP_LOST && news.Type != TERRITORY_LOSS && news.Type != TERRITORY_GAIN) return towns;
    for (const QString& place : news.Description.split(';', Qt::SkipEmptyParts)) {
        // A place that the map doesn't know is left out, so the result can be shorter than the
        // list, or empty.
        if (const Tile* const town = TileAt(place)) towns.push_back(town);
    }
    // Compared by primary objective, then secondary, then money, the higher before the lower: a
    // primary objective that yields 10 stands before a secondary one that yields 50. Equal towns
    // keep the order in which the news lists them.
    std::ranges::stable_sort(towns, std::greater(), [](const Tile* town) {
        return std::tuple(town->PrimaryObjective, town->SecondaryObjective, town->MoneyProductionPerTurn);
    });
    return towns;
}
