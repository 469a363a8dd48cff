// How the editor offers each type of event action, and how it reads. What it consists of stands in
// core/world/action_kinds.h.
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
