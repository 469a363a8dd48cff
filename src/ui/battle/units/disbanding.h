// Nothing brings back a disbanded unit: wherever the player asks for it, he is asked in turn.
#pragma once

#include <QString>

#include <memory>

struct Unit;

void AskToDisband(const std::shared_ptr<Unit>& unit);
QString TellRefund(const Unit& unit);  // what comes back
