/*
 * Describes the machine and the program from what Qt, sysconf and system files tell. The id and
 * the product type are worked out once and kept until the program ends.
 */
#include "host/device.h"

#include "base/files.h"
#include "base/hash.h"
#include "base/random.h"

#include <QCoreApplication>
#include <QFile>
#include <QLocale>
#include <QSysInfo>

#include <algorithm>
#include <unistd.h>

QString Device::UniqueId() {
    static const QString id = [] {
        QByteArray machine = QSysInfo::machineUniqueId();
        if (machine.isEmpty()) {  // then this installation's own
            const QString path = Files::DataFolder() + "/device";
            // Written only when missing, then read back, so the first start and later ones hash
            // the same bytes.
            if (!QFile::exists(path)) Files::Write(path, SecureBytes(32));
            machine = Files::Read(path);
        }
        // The prefix keeps the machine's own id out of the result. Another prefix would give each
        // device a new id.
        return QString::fromLatin1(Sha256("Vardenhold device " + machine).toHex());
    }();
    return id;
}
QString Device::SystemLanguage() {
    return QLocale::system().bcp47Name();
}
QString Device::Platform() {
    return QSysInfo::kernelType();
}
QString Device::OperatingSystem() {
    return QSysInfo::prettyProductName();
}
QString Device::Model() {
    QFile model("/sys/devices/virtual/dmi/id/product_name");
    const QString name =
        model.open(QIODevice::ReadOnly) ? QString::fromUtf8(model.readAll()).trimmed() : QString();
    return name.isEmpty() ? QSysInfo::currentCpuArchitecture() : name;
}
int Device::MemoryMegabytes() {
    // Widened before multiplying, as bytes overflow 32 bits: 4194304 pages of 4096 bytes, shifted
    // by 20, give 16384.
    return int(int64_t(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE) >> 20);
}
bool Device::IsHandheld() {
    static const QString system = QSysInfo::productType();  // looked up in a file
    return system == "android" || system == "ios";
}
QString Device::ProgramVersion() {
    return QCoreApplication::applicationVersion();
}

bool Device::IsGraphicsCard(const QString& name) {
    static const char* const kProcessors[] = {"llvmpipe",    "softpipe", "swrast",
                                              "swiftshader", "software", "gdi"};
    // Finds these names anywhere in the text, whatever the case. An empty name matches none and so
    // counts as a card.
    return std::ranges::none_of(kProcessors,
                                [&](const char* one) { return name.contains(one, Qt::CaseInsensitive); });
}

bool Device::HasGraphicsCard() {
    return IsGraphicsCard(GraphicsDevice());
}
