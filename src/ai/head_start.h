// In a new campaign the computer players get money and manpower to match the person's own army, by
// difficulty.
#pragma once

void GiveHeadStart();
