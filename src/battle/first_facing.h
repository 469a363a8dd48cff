#pragma once

void MakeUnitsFaceRightDirection();  // as the war begins: towards the nearest land of others
