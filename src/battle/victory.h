// Who has won. Everything that can end a scenario asks here afterwards.
#pragma once

void CheckIfEndOfScenario();
void RecountCapturedMajorVPs();
