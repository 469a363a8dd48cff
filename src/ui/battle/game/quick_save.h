#pragma once

void QuickSave();  // under a name made of scenario, turn, date and time
