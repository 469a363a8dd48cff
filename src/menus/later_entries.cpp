// What later versions of the program bring. Each goes from here when its own panel defines it.
#include "menus/menu_entry.h"

namespace {

using enum MenuSection;
const MenuEntry kLater[] = {
    MenuEntry({.section = Play, .place = 30, .icon = "people", .caption = "btn-multiplayer"}),
};

}  // namespace
