/*
 * Holds one password in memory and mirrors it in a store under the account's name, leaving the
 * store alone while the settings name no account.
 */
#include "online/client/account_password.h"

#include "core/settings/player_settings.h"

static QString current;

static const QString& Account() {
    return PlayerSettings::Instance().Username;
}

void AccountPassword::Load() {
    if (Account().isEmpty()) return;
    Read(Account(), [account = Account()](const QString& password) {
        // The answer may come late: a password set meanwhile stays, and one for another account is
        // dropped.
        if (current.isEmpty() && account == Account()) current = password;
    });
}

QString AccountPassword::Get() {
    return current;
}

void AccountPassword::Set(const QString& password) {
    current = password;
    if (!Account().isEmpty()) Keep(Account(), password);
}

void AccountPassword::Forget() {
    current.clear();
    if (!Account().isEmpty()) Remove(Account());
}
