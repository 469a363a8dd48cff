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

#include <QLocale>
#include <QRegularExpression>

namespace {

// How a kind of news is worded. What its text names stands before or behind the words.
enum class Form {
    Plain,           // as it was written
    WordsAlone,      // You lost territory
    ThenWords,       // Panzer IV + was destroyed
    WordsThen,       // You ambushed: + Panzer IV
    WordsThenUnits,  // You got reinforcements! + 2 Tank, Plane
    OfTown,          // Warsaw + was lost
    ByAttacker,      // Panzer IV + was attacked by + T-34
    BySender,        // Italy + transferred you + Panzer IV
    BySenderTown,    // Italy + annexed: + Poprad
    ToFaction,       // Italy + has invited you to join their alliance: + Axis
    ByItself,        // Italy + accepted your alliance proposition.
    Money,
    MoneyForPeace,
    OfCountry,  // You are now playing as + Vichy France
};

struct Wording {
    Form form = Form::Plain;
    const char* key = "";
    const char* withoutSender = nullptr;  // said when the nation it comes from has left the game
};

const Wording kWordings[] = {
    {},
    {Form::OfTown, "notif-lost vp"},
    {Form::ThenWords, "notif-low health"},
    {Form::ThenWords, "notif-out of supplies"},
    {Form::ByAttacker, "notif-was attacked"},
    {Form::WordsThen, "notif-you ambushed"},
    {Form::ThenWords, "notif-was killed"},
    {Form::ThenWords, "notif-was destroyed"},
    {Form::ThenWords, "notif-was sunk"},
    {Form::ThenWords, "notif-was shot down"},
    {Form::ThenWords, "notif-surrendered"},
    {Form::ThenWords, "notif-detonated"},
    {Form::ThenWords, "notif-no path found"},
    {Form::ThenWords, "notif-reached destination"},
    {Form::BySender, "notif-bought from you", "ERROR: UNIT PURCHASE."},
    {Form::BySender, "notif-transferred you", "ERROR: UNIT TRANSFER."},
    {Form::BySenderTown, "txt-tile annexed", "ERROR: VP ANNEXED."},
    {Form::BySenderTown, "txt-tile transfer received", "ERROR: VP RECEIVED."},
    {Form::BySenderTown, "txt-tile transfer lost ownership", "ERROR: VP OWNERSHIP LOSS."},
    {Form::WordsThen, "notif-new tech"},
    {Form::ToFaction, "notif-player invited you in his alliance", "ERROR: ALLIANCE PROPOSITION."},
    {Form::ByItself, "info-alliance proposition accepted", "ERROR: ALLIANCE PROPOSITION ACCEPTED."},
    {Form::ByItself, "info-alliance proposition rejected", "ERROR: ALLIANCE PROPOSITION REJECTED."},
    {Form::Money, "notif-received funds 1", "ERROR: MONEY PURCHASE."},
    {Form::MoneyForPeace, "info-sent you money", "ERROR: NEUTRALITY MONEY TRANSFER."},
    {Form::OfCountry, "notif-your country changed"},
    {Form::WordsAlone, "notif-you lost territory"},
    {Form::WordsAlone, "notif-you gained territory"},
    {Form::WordsThenUnits, "notif-player got reinforcements"},
    {Form::WordsAlone, "notif-allies got reinforcements"},
    {Form::WordsAlone, "notif-enemy got reinforcements"},
};

const Tile* TileOf(const Notification& news) {
    const QStringList place = news.Description.split(':');
    return GameData::Instance().map->FindTile(place.value(0).toInt(), place.value(1).toInt());
}

// A town's airfield and harbour bear its name too.
bool IsOutsideItsTown(const Tile& tile) {
    const auto& points = Towns::now().victoryPoints;
    return tile.Type != "City" && std::any_of(points.begin(), points.end(), [&](const Tile* other) {
               return other != &tile && other->CityName == tile.CityName;
           });
}

QString NameOfTown(const Tile* tile) {
    if (!tile) return {};
    if (!tile->CityName.isEmpty()) {
        return IsOutsideItsTown(*tile) ? tile->CityName + " (" + tile->GetLocalizedDisplayName() + ')'
                                       : tile->CityName;
    }
    return tile->GetLocalizedDisplayName();
}

// Where somebody fell: the town there, or the nearest. " (Tobruk)"
QString PlaceOfLoss(const Notification& news) {
    constexpr int kNear = 5;  // hexes
    const QPoint hex = HexLayout::HexAt({news.PosX, news.PosY});
    const Tile* const place = GameData::Instance().map->FindTile(hex.x(), hex.y());
    const bool isLoss = news.IsUnitDeathNotification() && (news.PosX != 0 || news.PosY != 0);
    if (!isLoss || !place) return {};
    QString name = place->CityName;
    int least = name.isEmpty() ? kNear + 1 : 0;
    for (const Tile* town : Towns::now().victoryPoints) {
        const int away = Utils::GetHeuristicDistance(*place, *town);
        if (away >= least || town->CityName.isEmpty()) continue;
        least = away;
        name = town->CityName;
    }
    return name.isEmpty() ? QString() : " (" + name + ')';
}

// "2 Tank, Plane" for "Tank;Plane;Tank"
QString CountUnits(const QString& names) {
    const QStringList all = names.split(';', Qt::SkipEmptyParts);
    QStringList counted = all;
    counted.removeDuplicates();
    for (QString& name : counted) {
        const auto amount = all.count(name);
        name = Unit::TryTranslateUnitName(name);
        if (amount > 1) name.prepend(QString::number(amount) + ' ');
    }
    return JoinNames(counted);
}

}  // namespace

QString DescribeNotification(const Notification& news) {
    const auto kind = size_t(news.Type);
    const Wording wording = kind < std::size(kWordings) ? kWordings[kind] : Wording();
    const Player* sender = GameData::Instance().TryFindPlayerByName(news.SenderName);
    if (wording.withoutSender && !sender) return wording.withoutSender;
    const QString words = Translate(wording.key);
    const QString country = sender ? LocalizedCountry(sender->FamiliarName()) : QString();
    const QString amount = QString::number(double(news.Amount), 'f', QLocale::FloatingPointShortest);
    const QString& named = news.Description;
    const auto text = [&]() -> QString {
        switch (wording.form) {
            case Form::Plain:
                return ReadWords(named);
            case Form::WordsAlone:
                return words;
            case Form::ThenWords:
                return ReadWords(named, KeptWord::Unit) + words + PlaceOfLoss(news);
            case Form::WordsThen:
                return words + ReadWords(named, KeptWord::Unit);
            case Form::WordsThenUnits:
                return words + ' ' + CountUnits(named);
            case Form::OfTown:
                return NameOfTown(TileOf(news)) + words;
            case Form::ByAttacker:
                return Unit::TryTranslateUnitName(named.section(';', 0, 0)) + words +
                       Unit::TryTranslateUnitName(named.section(';', 1));
            case Form::BySender:
                return country + words + Unit::TryTranslateUnitName(named);
            case Form::BySenderTown:
                return country + words + NameOfTown(TileOf(news));
            case Form::ToFaction:
                return country + words + Translate(sender->Faction);
            case Form::ByItself:
                return country + words;
            case Form::Money:
                return words + ' ' + amount + Translate("notif-received funds 2") + country;
            case Form::MoneyForPeace:
                return country + words + amount + ' ' + Translate("txt-funds");
            case Form::OfCountry:
                return words + LocalizedCountry(named);
        }
        return named;
    };
    static const QRegularExpression gaps("[ \\n]+");  // French has blanks that must stay as they are
    return CloseGaps(text().trimmed().replace(gaps, " "));
}
