// Asks before a unit is disbanded, since nothing brings it back.
#pragma once

#include <QString>

#include <memory>

struct Unit;

void AskToDisband(const std::shared_ptr<Unit>& unit);
QString TellRefund(const Unit& unit);  // the money and men that come back
