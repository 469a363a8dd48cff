// What a nation has at the end of each of its turns, whether a computer leads it or a person.
#pragma once

struct Player;

void PrintAccountHead();
void PrintAccount(const Player& nation);
