/*
 * Fills the ports through which the online code reaches the outside: web requests go through one
 * QNetworkAccessManager, sockets through OpenWebSocket, and passwords through QtKeychain jobs. A
 * request is built by Addressed, and once its reply has finished, OutcomeOf turns that into a
 * WebReply or an error text for the caller's callback. Sending and the password jobs return at
 * once, so their results come later through Qt's signals.
 */
#include "app/network/network.h"

#include "app/network/web_socket.h"
#include "base/log.h"
#include "online/client/account_password.h"
#include "online/client/online_settings.h"
#include "online/client/server.h"
#include "online/records/routes.h"

#include <QNetworkReply>
#include <QPointer>
#include <qt6keychain/keychain.h>

namespace {

QNetworkRequest Addressed(const WebRequest& request) {
    // The path is escaped already.
    QNetworkRequest made(
        QUrl::fromEncoded(Routes::Join(OnlineSettings::Instance().service, request.path).toUtf8()));
    for (const auto& [name, value] : request.headers.list) made.setRawHeader(name, value);
    // The constant counts seconds, Qt milliseconds.
    made.setTransferTimeout(Server::TIMEOUT * 1000);
    // The player's login must reach no other server.
    made.setAttribute(QNetworkRequest::RedirectPolicyAttribute, QNetworkRequest::ManualRedirectPolicy);
    // Cookies are neither added from the access manager's jar nor stored there, so requests share
    // no state through it.
    made.setAttribute(QNetworkRequest::CookieLoadControlAttribute, QNetworkRequest::Manual);
    made.setAttribute(QNetworkRequest::CookieSaveControlAttribute, QNetworkRequest::Manual);
    return made;
}

Web::Outcome OutcomeOf(QNetworkReply& reply) {
    const int status = reply.attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
    const bool isCutShort = reply.error() == QNetworkReply::OperationCanceledError ||
                            reply.error() == QNetworkReply::RemoteHostClosedError;
    // A reply that never got as far as HTTP has no status attribute, which reads as 0. A transfer
    // timeout can strike after a status of 200 has come, so the error counts too: the body would
    // be incomplete. Other errors pass: a 404 is an error to Qt, but here a reply with its status
    // and body.
    if (status == 0 || isCutShort) {
        Log::Info("No reply: " + reply.errorString());
        return {{}, "error-cannot reach server"};
    }
    WebReply read;
    read.status = status;
    read.reason = reply.attribute(QNetworkRequest::HttpReasonPhraseAttribute).toByteArray();
    for (const auto& [name, value] : reply.rawHeaderPairs()) read.headers.list.emplace_back(name, value);
    read.body = reply.readAll();
    return {std::move(read), {}};
}

// The job deletes itself when it is done.
template <typename Job>
Job& Prepared(const QString& account) {
    auto& job = *new Job("Vardenhold");
    job.setKey(account);
    return job;
}

}  // namespace

Network::Network() {
    ports_.Install(Web::Send, [this](const WebRequest& request, Web::Answered answered) {
        QNetworkReply* reply = access_.sendCustomRequest(Addressed(request), request.method, request.body);
        QObject::connect(reply, &QNetworkReply::finished, reply, [reply, answered = std::move(answered)] {
            reply->deleteLater();
            answered(OutcomeOf(*reply));
        });
        // The caller gets this function to cancel with. The pointer is null once the reply is
        // deleted, and then cancelling does nothing.
        return [reply = QPointer(reply)] {
            if (!reply) return;
            // Must come before abort(), which emits finished: the callback would otherwise be told
            // of a request that its caller gave up.
            reply->disconnect();
            reply->abort();
            reply->deleteLater();
        };
    });

    ports_.Install(Sockets::Open, OpenWebSocket);

    using Listener = std::function<void(const QString&)>;
    ports_.Install(AccountPassword::Read, [](const QString& account, Listener answer) {
        auto& job = Prepared<QKeychain::ReadPasswordJob>(account);
        QObject::connect(&job, &QKeychain::Job::finished, [&job, answer = std::move(answer)] {
            // On an error, also when no password is stored, the listener isn't called at all.
            if (job.error() == QKeychain::NoError) answer(job.textData());
        });
        job.start();
    });
    ports_.Install(AccountPassword::Keep, [](const QString& account, const QString& password) {
        auto& job = Prepared<QKeychain::WritePasswordJob>(account);
        job.setTextData(password);
        QObject::connect(&job, &QKeychain::Job::finished, [&job] {
            if (job.error() != QKeychain::NoError) {
                Log::Info("The system keeps no passwords here: " + job.errorString());
            }
        });
        job.start();
    });
    ports_.Install(AccountPassword::Remove,
                   [](const QString& account) { Prepared<QKeychain::DeletePasswordJob>(account).start(); });
}
