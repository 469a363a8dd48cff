/*
 * Has Session::reset called whenever Scenes::onGone fires, from program start on.
 */
#include "core/session.h"

#include "host/scenes.h"

static const auto kEndOfBattle = Scenes::onGone.Add(Session::reset);
