#include "service/store/store.h"

#include "online/records/json.h"

#include <QDir>
#include <QMutex>
#include <QSqlError>
#include <QThread>
#include <QUrl>
#include <QVariant>

namespace {

constexpr const char* kTables[] = {
    "CREATE TABLE account (id TEXT PRIMARY KEY, name TEXT NOT NULL,"
    " name_key TEXT NOT NULL UNIQUE, email TEXT NOT NULL, email_key TEXT NOT NULL UNIQUE,"
    " password TEXT NOT NULL, confirmed INTEGER NOT NULL, banned INTEGER NOT NULL DEFAULT 0,"
    " language TEXT NOT NULL, bio TEXT NOT NULL DEFAULT '', avatar BYTEA,"
    " won INTEGER NOT NULL DEFAULT 0, lost INTEGER NOT NULL DEFAULT 0,"
    " forfeited INTEGER NOT NULL DEFAULT 0, turns INTEGER NOT NULL DEFAULT 0,"
    " created BIGINT NOT NULL, login BIGINT)",
    "CREATE TABLE token (digest TEXT PRIMARY KEY,"
    " account TEXT NOT NULL REFERENCES account(id) ON DELETE CASCADE, until BIGINT NOT NULL)",
    "CREATE INDEX token_account ON token(account)",
    "CREATE INDEX token_until ON token(until)",
    "CREATE TABLE code (account TEXT NOT NULL REFERENCES account(id) ON DELETE CASCADE,"
    " purpose TEXT NOT NULL, digest TEXT NOT NULL, until BIGINT NOT NULL, tries INTEGER NOT NULL,"
    " PRIMARY KEY (account, purpose))",
    "CREATE TABLE session (id TEXT PRIMARY KEY, version BIGINT NOT NULL,"
    " state INTEGER NOT NULL, name TEXT NOT NULL, description TEXT NOT NULL, password TEXT NOT NULL,"
    " search TEXT NOT NULL, host TEXT REFERENCES account(id) ON DELETE SET NULL,"
    " active TEXT REFERENCES account(id) ON DELETE SET NULL, turn INTEGER NOT NULL,"
    " nation TEXT NOT NULL, settings TEXT NOT NULL, mods TEXT NOT NULL, created BIGINT NOT NULL,"
    " updated BIGINT NOT NULL, played BIGINT)",
    "CREATE INDEX session_state ON session(state, updated)",
    "CREATE TABLE seat (session TEXT NOT NULL REFERENCES session(id) ON DELETE CASCADE,"
    " number INTEGER NOT NULL, nation TEXT NOT NULL, player TEXT NOT NULL,"
    " account TEXT REFERENCES account(id) ON DELETE SET NULL, opens INTEGER NOT NULL,"
    " computer INTEGER NOT NULL, forfeited INTEGER NOT NULL, last_turn INTEGER NOT NULL,"
    " PRIMARY KEY (session, number))",
    "CREATE INDEX seat_account ON seat(account)",
    "CREATE TABLE game (session TEXT PRIMARY KEY REFERENCES session(id) ON DELETE CASCADE,"
    " hash TEXT NOT NULL, data BYTEA NOT NULL)",
};

QVariant Text(const QString& text) {
    return text.isNull() ? QString("") : text;
}
QVariant Id(const QUuid& id) {
    return id.isNull() ? QVariant(QMetaType(QMetaType::QString)) : id.toString(QUuid::WithoutBraces);
}
QVariant Time(Date when) {
    return qlonglong(when.ticks());
}
QVariant Time(const std::optional<Date>& when) {
    return when ? Time(*when) : QVariant(QMetaType(QMetaType::LongLong));
}
QVariant Flag(bool flag) {
    return int(flag);
}

QUuid ToId(const QVariant& value) {
    return value.isNull() ? QUuid() : QUuid::fromString(value.toString());
}
Date ToTime(const QVariant& value) {
    return Date(value.toLongLong(), Date::Utc);
}
std::optional<Date> ToOptionalTime(const QVariant& value) {
    return value.isNull() ? std::nullopt : std::optional(ToTime(value));
}

QString SearchTextOf(const StoredSession& session) {
    const auto& details = session.details;
    return Store::KeyOf(details.Name + '\n' + details.Description + '\n' + details.HostUsername);
}

}  // namespace

QString Store::KeyOf(const QString& name) {
    return name.normalized(QString::NormalizationForm_C).toCaseFolded();
}

Store::Store(const ServiceSettings& settings) {
    static QMutex mutex;  // one thread at a time looks whether there are tables
    static int last = 0;
    const QMutexLocker lock(&mutex);
    connection_ = QStringLiteral("store %1").arg(++last);
    if (settings.database.isEmpty()) {
        QDir().mkpath(settings.folder);
        database_ = QSqlDatabase::addDatabase("QSQLITE", connection_);
        database_.setDatabaseName(settings.folder + "/service.sqlite");
        database_.setConnectOptions("QSQLITE_BUSY_TIMEOUT=20000");
    } else {
        const QUrl url(settings.database);
        database_ = QSqlDatabase::addDatabase("QPSQL", connection_);
        database_.setHostName(url.host());
        if (url.port() > 0) database_.setPort(url.port());
        database_.setUserName(url.userName(QUrl::FullyDecoded));
        database_.setPassword(url.password(QUrl::FullyDecoded));
        database_.setDatabaseName(url.path(QUrl::FullyDecoded).mid(1));
    }
    if (!database_.open()) throw StoreError("The database can't be opened: " + database_.lastError().text());
    if (settings.database.isEmpty()) {
        Run("PRAGMA journal_mode = WAL");
        Run("PRAGMA synchronous = FULL");  // what was answered is on the disk
        Run("PRAGMA foreign_keys = ON");
    }
    CreateTables();
}

Store::~Store() {
    prepared_.clear();
    database_ = QSqlDatabase();
    QSqlDatabase::removeDatabase(connection_);
}

template <typename Work>
bool Store::Transaction(Work&& work) {
    if (!database_.transaction()) throw StoreError(database_.lastError().text());
    bool isDone = false;
    try {
        isDone = work();
    } catch (...) {
        database_.rollback();
        throw;
    }
    if (!isDone) {
        database_.rollback();
    } else if (!database_.commit()) {
        const QString error = database_.lastError().text();
        database_.rollback();
        throw StoreError(error);
    }
    return isDone;
}

void Store::CreateTables() {
    for (int tries = 5; !database_.tables().contains("game"); tries--) {
        try {
            Transaction([this] {
                for (const char* table : kTables) {
                    QString sql = table;
                    if (database_.driverName() == "QSQLITE") sql.replace("BYTEA", "BLOB");
                    QSqlQuery query(database_);
                    if (!query.exec(sql)) throw StoreError(query.lastError().text());
                }
                return true;
            });
        } catch (const StoreError&) {
            if (tries == 0) throw;
            QThread::msleep(200);  // another server makes them just now
        }
    }
}

Store::Rows Store::Run(const char* sql, const QVariantList& values) {
    std::shared_ptr<QSqlQuery>& query = prepared_[sql];
    if (!query) {
        query = std::make_shared<QSqlQuery>(database_);
        query->setForwardOnly(true);
        if (!query->prepare(sql)) {
            const QString error = query->lastError().text();
            query.reset();
            throw StoreError(error);
        }
    }
    for (int i = 0; i < values.size(); i++) query->bindValue(i, values[i]);
    if (!query->exec()) throw StoreError(query->lastError().text());
    return Rows(*query);
}

// Accounts

bool Store::AddAccount(const StoredAccount& account) {
    const auto& profile = account.profile;
    return Run("INSERT INTO account (id, name, name_key, email, email_key, password, confirmed, language,"
               " created) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?) ON CONFLICT DO NOTHING",
               {Id(account.id), Text(profile.username), Text(KeyOf(profile.username)), Text(account.email),
                Text(KeyOf(account.email)), Text(account.password), Flag(account.isConfirmed),
                Text(profile.language), Time(profile.createdAtUtc)})
               .numRowsAffected() == 1;
}

#define ACCOUNT                                                                                       \
    "SELECT id, email, password, confirmed, name, language, bio, won, lost, forfeited, turns, login," \
    " created, banned FROM account WHERE "

std::optional<StoredAccount> Store::ReadAccount(Rows query) {
    if (!query.next()) return {};
    StoredAccount account{.id = ToId(query.value(0)),
                          .email = query.value(1).toString(),
                          .password = query.value(2).toString(),
                          .isConfirmed = query.value(3).toBool(),
                          .profile = {.username = query.value(4).toString(),
                                      .language = query.value(5).toString(),
                                      .bio = query.value(6).toString(),
                                      .gamesWon = query.value(7).toInt(),
                                      .gamesLost = query.value(8).toInt(),
                                      .gamesForfeited = query.value(9).toInt(),
                                      .turnsPlayed = query.value(10).toInt(),
                                      .lastLoginUtc = ToOptionalTime(query.value(11)),
                                      .createdAtUtc = ToTime(query.value(12)),
                                      .banned = query.value(13).toBool()}};
    return account;
}
std::optional<StoredAccount> Store::FindAccount(const QUuid& id) {
    return ReadAccount(Run(ACCOUNT "id = ?", {Id(id)}));
}
std::optional<StoredAccount> Store::FindAccountNamed(const QString& name) {
    return ReadAccount(Run(ACCOUNT "name_key = ?", {Text(KeyOf(name))}));
}
std::optional<StoredAccount> Store::FindAccountWithEmail(const QString& email) {
    return ReadAccount(Run(ACCOUNT "email_key = ?", {Text(KeyOf(email))}));
}

void Store::RemoveAccount(const QUuid& id) {
    Run("DELETE FROM account WHERE id = ?", {Id(id)});
}
void Store::RemoveUnconfirmedBefore(Date created) {
    Run("DELETE FROM account WHERE confirmed = 0 AND created < ?", {Time(created)});
}
void Store::SetLanguage(const QUuid& account, const QString& language) {
    Run("UPDATE account SET language = ? WHERE id = ?", {Text(language), Id(account)});
}
void Store::SetBio(const QUuid& account, const QString& bio) {
    Run("UPDATE account SET bio = ? WHERE id = ?", {Text(bio), Id(account)});
}
void Store::SetAvatar(const QUuid& account, const QByteArray& jpeg) {
    Run("UPDATE account SET avatar = ? WHERE id = ?", {jpeg, Id(account)});
}
std::optional<QByteArray> Store::FindAvatar(const QString& name) {
    Rows query = Run("SELECT avatar FROM account WHERE name_key = ?", {Text(KeyOf(name))});
    return query.next() ? std::optional(query.value(0).toByteArray()) : std::nullopt;
}
void Store::SetPassword(const QUuid& account, const QString& hash) {
    Run("UPDATE account SET password = ? WHERE id = ?", {Text(hash), Id(account)});
}
void Store::SetConfirmed(const QUuid& account) {
    Run("UPDATE account SET confirmed = 1 WHERE id = ?", {Id(account)});
}
void Store::SetBanned(const QUuid& account, bool isBanned) {
    Run("UPDATE account SET banned = ? WHERE id = ?", {Flag(isBanned), Id(account)});
}
void Store::NoteLogin(const QUuid& account, Date when) {
    Run("UPDATE account SET login = ? WHERE id = ?", {Time(when), Id(account)});
}

// Logins

void Store::AddToken(const QString& digest, const QUuid& account, Date until) {
    Run("INSERT INTO token (digest, account, until) VALUES (?, ?, ?)",
        {Text(digest), Id(account), Time(until)});
}
std::optional<TokenHolder> Store::FindToken(const QString& digest) {
    Rows query =
        Run("SELECT account.id, account.name, account.banned, token.until FROM token"
            " JOIN account ON account.id = token.account WHERE token.digest = ?",
            {Text(digest)});
    if (!query.next()) return {};
    TokenHolder caller{ToId(query.value(0)), query.value(1).toString(), query.value(2).toBool(),
                       ToTime(query.value(3))};
    return caller;
}
void Store::EndTokenAt(const QString& digest, Date until) {
    Run("UPDATE token SET until = ? WHERE digest = ? AND until > ?",
        {Time(until), Text(digest), Time(until)});
}
void Store::RemoveToken(const QString& digest) {
    Run("DELETE FROM token WHERE digest = ?", {Text(digest)});
}
void Store::RemoveTokens(const QUuid& account, const QString& digestToKeep) {
    Run("DELETE FROM token WHERE account = ? AND digest <> ?", {Id(account), Text(digestToKeep)});
}
void Store::RemoveTokensBefore(Date until) {
    Run("DELETE FROM token WHERE until < ?", {Time(until)});
}

// Codes

void Store::SetCode(const QUuid& account, const char* purpose, const QString& digest, Date until) {
    Run("INSERT INTO code (account, purpose, digest, until, tries) VALUES (?, ?, ?, ?, 0)"
        " ON CONFLICT (account, purpose) DO UPDATE"
        " SET digest = excluded.digest, until = excluded.until, tries = 0",
        {Id(account), QString(purpose), Text(digest), Time(until)});
}
bool Store::IsCodeFresh(const QUuid& account, const char* purpose, Date since) {
    return Run("SELECT 1 FROM code WHERE account = ? AND purpose = ? AND until > ?",
               {Id(account), QString(purpose), Time(since)})
        .next();
}
bool Store::TryCode(const QUuid& account, const char* purpose, const QString& digest, Date now,
                    int mostTries) {
    const bool mayTry = Run("UPDATE code SET tries = tries + 1 WHERE account = ? AND purpose = ?"
                            " AND until > ? AND tries < ?",
                            {Id(account), QString(purpose), Time(now), mostTries})
                            .numRowsAffected() == 1;
    return mayTry && Run("SELECT 1 FROM code WHERE account = ? AND purpose = ? AND digest = ?",
                         {Id(account), QString(purpose), Text(digest)})
                         .next();
}
std::optional<QUuid> Store::FindCodeOwner(const char* purpose, const QString& digest, Date now) {
    Rows query = Run("SELECT account FROM code WHERE purpose = ? AND digest = ? AND until > ?",
                     {QString(purpose), Text(digest), Time(now)});
    return query.next() ? std::optional(ToId(query.value(0))) : std::nullopt;
}
void Store::RemoveCode(const QUuid& account, const char* purpose) {
    Run("DELETE FROM code WHERE account = ? AND purpose = ?", {Id(account), QString(purpose)});
}

// Sessions

#define SESSION                                                                                          \
    "SELECT session.id, session.state, session.name, session.description, host.name, active.name,"       \
    " session.turn, session.password, session.settings, session.mods, session.created, session.updated," \
    " session.played, session.host, session.active, session.nation, session.version FROM session"        \
    " LEFT JOIN account AS host ON host.id = session.host"                                               \
    " LEFT JOIN account AS active ON active.id = session.active WHERE "

StoredSession Store::ReadSession(const Rows& query) {
    StoredSession session;
    auto& details = session.details;
    details.Id = ToId(query.value(0));
    details.State = GameSessionStates(query.value(1).toInt());
    details.Name = query.value(2).toString();
    details.Description = query.value(3).toString();
    details.HostUsername = query.value(4).toString();
    details.ActivePlayerUsername = query.value(5).toString();
    details.TurnNumber = query.value(6).toInt();
    session.password = query.value(7).toString();
    details.IsPasswordProtected = !session.password.isEmpty();
    details.Settings = query.value(8).toString();
    FromJson(query.value(9).toString().toUtf8(), details.Mods);
    details.CreatedAtUtc = ToTime(query.value(10));
    details.UpdatedAtUtc = ToTime(query.value(11));
    details.LastPlayedAtUtc = ToOptionalTime(query.value(12));
    session.host = ToId(query.value(13));
    session.active = ToId(query.value(14));
    session.nation = query.value(15).toString();
    session.version = query.value(16).toLongLong();
    return session;
}

void Store::ReadSeats(StoredSession& session) {
    Rows query =
        Run("SELECT seat.number, seat.nation, seat.player, seat.account, account.name,"
            " seat.opens, seat.computer, seat.forfeited, seat.last_turn FROM seat"
            " LEFT JOIN account ON account.id = seat.account WHERE seat.session = ?"
            " ORDER BY seat.number",
            {Id(session.details.Id)});
    while (query.next()) {
        StoredSeat seat;
        seat.index = query.value(0).toInt();
        seat.nation = query.value(1).toString();
        seat.playerName = query.value(2).toString();
        if (!query.value(3).isNull()) seat.userId = ToId(query.value(3));
        seat.username = query.value(4).toString();
        seat.isPlayingFirst = query.value(5).toBool();
        seat.isAIcontrolled = query.value(6).toBool();
        seat.hasForfeited = query.value(7).toBool();
        seat.lastTurn = query.value(8).toInt();
        session.seats.push_back(std::move(seat));
    }
}

void Store::AddSession(const StoredSession& session, const StoredGame& game) {
    const auto& details = session.details;
    Transaction([&] {
        Run("INSERT INTO session (id, version, state, name, description, password, search, host, turn, "
            "nation,"
            " settings, mods, created, updated) VALUES (?, 0, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)",
            {Id(details.Id), int(details.State), Text(details.Name), Text(details.Description),
             Text(session.password), Text(SearchTextOf(session)), Id(session.host), details.TurnNumber,
             Text(session.nation), Text(details.Settings), QString::fromUtf8(ToJson(details.Mods)),
             Time(details.CreatedAtUtc), Time(details.UpdatedAtUtc)});
        for (const StoredSeat& seat : session.seats) {
            Run("INSERT INTO seat (session, number, nation, player, opens, computer, forfeited, last_turn)"
                " VALUES (?, ?, ?, ?, ?, ?, 0, -1)",
                {Id(details.Id), seat.index, Text(seat.nation), Text(seat.playerName),
                 Flag(seat.isPlayingFirst), Flag(seat.isAIcontrolled)});
        }
        Run("INSERT INTO game (session, hash, data) VALUES (?, ?, ?)",
            {Id(details.Id), Text(game.hash), game.data});
        return true;
    });
}

std::optional<StoredSession> Store::FindSession(const QUuid& id) {
    Rows query = Run(SESSION "session.id = ?", {Id(id)});
    if (!query.next()) return {};
    StoredSession session = ReadSession(query);
    ReadSeats(session);
    return session;
}

std::vector<StoredSession> Store::FindSessions(const ServerDTOs::FetchGamesRequest& request,
                                               const QUuid& caller) {
    const auto stateOrNone = [&](GameSessionStates state) {
        const bool isWanted = std::count(request.states.begin(), request.states.end(), state) > 0;
        return isWanted ? int(state) : -1;
    };
    QString words = KeyOf(request.search.trimmed());
    words.replace('\\', "\\\\").replace('%', "\\%").replace('_', "\\_");
    Rows query = Run(SESSION
                     "session.state IN (?, ?, ?) AND session.search LIKE ? ESCAPE '\\'"
                     " AND (? = 0 OR session.host = ?) AND (? = 0 OR EXISTS (SELECT 1 FROM seat"
                     " WHERE seat.session = session.id AND seat.account = ?"
                     " AND (seat.forfeited = 0 OR session.state = 2)))"
                     " ORDER BY session.updated DESC LIMIT 200",
                     {stateOrNone(GameSessionStates::OPEN), stateOrNone(GameSessionStates::ONGOING),
                      stateOrNone(GameSessionStates::FINISHED), '%' + words + '%', Flag(request.iAmHost),
                      Id(caller), Flag(request.iAmIn), Id(caller)});
    std::vector<StoredSession> found;
    while (query.next()) found.push_back(ReadSession(query));
    for (StoredSession& session : found) ReadSeats(session);
    return found;
}

std::vector<QUuid> Store::FindSessionsOf(const QUuid& account) {
    Rows query =
        Run("SELECT id FROM session WHERE state < 2 AND (host = ? OR EXISTS (SELECT 1 FROM seat"
            " WHERE seat.session = session.id AND seat.account = ?))",
            {Id(account), Id(account)});
    std::vector<QUuid> found;
    while (query.next()) found.push_back(ToId(query.value(0)));
    return found;
}

std::optional<StoredGame> Store::FindGame(const QUuid& session) {
    Rows query = Run("SELECT data, hash FROM game WHERE session = ?", {Id(session)});
    if (!query.next()) return {};
    StoredGame game{query.value(0).toByteArray(), query.value(1).toString()};
    return game;
}

bool Store::Save(const StoredSession& session, const std::optional<StoredGame>& game,
                 const std::vector<Tally>& tallies) {
    const auto& details = session.details;
    return Transaction([&] {
        // The first step takes the row: whoever comes second finds another version.
        const bool isMine = Run("UPDATE session SET version = version + 1, state = ?, active = ?, turn = ?,"
                                " nation = ?, updated = ?, played = ? WHERE id = ? AND version = ?",
                                {int(details.State), Id(session.active), details.TurnNumber,
                                 Text(session.nation), Time(details.UpdatedAtUtc),
                                 Time(details.LastPlayedAtUtc), Id(details.Id), qlonglong(session.version)})
                                .numRowsAffected() == 1;
        if (!isMine) return false;
        for (const StoredSeat& seat : session.seats) {
            Run("UPDATE seat SET account = ?, computer = ?, forfeited = ?, last_turn = ?"
                " WHERE session = ? AND number = ?",
                {Id(seat.userId.value_or(QUuid())), Flag(seat.isAIcontrolled), Flag(seat.hasForfeited),
                 seat.lastTurn, Id(details.Id), seat.index});
        }
        if (game) {
            Run("UPDATE game SET hash = ?, data = ? WHERE session = ?",
                {Text(game->hash), game->data, Id(details.Id)});
        }
        for (const Tally& tally : tallies) {
            Run("UPDATE account SET won = won + ?, lost = lost + ?, forfeited = forfeited + ?,"
                " turns = turns + ? WHERE id = ?",
                {tally.won, tally.lost, tally.forfeited, tally.turns, Id(tally.account)});
        }
        return true;
    });
}

bool Store::RemoveSession(const StoredSession& session) {
    return Run("DELETE FROM session WHERE id = ? AND version = ?",
               {Id(session.details.Id), qlonglong(session.version)})
               .numRowsAffected() == 1;
}
