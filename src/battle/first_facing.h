#pragma once

void MakeUnitsFaceRightDirection();  // as the war begins: towards foreign land nearby
