/*
 * Keeps accounts, logins, codes, sessions and games in SQLite or PostgreSQL over one connection
 * per Store. Every statement goes through Run, which prepares it once and reuses it, and changes
 * that belong together are wrapped in Transaction. The column lists of Accounts, Sessions and
 * Seats make the longer statements and turn rows into records. Rules between callers are kept by
 * the statements themselves: a WHERE names the state that the caller expects, and the number of
 * changed rows tells whether it still held. Foreign keys clear up what hangs on a removed account
 * or session.
 */
#include "service/store/store.h"

#include "service/store/columns.h"
#include "service/store/schema.h"

#include <QDir>
#include <QFile>
#include <QMutex>
#include <QScopeGuard>
#include <QSqlError>
#include <QUrl>

#include <filesystem>

namespace {

// The values that statements take
QVariant Text(const QString& text) {
    return columns::Write(text);
}
// A null identifier becomes an SQL NULL, so a comparison such as "host = ?" then matches no row,
// not even those without a host.
QVariant Id(const QUuid& id) {
    return columns::Write(id);
}
QVariant Time(Date when) {
    return columns::Write(when);
}

// Folded with KeyOf like the words in FindSessions, so that LIKE compares equal forms. The line
// breaks keep the end of one part from running into the start of the next.
QString SearchTextOf(const StoredSession& session) {
    const auto& details = session.details;
    return Store::KeyOf(details.Name + '\n' + details.Description + '\n' + details.HostUsername);
}

// No column is marked as Changes: accounts are changed by the single setters below, not by a whole
// record. The two keys are written but not read back. The avatar isn't listed, so finding an
// account doesn't load the picture.
const Table<StoredAccount>& Accounts() {
    using Record = StoredAccount;
    static const Table<Record> table(
        "account", "",
        {
            COLUMN("id", id),
            COLUMN("name", profile.username),
            {"name_key", [](const Record& record) { return Text(Store::KeyOf(record.profile.username)); }},
            COLUMN("email", email),
            {"email_key", [](const Record& record) { return Text(Store::KeyOf(record.email)); }},
            COLUMN("password", password),
            COLUMN("confirmed", isConfirmed),
            COLUMN("banned", profile.banned),
            COLUMN("language", profile.language),
            COLUMN("bio", profile.bio),
            COLUMN("won", profile.gamesWon),
            COLUMN("lost", profile.gamesLost),
            COLUMN("forfeited", profile.gamesForfeited),
            COLUMN("turns", profile.turnsPlayed),
            COLUMN("created", profile.createdAtUtc),
            COLUMN("login", profile.lastLoginUtc),
        });
    return table;
}

// The account table is joined twice, once for the host and once for the active player, hence the
// two aliases. LEFT JOIN keeps sessions whose host or active player is NULL. Columns without
// Changes stay as AddSession wrote them, apart from the version, which Save counts up in SQL.
const Table<StoredSession>& Sessions() {
    using Record = StoredSession;
    static const Table<Record> table(
        "session",
        " LEFT JOIN account AS host ON host.id = session.host"
        " LEFT JOIN account AS active ON active.id = session.active",
        {
            COLUMN("id", details.Id),
            COLUMN("version", version),
            COLUMN("state", details.State, Column<Record>::Changes),
            COLUMN("name", details.Name),
            COLUMN("description", details.Description),
            COLUMN("password", password),
            {"search", [](const Record& record) { return Text(SearchTextOf(record)); }},
            COLUMN("host", host),
            JOINED("host.name", details.HostUsername),
            COLUMN("active", active, Column<Record>::Changes),
            JOINED("active.name", details.ActivePlayerUsername),
            COLUMN("turn", details.TurnNumber, Column<Record>::Changes),
            COLUMN("nation", nation, Column<Record>::Changes),
            COLUMN("kicked", kicked, Column<Record>::Changes),
            COLUMN("settings", details.Settings),
            COLUMN("mods", details.Mods),
            COLUMN("created", details.CreatedAtUtc),
            COLUMN("updated", details.UpdatedAtUtc, Column<Record>::Changes),
            COLUMN("played", details.LastPlayedAtUtc, Column<Record>::Changes),
        });
    return table;
}

// Seats without an account, such as those of a removed one, are read too, with an empty username.
// Save may change who sits there and how the seat fares, but not its nation or number.
const Table<StoredSeat>& Seats() {
    using Record = StoredSeat;
    static const Table<Record> table("seat", " LEFT JOIN account ON account.id = seat.account",
                                     {
                                         COLUMN("session", session),
                                         COLUMN("number", index),
                                         COLUMN("nation", nation),
                                         COLUMN("player", playerName),
                                         COLUMN("account", userId, Column<Record>::Changes),
                                         JOINED("account.name", username),
                                         COLUMN("opens", isPlayingFirst),
                                         COLUMN("computer", isAIcontrolled, Column<Record>::Changes),
                                         COLUMN("forfeited", hasForfeited, Column<Record>::Changes),
                                         COLUMN("last_turn", lastTurn, Column<Record>::Changes),
                                     });
    return table;
}

}  // namespace

// Names that look alike get one key: full-width letters become plain ones and case is dropped, so
// "Ａnna" and "ANNA" both give "anna". The UNIQUE key columns in the schema rest on this.
QString Store::KeyOf(const QString& name) {
    return name.normalized(QString::NormalizationForm_KC).toCaseFolded();
}

QString Store::FileIn(const QString& folder) {
    return folder + "/service.sqlite";
}

// Each Store takes a connection name of its own from the counter, since Qt would replace a
// connection added under a name in use. The lock is held until the constructor ends, so it covers
// the schema steps too.
Store::Store(const ServiceSettings& settings, Database database) {
    static QMutex mutex;  // else two threads would make the same tables
    static int last = 0;
    const QMutexLocker lock(&mutex);
    connection_ = QStringLiteral("store %1").arg(++last);
    try {
        Open(settings);
        if (database == BroughtUpToDate) BringUpToDate(database_);
        // The statements of opening have been counted by Run; counting starts afresh from here.
        writes_ = 0;
    } catch (...) {
        // A constructor that throws gets no destructor call, so the connection has to be removed
        // here.
        Close();
        throw;
    }
}

// Without a database setting a SQLite file in the folder is used; otherwise the setting is read as
// a URL with host, port, user, password and database name.
void Store::Open(const ServiceSettings& settings) {
    if (settings.database.isEmpty()) {
        QDir().mkpath(settings.folder);
        database_ = QSqlDatabase::addDatabase("QSQLITE", connection_);
        database_.setDatabaseName(FileIn(settings.folder));
        // Milliseconds: a statement waits up to 20 seconds for another connection's lock before it
        // fails.
        database_.setConnectOptions("QSQLITE_BUSY_TIMEOUT=20000");
    } else {
        const QUrl url(settings.database);
        database_ = QSqlDatabase::addDatabase("QPSQL", connection_);
        database_.setHostName(url.host());
        // QUrl gives -1 when no port is named; the driver then uses its own default.
        if (url.port() > 0) database_.setPort(url.port());
        database_.setUserName(url.userName(QUrl::FullyDecoded));
        database_.setPassword(url.password(QUrl::FullyDecoded));
        // Drops the slash in front: the path "/games" names the database "games".
        database_.setDatabaseName(url.path(QUrl::FullyDecoded).mid(1));
    }
    if (!database_.open()) throw StoreError("The database can't be opened: " + database_.lastError().text());
    if (settings.database.isEmpty()) {
        // With a write-ahead log, readers go on while another connection writes.
        Run("PRAGMA journal_mode = WAL");
        Run("PRAGMA synchronous = FULL");  // what was answered is on the disk
        // SQLite leaves foreign keys unchecked unless each connection asks for them. Without this,
        // the ON DELETE rules of the schema would do nothing, and removed accounts would leave
        // their tokens, codes and seats behind.
        Run("PRAGMA foreign_keys = ON");
    }
}

bool Store::IsUpToDate() const {
    return ::IsUpToDate(database_);
}

Store::~Store() {
    Close();
}

// The order matters: Qt wants no query and no handle left on a connection when it is removed. So
// the prepared queries go first, then the handle, then the name.
void Store::Close() {
    prepared_.clear();
    database_ = QSqlDatabase();
    QSqlDatabase::removeDatabase(connection_);
}

// Commits when work returns true; rolls back when it returns false or throws. The result is that
// of work, so false means that nothing was changed. Work must not start another Transaction, since
// there is only one per connection.
template <typename Work>
bool Store::Transaction(Work&& work) {
    if (!database_.transaction()) throw StoreError(database_.lastError().text());
    isInTransaction_ = true;
    const auto end = qScopeGuard([this] { isInTransaction_ = false; });
    bool isDone = false;
    try {
        isDone = work();
    } catch (...) {
        database_.rollback();
        throw;
    }
    if (!isDone) {
        // Raises writes_ once for the whole transaction, before the commit is tried. Run leaves
        // out its own counting meanwhile, and work that gave up isn't counted.
        database_.rollback();
    } else if (++writes_; !database_.commit()) {
        const QString error = database_.lastError().text();
        database_.rollback();
        throw StoreError(error);
    }
    return isDone;
}

// Queries are kept under their text, so the same text always runs the same query object again.
// Values therefore belong into the list and not into the text, or each value would add another
// entry to prepared_.
Store::Rows Store::Run(const QByteArray& sql, const QVariantList& values) {
    std::shared_ptr<QSqlQuery>& query = prepared_[sql];
    if (!query) {
        query = std::make_shared<QSqlQuery>(database_);
        // Rows are only stepped through once, from first to last, so Qt needn't keep those already
        // read. It has to be set before the query runs.
        query->setForwardOnly(true);
        if (!query->prepare(QString::fromLatin1(sql))) {
            const QString error = query->lastError().text();
            // Empties the entry in prepared_, so that the next call prepares anew instead of
            // running a query that was never ready.
            query.reset();
            throw StoreError(error);
        }
    }
    // Binds by position: the values must stand in the order of the question marks.
    for (int i = 0; i < values.size(); i++) query->bindValue(i, values[i]);
    if (!isInTransaction_ && !sql.startsWith("SELECT")) ++writes_;
    if (!query->exec()) throw StoreError(query->lastError().text());
    return Rows(*query);
}

// Accounts

bool Store::AddAccount(const StoredAccount& account) {
    // A taken id, name key or email key is no error but adds no row, and the method returns false.
    // The database decides this in one statement, so two callers can't both get the same name.
    static const QByteArray add = Accounts().insert + " ON CONFLICT DO NOTHING";
    return Run(add, Accounts().valuesOf(account)).numRowsAffected() == 1;
}

// The column becomes part of the statement's text, so it must be a name fixed in the code, never
// input.
std::optional<StoredAccount> Store::FindAccountBy(const QByteArray& column, const QVariant& value) {
    Rows query = Run(Accounts().select + column + " = ?", {value});
    return query.next() ? std::optional(Accounts().read(query)) : std::nullopt;
}
std::optional<StoredAccount> Store::FindAccount(const QUuid& id) {
    return FindAccountBy("id", Id(id));
}
std::optional<StoredAccount> Store::FindAccountByKey(const QByteArray& column, const QString& text) {
    // Accounts from before full-width letters counted as the same have another key.
    const QString old = text.normalized(QString::NormalizationForm_C).toCaseFolded(), key = KeyOf(text);
    // The old key is tried first, and only if it differs. For "Ａnna" that is the key which still
    // has the full-width letter; so an account stored under it is found even if another one holds
    // "anna".
    const auto found = old == key ? std::nullopt : FindAccountBy(column, Text(old));
    return found ? found : FindAccountBy(column, Text(key));
}
std::optional<StoredAccount> Store::FindAccountNamed(const QString& name) {
    return FindAccountByKey("name_key", name);
}
std::optional<StoredAccount> Store::FindAccountWithEmail(const QString& email) {
    return FindAccountByKey("email_key", email);
}

// The schema does the rest: tokens and codes of the account go with it, while sessions and seats
// stay and lose their reference to it.
void Store::RemoveAccount(const QUuid& id) {
    Run("DELETE FROM account WHERE id = ?", {Id(id)});
}
void Store::RemoveUnconfirmedBefore(Date created) {
    Transaction([&] {  // if the database is busy, it fails before anything is written
        Run("DELETE FROM account WHERE confirmed = 0 AND created < ?", {Time(created)});
        return true;
    });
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
// Nothing means that there is no such account; an account without a picture gives empty bytes.
std::optional<QByteArray> Store::FindAvatar(const QString& name) {
    const std::optional<StoredAccount> account = FindAccountNamed(name);
    if (!account) return {};
    Rows query = Run("SELECT avatar FROM account WHERE id = ?", {Id(account->id)});
    return query.next() ? std::optional(query.value(0).toByteArray()) : std::nullopt;
}
// The new password and the end of the other logins come together or not at all. Text matters for
// tokenToKeep: a null string becomes an empty one, whereas "digest <> NULL" would be true for no
// row and leave every token in place.
void Store::SetPassword(const QUuid& account, const QString& hash, const QString& tokenToKeep) {
    Transaction([&] {
        Run("UPDATE account SET password = ? WHERE id = ?", {Text(hash), Id(account)});
        Run("DELETE FROM token WHERE account = ? AND digest <> ?", {Id(account), Text(tokenToKeep)});
        return true;
    });
}
void Store::SetConfirmed(const QUuid& account) {
    Run("UPDATE account SET confirmed = 1 WHERE id = ?", {Id(account)});
}
void Store::SetBanned(const QUuid& account, bool isBanned) {
    Run("UPDATE account SET banned = ? WHERE id = ?", {int(isBanned), Id(account)});
}
std::set<QUuid> Store::FindBanned() {
    Rows query = Run("SELECT id FROM account WHERE banned = 1");
    std::set<QUuid> banned;
    while (query.next()) banned.insert(columns::To<QUuid>(query.value(0)));
    return banned;
}

// Logins

void Store::AddToken(const QString& digest, const QUuid& account, Date until) {
    Run("INSERT INTO token (digest, account, until) VALUES (?, ?, ?)",
        {Text(digest), Id(account), Time(until)});
}
// LogIn and RenewToken first lock the account's row: SetPassword has ended by then, or sees the new token.
bool Store::LogIn(const StoredAccount& account, const QString& digest, Date now, Date until) {
    return Transaction([&] {
        // Compares the stored hash with the one the caller has read and checked the password
        // against. If it was changed in between, no row matches and no token is added.
        const bool isSame = Run("UPDATE account SET login = ? WHERE id = ? AND password = ?",
                                {Time(now), Id(account.id), Text(account.password)})
                                .numRowsAffected() == 1;
        if (isSame) AddToken(digest, account.id, until);
        return isSame;
    });
}
bool Store::RenewToken(const QUuid& account, const QString& old, const QString& digest, Date until) {
    return Transaction([&] {
        // Sets the column to itself: the only purpose is the lock on the row, which has to come
        // before the old token is looked up.
        Run("UPDATE account SET login = login WHERE id = ?", {Id(account)});
        const bool isThere = FindToken(old).has_value();
        // The old token isn't touched here, so both are in the table afterwards.
        if (isThere) AddToken(digest, account, until);
        return isThere;
    });
}
// Doesn't look at the time: a token past its end is found until it is removed, and its end is
// handed back with the holder.
std::optional<TokenHolder> Store::FindToken(const QString& digest) {
    Rows query =
        Run("SELECT account.id, account.name, account.banned, token.until FROM token"
            " JOIN account ON account.id = token.account WHERE token.digest = ?",
            {Text(digest)});
    if (!query.next()) return {};
    TokenHolder caller{columns::To<QUuid>(query.value(0)), query.value(1).toString(), query.value(2).toBool(),
                       columns::To<Date>(query.value(3))};
    return caller;
}
// Can only shorten a token's life: one that ends at 100 stays so when 500 is asked for.
void Store::EndTokenAt(const QString& digest, Date until) {
    Run("UPDATE token SET until = ? WHERE digest = ? AND until > ?",
        {Time(until), Text(digest), Time(until)});
}
void Store::RemoveToken(const QString& digest) {
    Run("DELETE FROM token WHERE digest = ?", {Text(digest)});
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
// The code must end later than after and no later than until: with 100 and 200, an end at 200
// counts and one at 100 doesn't.
bool Store::HasCode(const QUuid& account, const char* purpose, Date after, Date until, int mostTries) {
    return Run("SELECT 1 FROM code WHERE account = ? AND purpose = ? AND until > ? AND until <= ?"
               " AND tries < ?",
               {Id(account), QString(purpose), Time(after), Time(until), mostTries})
        .next();
}
bool Store::TryCode(const QUuid& account, const char* purpose, const QString& digest, Date now,
                    int mostTries) {
    // The try is counted before the digest is compared, and in the same statement that checks the
    // limit. So guesses sent at the same time can't exceed it: with mostTries 3, tries of 0, 1 and
    // 2 pass, and the fourth call changes no row. A right guess counts as well, and the code stays
    // until RemoveCode.
    const bool mayTry = Run("UPDATE code SET tries = tries + 1 WHERE account = ? AND purpose = ?"
                            " AND until > ? AND tries < ?",
                            {Id(account), QString(purpose), Time(now), mostTries})
                            .numRowsAffected() == 1;
    return mayTry && Run("SELECT 1 FROM code WHERE account = ? AND purpose = ? AND digest = ?",
                         {Id(account), QString(purpose), Text(digest)})
                         .next();
}
// Finds the account by the digest alone and neither checks nor counts tries.
std::optional<QUuid> Store::FindCodeOwner(const char* purpose, const QString& digest, Date now) {
    Rows query = Run("SELECT account FROM code WHERE purpose = ? AND digest = ? AND until > ?",
                     {QString(purpose), Text(digest), Time(now)});
    return query.next() ? std::optional(columns::To<QUuid>(query.value(0))) : std::nullopt;
}
void Store::RemoveCode(const QUuid& account, const char* purpose) {
    Run("DELETE FROM code WHERE account = ? AND purpose = ?", {Id(account), QString(purpose)});
}

// Sessions

void Store::AddSession(const StoredSession& session, const StoredGame& game) {
    // The session has to be added first, since seats and game refer to it.
    Transaction([&] {
        Run(Sessions().insert, Sessions().valuesOf(session));
        for (StoredSeat seat : session.seats) {
            // The seats handed in needn't name their session: a copy of each gets its identifier.
            seat.session = session.details.Id;
            Run(Seats().insert, Seats().valuesOf(seat));
        }
        Run("INSERT INTO game (session, hash, data) VALUES (?, ?, ?)",
            {Id(session.details.Id), Text(game.hash), game.data});
        return true;
    });
}

std::vector<StoredSession> Store::ReadSessions(Rows query) {
    std::vector<StoredSession> found;
    while (query.next()) {
        found.push_back(Sessions().read(query));
        // Not a column of its own but derived from the stored password.
        found.back().details.IsPasswordProtected = !found.back().password.isEmpty();
    }
    // One text for all sessions, so the statement is prepared once and run again for each.
    static const QByteArray select = Seats().select + "seat.session = ? ORDER BY seat.number";
    for (StoredSession& session : found) {
        Rows seats = Run(select, {Id(session.details.Id)});
        while (seats.next()) session.seats.push_back(Seats().read(seats));
    }
    return found;
}

std::optional<StoredSession> Store::FindSession(const QUuid& id) {
    static const QByteArray select = Sessions().select + "session.id = ?";
    std::vector<StoredSession> found = ReadSessions(Run(select, {Id(id)}));
    return found.empty() ? std::nullopt : std::optional(std::move(found.front()));
}

std::vector<StoredSession> Store::FindSessions(const ServerDTOs::FetchGamesRequest& request,
                                               const QUuid& caller) {
    // The statement always has three places for states, so that its text stays the same. A state
    // that isn't wanted puts -1 in its place.
    const auto stateOrNone = [&](GameSessionStates state) {
        const bool isWanted = std::count(request.states.begin(), request.states.end(), state) > 0;
        return isWanted ? int(state) : -1;
    };
    QString words = KeyOf(request.search.trimmed());
    // The search is meant literally, so LIKE's own signs are escaped: "50%_a" becomes "50\%\_a".
    // The backslash must come first, or those added for the other two would be doubled. An empty
    // search gives "%%", which matches every text.
    words.replace('\\', "\\\\").replace('%', "\\%").replace('_', "\\_");
    // The caller's own sessions come first, then one of each host before the second of any.
    static const QByteArray select =
        Sessions().select +
        "session.id IN (SELECT id FROM session"
        " WHERE state IN (?, ?, ?) AND search LIKE ? ESCAPE '\\'"
        " AND (? = 0 OR host = ?) AND (? = 0 OR EXISTS (SELECT 1 FROM seat"
        " WHERE seat.session = session.id AND seat.account = ?"
        " AND (seat.forfeited = 0 OR session.state = 2)))"
        " ORDER BY CASE WHEN host = ? OR EXISTS (SELECT 1 FROM seat"
        " WHERE seat.session = session.id AND seat.account = ?) THEN 0"
        " ELSE ROW_NUMBER() OVER (PARTITION BY host ORDER BY updated DESC) END, updated DESC LIMIT 200)"
        " ORDER BY session.updated DESC";
    // A flag of 0 makes its condition true for every row and so switches it off. The caller is
    // bound four times: for the two conditions and for the two tests in the ranking. Whoever has
    // forfeited a seat finds the session under iAmIn only once it is finished.
    return ReadSessions(
        Run(select, {stateOrNone(GameSessionStates::OPEN), stateOrNone(GameSessionStates::ONGOING),
                     stateOrNone(GameSessionStates::FINISHED), Text('%' + words + '%'), int(request.iAmHost),
                     Id(caller), int(request.iAmIn), Id(caller), Id(caller), Id(caller)}));
}

// Gives the sessions in state 0 and then all unfinished ones: two in state 0 and one in state 1
// give 2 and 3. The CASE yields NULL for other states, which COUNT leaves out.
Store::Hosted Store::CountHosted(const QUuid& account) {
    Rows query =
        Run("SELECT COUNT(CASE WHEN state = 0 THEN 1 END), COUNT(*) FROM session"
            " WHERE host = ? AND state < 2",
            {Id(account)});
    if (!query.next()) return {};
    return {query.value(0).toInt(), query.value(1).toInt()};
}

// Unfinished sessions that the account hosts or has a seat in, including seats it has forfeited.
std::vector<QUuid> Store::FindSessionsOf(const QUuid& account) {
    Rows query =
        Run("SELECT id FROM session WHERE state < 2 AND (host = ? OR EXISTS (SELECT 1 FROM seat"
            " WHERE seat.session = session.id AND seat.account = ?))",
            {Id(account), Id(account)});
    std::vector<QUuid> found;
    while (query.next()) found.push_back(columns::To<QUuid>(query.value(0)));
    return found;
}

// Finds nothing for a finished session, since Save removes its game.
std::optional<StoredGame> Store::FindGame(const QUuid& session) {
    Rows query = Run("SELECT data, hash FROM game WHERE session = ?", {Id(session)});
    if (!query.next()) return {};
    StoredGame game{query.value(0).toByteArray(), query.value(1).toString()};
    return game;
}

// Writes only if the session still has the version that the caller read. If two callers have read
// version 7, the first makes it 8; the second finds no row with 7, gets false and has changed
// nothing. The record handed in keeps its old version, so it must be read again before another
// Save.
bool Store::Save(const StoredSession& session, const std::optional<StoredGame>& game,
                 const std::vector<Tally>& tallies) {
    const auto& details = session.details;
    return Transaction([&] {
        // The first statement locks the row: whoever saves at the same time finds another version then.
        static const QByteArray update =
            Sessions().update + ", version = version + 1 WHERE id = ? AND version = ?";
        const QVariantList which = {Id(details.Id), qlonglong(session.version)};
        // The changed columns' values come first and those of the condition last, as in the
        // statement.
        if (Run(update, Sessions().changesOf(session) + which).numRowsAffected() != 1) return false;
        static const QByteArray updateSeat = Seats().update + " WHERE session = ? AND number = ?";
        for (const StoredSeat& seat : session.seats) {
            Run(updateSeat, Seats().changesOf(seat) + QVariantList{Id(details.Id), seat.index});
        }
        // For a finished session a game that was handed in is not written.
        if (details.State == GameSessionStates::FINISHED) {  // nobody plays on
            Run("DELETE FROM game WHERE session = ?", {Id(details.Id)});
            // The archive keeps as many sessions of each host as a list shows.
            Run("DELETE FROM session WHERE host = ? AND state = 2 AND id NOT IN"
                " (SELECT id FROM session WHERE host = ? AND state = 2 ORDER BY updated DESC LIMIT 200)",
                {Id(session.host), Id(session.host)});
        } else if (game) {
            // Without a game the stored one stays as it is.
            Run("UPDATE game SET hash = ?, data = ? WHERE session = ?",
                {Text(game->hash), game->data, Id(details.Id)});
        }
        // Adds in SQL instead of writing totals, so results of other sessions saved at the same
        // time aren't lost. As the version was checked above, a repeated Save of the same record
        // returns before it gets here and doesn't count twice.
        for (const Tally& tally : tallies) {
            Run("UPDATE account SET won = won + ?, lost = lost + ?, forfeited = forfeited + ?,"
                " turns = turns + ? WHERE id = ?",
                {tally.won, tally.lost, tally.forfeited, tally.turns, Id(tally.account)});
        }
        return true;
    });
}

// False when somebody has saved the session since it was read, or when it is gone. Its seats and
// its game go with it.
bool Store::RemoveSession(const StoredSession& session) {
    return Run("DELETE FROM session WHERE id = ? AND version = ?",
               {Id(session.details.Id), qlonglong(session.version)})
               .numRowsAffected() == 1;
}

// Pulls times that lie ahead of now back to it; otherwise such sessions would lead every list that
// is sorted by the last update. The version stays, so a Save under way isn't turned away.
void Store::ForgetFuture(Date now) {
    Run("UPDATE session SET updated = ? WHERE state < 2 AND updated > ?", {Time(now), Time(now)});
}

int Store::CountAccounts() {
    Rows query = Run("SELECT COUNT(*) FROM account");
    return query.next() ? query.value(0).toInt() : 0;
}

void Store::Copy(const QString& path) {
    if (database_.driverName() != "QSQLITE") throw StoreError("PostgreSQL copies itself: see pg_dump.");
    std::error_code error;
    // For a path that doesn't exist yet this is false and only sets error, so the copy goes on.
    if (std::filesystem::equivalent(path.toStdString(), database_.databaseName().toStdString(), error))
        throw StoreError("That is the database itself: choose another place for its copy.");
    // The copy is made under another name and then renamed, so a failure halfway leaves a file
    // already at path untouched. A leftover from an earlier attempt goes first, because VACUUM
    // INTO refuses a file that has content.
    const QString unfinished = path + ".part";
    QFile::remove(unfinished);
    // Clears up after a failure; once the file is renamed there is nothing left to remove.
    const auto end = qScopeGuard([&] { QFile::remove(unfinished); });
    Run("VACUUM INTO ?", {unfinished});
    std::filesystem::rename(unfinished.toStdString(), path.toStdString(), error);
    if (error) throw StoreError("The copy can't be written: " + QString::fromStdString(error.message()));
}
