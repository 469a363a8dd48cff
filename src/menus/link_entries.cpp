// The sections "Help" and "Community": pages in the browser, and a letter to the support.
#include "host/desktop.h"
#include "menus/links.h"
#include "menus/menu_entry.h"
#include "menus/support_mail.h"

namespace {

std::function<void()> Open(const char* address) {
    return [address] { Desktop::OpenLink(address); };
}

const MenuEntry kLinks[] = {
    MenuEntry({.section = MenuSection::Help,
               .place = 20,
               .icon = "book",
               .caption = "btn-manual",
               .press = Open(Links::kManual)}),
    MenuEntry({.section = MenuSection::Help,
               .place = 30,
               .icon = "pen",
               .caption = "btn-support",
               .tooltip = "tooltip-support",
               .press = ContactSupport}),
    MenuEntry({.section = MenuSection::Community,
               .place = 10,
               .icon = "chat",
               .caption = "btn-discord",
               .tooltip = "tooltip-discord",
               .press = Open(Links::kDiscord)}),
    MenuEntry({.section = MenuSection::Community,
               .place = 20,
               .icon = "play",
               .caption = "btn-youtube",
               .tooltip = "tooltip-youtube",
               .press = Open(Links::kYoutube)}),
    MenuEntry({.section = MenuSection::Community,
               .place = 30,
               .icon = "people",
               .caption = "btn-reddit",
               .tooltip = "tooltip-reddit",
               .press = Open(Links::kReddit)}),
    MenuEntry({.section = MenuSection::Community,
               .place = 40,
               .icon = "people",
               .caption = "Facebook",
               .tooltip = "tooltip-facebook",
               .press = Open(Links::kFacebook)}),
    MenuEntry({.section = MenuSection::Community,
               .place = 50,
               .icon = "picture",
               .caption = "Instagram",
               .tooltip = "tooltip-instagram",
               .press = Open(Links::kInstagram)}),
    MenuEntry({.section = MenuSection::Community,
               .place = 60,
               .icon = "star",
               .caption = "Thornwake",
               .tooltip = "tooltip-other game information",
               .press = Open(Links::kThornwake)}),
    MenuEntry({.section = MenuSection::Community,
               .place = 70,
               .icon = "star",
               .caption = "btn-playstore",
               .tooltip = "tooltip-android",
               .press = Open(Links::kPlayStore)}),
    MenuEntry({.section = MenuSection::Community,
               .place = 80,
               .icon = "star",
               .caption = "btn-appstore",
               .tooltip = "tooltip-iOS",
               .press = Open(Links::kAppStore)}),
    MenuEntry({.section = MenuSection::Community,
               .place = 90,
               .icon = "coin",
               .caption = "btn-donate",
               .tooltip = "tooltip-beer support",
               .press = Open(Links::kDonate)}),
};

}  // namespace
