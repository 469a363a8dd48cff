// What later versions of the program bring. Each goes from here when its own panel defines it.
#include "menus/menu_entry.h"

namespace {

using enum MenuSection;
const MenuEntry kLater[] = {
    MenuEntry({.section = Menu, .place = 50, .icon = "layers", .caption = "btn-mods"}),
    MenuEntry({.section = Play, .place = 30, .icon = "people", .caption = "btn-multiplayer"}),
    MenuEntry({.section = Editors, .place = 10, .icon = "map", .caption = "btn-map editor"}),
    MenuEntry({.section = Editors, .place = 20, .icon = "wheel", .caption = "btn-random scenario generator"}),
    MenuEntry({.section = Editors, .place = 30, .icon = "tank", .caption = "btn-units editor"}),
    MenuEntry({.section = Editors, .place = 40, .icon = "terrain", .caption = "btn-tiles editor"}),
    MenuEntry({.section = Editors, .place = 50, .icon = "flag", .caption = "btn-countries editor"}),
    MenuEntry({.section = Editors, .place = 60, .icon = "medal", .caption = "btn-heroes editor"}),
};

}  // namespace
