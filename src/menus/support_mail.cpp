/*
 * Builds mailto: links and hands them to the desktop's mail app. Both kinds of letter go the same
 * way: Letter puts the system's details under the opening lines, and Send encodes subject and body
 * and opens the link. If no mail app opens, Send puts the address on the clipboard and says so.
 */
#include "menus/support_mail.h"

#include "base/log_file.h"
#include "host/desktop.h"
#include "host/device.h"
#include "menus/links.h"
#include "online/client/online_settings.h"
#include "ports/dialogs.h"

#include <QUrl>

static constexpr const char* kProduct = "Vardenhold";

// What the player writes, then what the program knows.
static QString Letter(const QStringList& begin) {
    const QString line(25, '=');
    return (begin + QStringList{"", "", line, "Generated automatically", line,
                                QString("Game: ") + kProduct + " v" + Device::ProgramVersion(),
                                "Language: " + Device::SystemLanguage(), "Platform: " + Device::Platform(),
                                "OS: " + Device::OperatingSystem(), "Device: " + Device::Model(),
                                "Graphics: " + Device::GraphicsDevice(), line, ""})
        .join('\n');
}

// The address goes into the link as it is; only subject and body are encoded.
static void Send(const QString& address, const QString& subject, const QString& letter) {
    if (Desktop::OpenMail("mailto:" + address + "?subject=" + MailToEncode(subject) +
                          "&body=" + MailToEncode(letter))) {
        return;
    }
    Desktop::WriteClipboard(address);
    const QString problem = "Couldn't open mail app. Support email copied to clipboard.";
    Log::Warning(problem);
    Dialogs::ShowMessage(problem, 2);
}

// A line break becomes %0A first and then %0D%0A, the form a mailto: body needs: "a\nb" gives
// a%0D%0Ab. A typed "%0A" is left alone, since its percent sign has become %25 by then.
QString MailToEncode(const QString& text) {
    return QString::fromLatin1(QUrl::toPercentEncoding(text)).replace("%0A", "%0D%0A");
}

void ContactSupport() {
    // Must come before Send, which replaces the path with the address when no mail app opens.
    Desktop::WriteClipboard(LogFile::Path());  // to be added to the letter
    Send(Links::kSupport, QString("Support request for ") + kProduct,
         Letter({"Description of your problem:"}));
}

void ReportUser(const QString& userName) {
    Send(OnlineSettings::Instance().reportAddress, "User Report",
         Letter({"I want to report: " + userName, "", "", "Reason for the user report: "}));
}
