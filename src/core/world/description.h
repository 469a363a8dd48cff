// What the author of a scenario tells those who are about to play it.
#pragma once

class QString;
struct Map;

inline constexpr const char* kNoDescription = "Empty description.";  // written by the editor in his place

QString DescriptionOf(const Map& map);  // empty while he has written none
