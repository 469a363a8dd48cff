// Whether the game that is being set up counts as iron-man, and what stands against it.
#pragma once

#include "core/persistence/game_data.h"
#include "host/component.h"
#include "host/controls/controls.h"

// Stands in a panel. The conditions appear while the pointer rests on it.
class IronmanMark : public Button {
    Q_OBJECT
    Q_PROPERTY(bool isOn READ isOn NOTIFY changed)

  public:
    explicit IronmanMark(QObject* parent);

    void RefreshIronMan(const GameData& game);
    bool isOn() const { return isOn_; }

  private:
    std::vector<InvalidIronManReasons> reasons_;  // against iron-man
    bool isOn_ = false;
};

class IronmanCondition : public QObject {
    Q_OBJECT
    CONTROL(Label, text)
    Q_PROPERTY(bool isMet MEMBER isMet CONSTANT)

  public:
    bool isMet = false;
};

class IronmanTooltip : public Component {
    Q_OBJECT
    CONTROL_ROWS(IronmanCondition, conditions)

  public:
    static inline Handle<IronmanTooltip> instance;

    void RefreshValidations(const std::vector<InvalidIronManReasons>& reasons);

  protected:
    void OnCreate() override { instance = this; }
};
