/*
 * Builds the database's tables step by step and remembers in schema_steps how many steps are done.
 * BringUpToDate asks StepsOf for that number and lets Take run the step with this index, until the
 * number equals the size of kSteps. Each step and its new count share one transaction, so a step
 * that fails leaves neither tables nor count behind. That is why the order of kSteps carries
 * meaning: a step's place in the list is its identity.
 */
#include "service/store/schema.h"

#include "service/store/store.h"

#include <QSqlError>
#include <QThread>

namespace {

using Step = std::vector<const char*>;

// A change of the database is a new step at the end. Old steps stay: somewhere a database has taken them.
const std::vector<Step> kSteps = {
    {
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
    },
    {
        "CREATE INDEX account_banned ON account(banned)", "CREATE INDEX session_host ON session(host)",
        "DELETE FROM game WHERE session IN (SELECT id FROM session WHERE state = 2)",  // nobody plays on
    },
    {
        "ALTER TABLE session ADD COLUMN kicked TEXT NOT NULL DEFAULT '[]'",
    },
};

// The steps are written for PostgreSQL, and for SQLite the type of binary columns is exchanged.
// Returns the number of changed rows, which Take needs to see whether its count was still right.
int Execute(QSqlDatabase& database, QString sql) {
    if (database.driverName() == "QSQLITE") sql.replace("BYTEA", "BLOB");
    QSqlQuery query(database);
    if (!query.exec(sql)) throw StoreError(query.lastError().text());
    return query.numRowsAffected();
}

// How many steps the database has taken.
size_t StepsOf(const QSqlDatabase& database) {
    // An empty database has neither table and counts as 0 steps. One with "game" but no
    // schema_steps has taken the first step, so the next to run is kSteps[1].
    const QStringList tables = database.tables();
    if (!tables.contains("schema_steps"))
        return tables.contains("game") ? 1 : 0;  // the first step didn't count steps yet
    QSqlQuery query("SELECT taken FROM schema_steps", database);
    if (!query.next()) throw StoreError("The database doesn't tell how it is built.");
    return query.value(0).toUInt();
}

// Runs kSteps[step] and raises the count from step to step + 1, or changes nothing and throws.
void Take(QSqlDatabase& database, size_t step) {
    if (!database.transaction()) throw StoreError(database.lastError().text());
    try {
        for (const char* sql : kSteps[step]) Execute(database, sql);
        // The new table starts with the count from before this step, so that the UPDATE below
        // finds it. A new database gets 0 and then 1, one that had only the first step gets 1 and
        // then 2.
        if (!database.tables().contains("schema_steps")) {
            Execute(database, "CREATE TABLE schema_steps (taken INTEGER NOT NULL)");
            Execute(database, "INSERT INTO schema_steps (taken) VALUES (" + QString::number(step) + ')');
        }
        // The condition on the old count notices a rival: if another program has taken this step
        // meanwhile, no row matches, and everything done here is rolled back.
        const auto count = QString("UPDATE schema_steps SET taken = %1 WHERE taken = %2");
        const bool isMine = Execute(database, count.arg(step + 1).arg(step)) == 1;
        if (!isMine) throw StoreError("Another service changes the database.");
        if (!database.commit()) throw StoreError(database.lastError().text());
    } catch (const StoreError&) {
        database.rollback();
        throw;
    }
}

}  // namespace

// Also false for a database with more steps than this program knows.
bool IsUpToDate(const QSqlDatabase& database) {
    return StepsOf(database) == kSteps.size();
}

void BringUpToDate(QSqlDatabase& database) {
    // Only failures use up tries: the fifth one is thrown on, the first four wait. The count is
    // read anew in each round, so a step that another program has finished meanwhile isn't taken
    // again.
    for (int tries = 5;;) {
        const size_t taken = StepsOf(database);
        if (taken == kSteps.size()) return;
        if (taken > kSteps.size()) throw StoreError("A newer service has written the database.");
        try {
            Take(database, taken);
        } catch (const StoreError&) {
            if (--tries == 0) throw;
            QThread::msleep(200);  // another program is taking the same step
        }
    }
}
