#include "core/persistence/game_data.h"

#include "core/persistence/mod_property_bag.h"
#include "core/persistence/record.h"
#include "core/players/player.h"
#include "core/world/map.h"

const RecordType& GameData::record() {
    static const RecordType type =
        RecordType::of<GameData>("GameData", RecordType::Class,
                                 {
                                     Field("isPBEM", &GameData::isPBEM),
                                     Field("sessionID", &GameData::sessionID),
                                     Field("map", &GameData::map),
                                     Field("listOfPlayers", &GameData::listOfPlayers),
                                     Field("gameSettings", &GameData::gameSettings),
                                     Field("messages", &GameData::messages),
                                     Field("tutorialStep", &GameData::tutorialStep),
                                     Field("offlinePBEM", &GameData::offlinePBEM),
                                     Field("ironManMode", &GameData::ironManMode),
                                     Field("endOfTurnPanelOpen", &GameData::endOfTurnPanelOpen),
                                     Field("gameFinishedButContinue", &GameData::gameFinishedButContinue),
                                     Field("violatedIronmanRule", &GameData::violatedIronmanRule),
                                     Field("_modDataBag", &GameData::_modDataBag),
                                     Field("modSignatures", &GameData::modSignatures),
                                     Unstored("isFromMapEditor", &GameData::isFromMapEditor),
                                 });
    return type;
}
