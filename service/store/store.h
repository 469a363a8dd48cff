// What the service keeps: accounts, logins, sessions with their seats and games. All SQL stands in store.cpp,
// in words that SQLite and PostgreSQL share. A failure is a StoreError.
#pragma once

#include "online/records/account_records.h"
#include "online/records/session_records.h"
#include "service/settings.h"

#include <QHash>
#include <QSqlDatabase>
#include <QSqlQuery>
#include <QVariant>

#include <set>
#include <stdexcept>

class StoreError : public std::runtime_error {
  public:
    explicit StoreError(const QString& text) : std::runtime_error(text.toStdString()) {}
};

struct StoredAccount {
    QUuid id;
    QString email;
    QString password;  // as HashPassword makes it
    bool isConfirmed = true;
    ServerDTOs::UserProfileResponse profile;
};

// The account to which a login's token belongs.
struct TokenHolder {
    QUuid id;
    QString name;
    bool isBanned = false;
    Date until;  // so long the token is good
};

struct StoredSeat : ServerDTOs::PlayerSlotItem {
    QUuid session;
    bool hasForfeited = false;  // the computer leads the nation; the archive still shows who had it
    int32_t lastTurn = -1;      // the last round for which its holder has uploaded a turn
};

struct StoredSession {
    ServerDTOs::GameSessionDetails details;  // without seats
    std::vector<StoredSeat> seats;
    QUuid host;
    QUuid active;                 // the account whose turn it is; after the end, the last one left, who won
    QString password;             // as HashPassword makes it, or empty
    QString nation;               // whose turn it is in the stored game: its Player::Name
    std::vector<QString> kicked;  // accounts that take no seat any more
    int64_t version = 0;
};

struct StoredGame {
    QByteArray data;
    QString hash;  // SHA-256 in Base64
};

// What a change of a session adds to an account's profile.
struct Tally {
    QUuid account;
    int won = 0, lost = 0, forfeited = 0, turns = 0;
};

class Store {
  public:
    enum Database { BroughtUpToDate, AsItIs };  // the latter while an older service may run
    // A store serves only the thread that makes it.
    explicit Store(const ServiceSettings& settings, Database database = BroughtUpToDate);
    ~Store();
    Store(const Store&) = delete;
    Store& operator=(const Store&) = delete;
    bool IsUpToDate() const;

    // Accounts. Names and mail addresses are found in any letter case, and in full-width letters too.
    static QString KeyOf(const QString& name);
    bool AddAccount(const StoredAccount& account);  // false when the name or the address is taken
    std::optional<StoredAccount> FindAccount(const QUuid& id);
    std::optional<StoredAccount> FindAccountNamed(const QString& name);
    std::optional<StoredAccount> FindAccountWithEmail(const QString& email);
    void RemoveAccount(const QUuid& id);
    void RemoveUnconfirmedBefore(Date created);
    void SetLanguage(const QUuid& account, const QString& language);
    void SetBio(const QUuid& account, const QString& bio);
    void SetAvatar(const QUuid& account, const QByteArray& jpeg);
    std::optional<QByteArray> FindAvatar(const QString& name);  // empty when the account has none
    void SetPassword(const QUuid& account, const QString& hash,
                     const QString& tokenToKeep = "");  // all other logins end
    void SetConfirmed(const QUuid& account);
    void SetBanned(const QUuid& account, bool isBanned);
    std::set<QUuid> FindBanned();

    // Logins, by the digest of their tokens
    void AddToken(const QString& digest, const QUuid& account, Date until);
    // False when the password that was tested, or the token to be renewed, has just been changed or ended.
    bool LogIn(const StoredAccount& account, const QString& digest, Date now, Date until);
    bool RenewToken(const QUuid& account, const QString& old, const QString& digest, Date until);
    std::optional<TokenHolder> FindToken(const QString& digest);
    void EndTokenAt(const QString& digest, Date until);
    void RemoveToken(const QString& digest);
    void RemoveTokensBefore(Date until);

    // Codes that were sent by mail. An account has one for each purpose.
    void SetCode(const QUuid& account, const char* purpose, const QString& digest, Date until);
    bool HasCode(const QUuid& account, const char* purpose, Date after, Date until,
                 int mostTries);  // one that ends between these dates, and was tried less often
    bool TryCode(const QUuid& account, const char* purpose, const QString& digest, Date now, int mostTries);
    std::optional<QUuid> FindCodeOwner(const char* purpose, const QString& digest, Date now);
    void RemoveCode(const QUuid& account, const char* purpose);

    // Sessions
    void AddSession(const StoredSession& session, const StoredGame& game);
    std::optional<StoredSession> FindSession(const QUuid& id);
    std::vector<StoredSession> FindSessions(const ServerDTOs::FetchGamesRequest& request,
                                            const QUuid& caller);
    std::vector<QUuid> FindSessionsOf(const QUuid& account);  // open and ongoing ones that it hosts or plays
    struct Hosted {
        int open = 0, all = 0;  // open: sessions that wait for players; all: these and the ongoing ones
    };
    Hosted CountHosted(const QUuid& account);
    std::optional<StoredGame> FindGame(const QUuid& session);
    // Saves all of it or nothing. False when somebody else has changed the session since it was read.
    bool Save(const StoredSession& session, const std::optional<StoredGame>& game,
              const std::vector<Tally>& tallies);
    bool RemoveSession(const StoredSession& session);
    // For a clock that was set back: times in the future become `now`, or those games would never seem stale.
    void ForgetFuture(Date now);

    int CountAccounts();
    // The whole database as it is now, while others write on. Only SQLite needs it.
    void Copy(const QString& path);

    // How often something may have been written. If it is as before, what has failed can safely be repeated.
    int writes() const { return writes_; }
    static QString FileIn(const QString& folder);

  private:
    // The rows that a statement gives. While one is unfinished, its thread doesn't see what others write.
    class Rows {
      public:
        explicit Rows(QSqlQuery& query) : query_(query) {}
        ~Rows() { query_.finish(); }
        Rows(const Rows&) = delete;
        Rows& operator=(const Rows&) = delete;
        bool next() { return query_.next(); }
        QVariant value(int column) const { return query_.value(column); }
        int numRowsAffected() const { return query_.numRowsAffected(); }

      private:
        QSqlQuery& query_;
    };
    void Open(const ServiceSettings& settings);
    void Close();
    Rows Run(const QByteArray& sql, const QVariantList& values = {});
    template <typename Work>
    bool Transaction(Work&& work);  // undone when the work gives false or throws
    std::optional<StoredAccount> FindAccountBy(const QByteArray& column, const QVariant& value);
    std::optional<StoredAccount> FindAccountByKey(const QByteArray& column, const QString& text);
    std::vector<StoredSession> ReadSessions(Rows query);

    QString connection_;
    QSqlDatabase database_;
    bool isInTransaction_ = false;
    int writes_ = 0;
    QHash<QByteArray, std::shared_ptr<QSqlQuery>> prepared_;
};
