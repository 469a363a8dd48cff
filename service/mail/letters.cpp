/*
 * Composes the mails to players and hands each to an outside command on a thread of the global
 * pool, so that no request waits for it. All mails go through Send, which does nothing without a
 * command. SendCode alone has another way then: a file for each player, which RemoveCode finds
 * again by the same name.
 */
#include "service/mail/letters.h"

#include "base/files.h"
#include "base/log.h"
#include "online/records/routes.h"
#include "service/child.h"

#include <QFile>
#include <QProcess>
#include <QThreadPool>

namespace {

void Run(const QString& command, const QByteArray& mail) {
    constexpr int kMilliseconds = 60'000;
    QProcess process;
    process.setProcessChannelMode(QProcess::ForwardedChannels);
    Child::Prepare(process);
    process.startCommand(command);
    process.write(mail);
    // The end of its input tells the command that the mail is whole.
    process.closeWriteChannel();
    // This thread runs no event loop: the wait also does the writing. A command that takes longer
    // than a minute counts as failed, and ends with the QProcess.
    const bool isSent = process.waitForFinished(kMilliseconds) &&
                        process.exitStatus() == QProcess::NormalExit && process.exitCode() == 0;
    if (!isSent) Log::Error("The mail command failed: " + process.errorString());
}

}  // namespace

// The subject goes into the header as it is, so callers pass plain ASCII. Names of players and
// games belong in the text, which base64 carries whatever they hold.
void Letters::Send(const QString& email, const char* subject, const QString& text) const {
    if (!AreSent()) return;
    // Addresses were tested when the account was made: they hold no line breaks.
    QByteArray mail = "From: " + settings_.sender.toUtf8() + "\nTo: " + email.toUtf8() +
                      "\nSubject: " + subject +
                      "\nMIME-Version: 1.0\nContent-Type: text/plain; charset=UTF-8"
                      "\nContent-Transfer-Encoding: base64\nAuto-Submitted: auto-generated\n\n";
    constexpr int kLine = 76;
    const QByteArray body = text.toUtf8().toBase64();
    // MIME allows 76 characters a line: 100 bytes of text become 136 characters, in lines of 76
    // and 60.
    for (qsizetype at = 0; at < body.size(); at += kLine) mail += body.mid(at, kLine) + '\n';
    // Command and mail are copied, since the task may run after Send has returned.
    QThreadPool::globalInstance()->start([command = settings_.mailCommand, mail] { Run(command, mail); });
}

void Letters::SendConfirmation(const QString& email, const QString& token) const {
    Send(email, "Confirm your email address",
         "Welcome to Vardenhold!\n\nOpen this link to confirm your email address:\n" +
             Routes::Join(settings_.address, "/v1/auth/confirm-email/" + token) +
             "\n\nIf you have made no account, do nothing: it is removed after two days.\n");
}

QString Letters::FileOfCode(const QString& name) const {
    return settings_.folder + "/codes/" + Files::SafeName(name) + ".txt";
}

void Letters::RemoveCode(const QString& name) const {
    QFile::remove(FileOfCode(name));
}

void Letters::SendCode(const QString& email, const QString& name, const QString& code) const {
    const QString text = "Hello " + name + ",\n\nthe code for a new password is " + code +
                         ". It is good for 15 minutes.\n\nIf you have not asked for it, do nothing: your "
                         "password stays as it is.\n";
    if (AreSent()) {
        Send(email, "Your code for a new password", text);
        return;
    }
    const QString path = FileOfCode(name);
    Files::Write(path, text.toUtf8());
    QFile::setPermissions(path, QFile::ReadOwner | QFile::WriteOwner);
    // The log gets the path, not the code.
    Log::Info("A code for a new password lies in " + path);
}

void Letters::SendTurn(const QString& email, const QString& name, const QString& game) const {
    Send(email, "It is your turn",
         "Hello " + name + ",\n\nit is your turn in \"" + game +
             "\".\n\nStart Vardenhold and open the online games to play it.\n");
}
