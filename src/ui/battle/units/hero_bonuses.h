// What a hero adds to his unit, a line a bonus. The panel opens from his picture.
#pragma once

#include "host/controls/controls.h"

struct Hero;

class HeroBonusesGO : public QObject {
    Q_OBJECT
    CONTROL(Label, softDamageHero_Text)
    CONTROL(Label, hardDamageHero_Text)
    CONTROL(Label, airDamageHero_Text)
    CONTROL(Label, MPHero_Text)
    CONTROL(Label, visibilityHero_Text)

  public:
    using QObject::QObject;
    void Show(const Hero* hero);  // without a hero nothing opens
};
