// In a new campaign the computer players are given what the person's own army is worth, by difficulty.
#pragma once

void GiveHeadStart();
