// All controls, and the macros that give a panel or a row its own:
//
//     class StorePanel : public Component {
//         Q_OBJECT
//         CONTROL(Label, money)          // a member for us, a property for the screen
//         CONTROL(Button, buy)
//         CONTROL_ROWS(StoreRow, units)  // Rows<StoreRow>
//
// The macros leave the class in its public part. Q_OBJECT stands on a line of its own.
#pragma once

#include "host/controls/button.h"
#include "host/controls/dropdown.h"
#include "host/controls/label.h"
#include "host/controls/markup.h"
#include "host/controls/picture.h"
#include "host/controls/rows.h"
#include "host/controls/scroll_view.h"
#include "host/controls/slider.h"
#include "host/controls/text_field.h"
#include "host/controls/toggle.h"
#include "host/controls/tooltip_host.h"
#include "host/controls/window.h"

#define CONTROL(Type, name)                       \
    Q_PROPERTY(Type* name READ name##Of CONSTANT) \
  public:                                         \
    Type name{this};                              \
    Type* name##Of() {                            \
        return &name;                             \
    }

#define CONTROL_ROWS(Row, name)                        \
    Q_PROPERTY(RowsModel* name READ name##Of CONSTANT) \
  public:                                              \
    Rows<Row> name{this};                              \
    RowsModel* name##Of() {                            \
        return &name;                                  \
    }
