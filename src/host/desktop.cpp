/*
 * Checks an address or a folder before handing it to a port; false means that nothing was handed
 * on. Folders go out as absolute paths.
 */
#include "host/desktop.h"

#include "base/log.h"
#include "host/controls/markup.h"

#include <QDir>

bool Desktop::OpenLink(const QString& address) {
    if (!Markup::IsWebAddress(address)) {
        Log::Warning("Not a web address: " + address);
        return false;
    }
    Markup::OpenWebAddress(address);
    return true;
}

bool Desktop::OpenFolder(const QString& folder) {
    const QDir existing(folder);
    if (folder.isEmpty() || !existing.exists()) return false;
    ShowFolder(existing.absolutePath());
    return true;
}
