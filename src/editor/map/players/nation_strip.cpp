/*
 * Shows a button with flag or number for each nation and makes the clicked one the current player.
 * OnFrame looks for changes in each frame and has ShowNations build all rows anew when there is
 * one.
 */
#include "editor/map/players/nation_strip.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "editor/map/hand.h"
#include "editor/map/players/nation_list.h"
#include "host/scenes.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ui/with_click.h"

static const InScene<NationStrip> kNationStripInScene({Scene::MapEditor}, {.creation = Creation::Panels});

void NationStrip::OnCreate() {
    instance = this;
    Localize(hint, "txt-choose a nation");
}

void NationStrip::OnFrame() {
    const Player* current = Turn::now().currPlayer;
    size_t print = 0;
    for (const auto& nation : GameData::Instance().listOfPlayers) {
        // Each step takes the print so far as its seed, so a new order of the same nations also
        // changes it.
        print = qHashMulti(print, nation.get(), nation->Country);  // names of removed nations come back
    }
    // The choice is compared too: `isChosen` is a constant property, so only new rows can show
    // another one.
    if (list_.IsNew(print, current ? current->Name : Symbol())) ShowNations();
}

void NationStrip::ShowNations() {
    const Player* current = Turn::now().currPlayer;
    hint.SetVisible(!current);
    nations.Clear();
    for (const std::shared_ptr<Player>& nation : GameData::Instance().listOfPlayers) {
        nations.Add([&](NationFlag& row) {
            row.flag.SetPath(Nations::FlagOf(*nation));
            // "Player3" gets the sign "3".
            if (!Nations::HasCountry(*nation)) row.sign = QString(nation->Name.text()).remove("Player");
            row.isChosen = nation.get() == current;
            row.button.SetTooltip("<b>" + Nations::TitleOf(*nation) + "</b>\n" +
                                  Translate("tooltip-select player"));
            row.button.onClick = WithClick([chosen = nation.get()] {
                Hand::now().DropTool();
                Turn::now().currPlayer = chosen;
            });
        });
    }
}
