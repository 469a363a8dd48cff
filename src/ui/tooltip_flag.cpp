/*
 * Installs one explainer for controls, which recognises a flag by its picture's path and answers
 * with the country's localized name, or with an empty text for anything else.
 */
#include "ui/tooltip_flag.h"

#include "host/controls/controls.h"
#include "host/scenes.h"
#include "i18n/translate.h"

static const InScene<TooltipFlagGO> kTooltipFlagGOInScene({Scene::MainMenu, Scene::Game, Scene::MapEditor},
                                                          {.creation = Creation::Desk});

void TooltipFlagGO::OnCreate() {
    Install(TooltipHost::Explain, [](const Control& control) {
        const auto* picture = qobject_cast<const Picture*>(&control);
        if (!picture || !picture->path().startsWith("Flags/")) return QString();
        // "Flags/Big/United_States Flag" becomes "UnitedStates": the last part of the path without
        // the suffix, dots and underscores.
        const QString country = picture->path().section('/', -1).remove(" Flag").remove('.').remove('_');
        return country == "Null" ? QString() : Markup::Escape(LocalizedCountry(country));
    });
}
