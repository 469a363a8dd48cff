// The battle scene's controller: it makes the board of the running game and puts the battle onto it.
#pragma once

#include "board/board.h"
#include "core/opening.h"
#include "core/settings/rules.h"
#include "host/component.h"

#include <memory>
#include <vector>

class MapGO : public Component {
    Q_OBJECT

  public:
    static inline Handle<MapGO> instance;

    std::vector<LeftOutRule> switchedOff;  // rules of the player that this game leaves out

    void StartScenario();  // the player has read the briefing: nothing plays before

    // Puts the unit of a hex onto the map. One that is in no army goes to its owner's reserve.
    void RespawnPlayerUnits(TileGO& tileGO, const std::shared_ptr<Unit>& record, Opening opening);

  protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnDestroy() override;

  private:
    void CreateHexes(Opening opening);
    void CreateUnits(Opening opening);

    std::unique_ptr<Board> board_;
};
