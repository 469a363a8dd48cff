// The frames in which the game speaks to the player: a message, and a question with yes and no.
#pragma once

#include "host/controls/controls.h"

class MessageFrame : public QObject {
    Q_OBJECT
    CONTROL(Label, message_Text)
    CONTROL(Button, close_button)

  public:
    using QObject::QObject;
};

class ConfirmationFrame : public QObject {
    Q_OBJECT
    CONTROL(Label, description_text)
    CONTROL(Button, yes_button)
    CONTROL(Button, no_button)

  public:
    using QObject::QObject;
};
