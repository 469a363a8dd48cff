// How the editor offers each type of event action, and how the action reads. core/world/action_kinds.h tells
// what it needs.
#pragma once

#include "core/world/action_kinds.h"

struct ActionForm {
    ActionTypes type;
    const char* phrase;  // the text's key; words in braces are written by describe_event.cpp
    int amountLength = 0;

    bool has(ActionPart part) const { return KindOfAction(type).parts().testFlag(part); }
};
const ActionForm& FormOf(ActionTypes type);
std::vector<ActionTypes> OfferedActions();
