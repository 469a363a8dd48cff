// The map editor's scene: the scenario under edit on a board. The editor has no model of its own: panels
// change the records of GameData::Instance() and then call the function that shows the change.
// Turn::now().currPlayer is the nation for which the author works, or none.
#pragma once

#include "board/board.h"
#include "host/component.h"

#include <memory>

class MapEditorGO : public Component {
    Q_OBJECT

  public:
    static inline Handle<MapEditorGO> instance;

    void ShowHideAllUnitsOnTheMap();
    void ManageUI();  // shows or hides all panels

  protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDestroy() override;

  private:
    void CreateTheMap();
    void ReadKeys();
    void HearEscape();
    void UpdateMapCreationTime();

    std::unique_ptr<Board> board_;
    bool isInterfaceHidden_ = false;
    float _mapCreationTimer = 1;
    QPointF _lastMousePosition;
};
