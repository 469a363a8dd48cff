// Where tracing images lie on this device. A save or a map may come from anybody: it holds only a name by
// which this device finds a picture again that its own player picked, or one inside an installed mod. Nothing
// else is ever opened, and no path leaves the device.
#pragma once

#include <QString>

namespace TracingFiles {

QString Remember(const QString& file);  // gives the name to store
QString Find(const QString& stored);    // the file's full path, or empty when it may not be opened
// A picture in a mod's folder "Overlays", wherever that mod lies here. Other paths come back as they are.
QString ResolveModdedOverlayPath(const QString& path);

}  // namespace TracingFiles
