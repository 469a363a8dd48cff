// The sections "Help" and "Community": pages in the browser, and a letter to the support.
#include "host/desktop.h"
#include "menus/links.h"
#include "menus/menu_entry.h"
#include "menus/support_mail.h"

namespace {

// An entry that leads to an address, once that is set.
MenuEntry LinkTo(const char* address, MenuEntry::Form form) {
    // An entry may bring its own action, as the one for support does with ContactSupport; the
    // others open their address in the browser. Both lambdas keep the bare pointer and run long
    // after this call, so the address must be text that lasts as long as the program, such as the
    // constants in Links.
    if (!form.press) form.press = [address] { Desktop::OpenLink(address); };
    // Asked anew whenever the menu wants to know, and set for entries with their own action as
    // well: without a support address the letter isn't offered either, though its action doesn't
    // open that address. An isOffered given in the form would be overwritten here.
    form.isOffered = [address] { return Links::IsSet(address); };
    return MenuEntry(std::move(form));
}

// Built at program start, before any menu is shown, which is why press and isOffered are functions
// and not results. The places count within a section and go up in tens, so a new entry fits
// between two others without renumbering. A further link needs a constant in Links and a call of
// LinkTo here; as long as its address isn't set, it stays out of the menu.
const MenuEntry kLinks[] = {
    LinkTo(Links::kManual,
           {.section = MenuSection::Help, .place = 20, .icon = "book", .caption = "btn-manual"}),
    LinkTo(Links::kSupport, {.section = MenuSection::Help,
                             .place = 30,
                             .icon = "pen",
                             .caption = "btn-support",
                             .tooltip = "tooltip-support",
                             .press = ContactSupport}),
    LinkTo(Links::kDiscord, {.section = MenuSection::Community,
                             .place = 10,
                             .icon = "chat",
                             .caption = "btn-discord",
                             .tooltip = "tooltip-discord"}),
    LinkTo(Links::kYoutube, {.section = MenuSection::Community,
                             .place = 20,
                             .icon = "play",
                             .caption = "btn-youtube",
                             .tooltip = "tooltip-youtube"}),
    LinkTo(Links::kReddit, {.section = MenuSection::Community,
                            .place = 30,
                            .icon = "people",
                            .caption = "btn-reddit",
                            .tooltip = "tooltip-reddit"}),
    LinkTo(Links::kFacebook, {.section = MenuSection::Community,
                              .place = 40,
                              .icon = "people",
                              .caption = "Facebook",
                              .tooltip = "tooltip-facebook"}),
    LinkTo(Links::kInstagram, {.section = MenuSection::Community,
                               .place = 50,
                               .icon = "picture",
                               .caption = "Instagram",
                               .tooltip = "tooltip-instagram"}),
    LinkTo(Links::kThornwake, {.section = MenuSection::Community,
                               .place = 60,
                               .icon = "star",
                               .caption = "Thornwake",
                               .tooltip = "tooltip-other game information"}),
    LinkTo(Links::kPlayStore, {.section = MenuSection::Community,
                               .place = 70,
                               .icon = "star",
                               .caption = "btn-playstore",
                               .tooltip = "tooltip-android"}),
    LinkTo(Links::kAppStore, {.section = MenuSection::Community,
                              .place = 80,
                              .icon = "star",
                              .caption = "btn-appstore",
                              .tooltip = "tooltip-iOS"}),
    LinkTo(Links::kDonate, {.section = MenuSection::Community,
                            .place = 90,
                            .icon = "coin",
                            .caption = "btn-donate",
                            .tooltip = "tooltip-beer support"}),
};

}  // namespace
