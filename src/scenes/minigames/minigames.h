// The two halves of AddMinigames.
#pragma once

struct Garden;

void AddFairies(Garden& garden);
void AddGamesOfSkill(Garden& garden);
