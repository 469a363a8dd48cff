// A unit in a list: its counter, its name, what it carries and how strong it is, with the buttons that every
// such list has.
#pragma once

#include "host/controls/long_list.h"
#include "ui/battle/units/unit_panels.h"

#include <QStringList>

class UnitRow : public LongListRow {
    Q_OBJECT
    Q_PROPERTY(UnitPortrait* portrait READ portrait CONSTANT)
    CONTROL(Button, slot_button)
    CONTROL(Button, transfer_button)
    CONTROL(Button, delete_button)
    CONTROL(Label, unitName_text)
    CONTROL(Label, displayName_text)  // of ships, the kind: "DD"
    CONTROL(Label, HP_text)
    CONTROL(Picture, level_image)
    CONTROL(Picture, coreUnit_image)
    Q_PROPERTY(float health MEMBER health NOTIFY refreshed)          // 0 to 1
    Q_PROPERTY(QStringList options MEMBER options NOTIFY refreshed)  // pictures of what the unit has
    Q_PROPERTY(int unitID READ unitID NOTIFY refreshed)

  public:
    UnitPortrait* portrait() { return &portrait_; }
    int unitID() const;
    void BindPartings(std::function<void()> refresh);  // the buttons by which the unit leaves the list

    // Handlers read this when they run: the row may show another unit by then.
    std::weak_ptr<Unit> unit;
    float health = 0;
    QStringList options;

  Q_SIGNALS:
    void refreshed();

  protected:
    void Show(const std::shared_ptr<Unit>& shown);

  private:
    UnitPortrait portrait_{this};
};
