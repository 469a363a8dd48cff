#include "menus/support_mail.h"

#include "base/log_file.h"
#include "host/desktop.h"
#include "host/device.h"
#include "menus/links.h"
#include "ports/dialogs.h"

#include <QUrl>

static constexpr const char* kProduct = "Vardenhold";

static QString Letter() {
    const QString line(25, '=');
    return QStringList{"Description of your problem:",
                       "",
                       "",
                       line,
                       "Generated automatically",
                       line,
                       QString("Game: ") + kProduct + " v" + Device::ProgramVersion(),
                       "Language: " + Device::SystemLanguage(),
                       "Platform: " + Device::Platform(),
                       "OS: " + Device::OperatingSystem(),
                       "Device: " + Device::Model(),
                       "Graphics: " + Device::GraphicsDevice(),
                       line,
                       ""}
        .join('\n');
}

QString MailToEncode(const QString& text) {
    return QString::fromLatin1(QUrl::toPercentEncoding(text)).replace("%0A", "%0D%0A");
}

void ContactSupport() {
    Desktop::WriteClipboard(LogFile::Path());  // to be added to the letter
    const QString subject = QString("Support request for ") + kProduct;
    const QString address = QString("mailto:") + Links::kSupport + "?subject=" + MailToEncode(subject) +
                            "&body=" + MailToEncode(Letter());
    if (Desktop::OpenMail(address)) return;
    Desktop::WriteClipboard(Links::kSupport);
    const QString problem = "Couldn't open mail app. Support email copied to clipboard.";
    Log::Warning(problem);
    Dialogs::ShowMessage(problem, 2);
}
