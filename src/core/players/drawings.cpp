/*
 * Describes two drawing types to the record system by pairing names with member pointers. Each
 * description is built on the first call and the same one is returned afterwards.
 */
#include "core/players/drawings.h"

#include "core/persistence/record.h"

const RecordType& LineData::record() {
    // Colour and points are vectors stored as arrays, without the frame of a list. The line object
    // is a bare pointer, which means nothing outside the running program.
    static const RecordType type =
        RecordType::of<LineData>("LineData", RecordType::Class,
                                 {
                                     Property("Width", &LineData::Width),
                                     Property("Color", &LineData::Color).asArray(),
                                     Property("Points", &LineData::Points).asArray(),
                                     Unstored("lineObject", &LineData::lineObject),
                                 });
    return type;
}

const RecordType& OverlaySettings::record() {
    // IsSet has no entry, since it follows from the path.
    static const RecordType type =
        RecordType::of<OverlaySettings>("OverlaySettings", RecordType::Structure,
                                        {
                                            Field("PosX", &OverlaySettings::PosX),
                                            Field("PosY", &OverlaySettings::PosY),
                                            Field("Scale", &OverlaySettings::Scale),
                                            Field("Opacity", &OverlaySettings::Opacity),
                                            Field("Path", &OverlaySettings::Path),
                                        });
    return type;
}
