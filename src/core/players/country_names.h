// The countries that rules know by name, as `Player::Country` and `Unit::Country` hold them.
#pragma once

#include "base/symbol.h"

namespace Countries {

inline const Symbol Germany("Nazi Germany");
inline const Symbol SovietUnion("Soviet Union");
inline const Symbol GreatBritain("Great Britain");
inline const Symbol USA("USA");
inline const Symbol France("France");
inline const Symbol VichyFrance("Vichy France");
inline const Symbol Italy("Italy");
inline const Symbol Japan("Japan");
inline const Symbol Poland("Poland");
inline const Symbol Finland("Finland");
inline const Symbol Romania("Romania");
inline const Symbol Yugoslavia("Yugoslavia");
inline const Symbol Croatia("Croatia");
inline const Symbol Canada("Canada");
inline const Symbol Australia("Australia");

}  // namespace Countries
