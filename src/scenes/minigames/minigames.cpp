// Fairies and minigames.
#include "scenes/minigames/minigames.h"

#include "scenes/garden/garden.h"

// Hands the same garden to both halves, the fairies first.
void AddMinigames(Garden& garden) {
    AddFairies(garden);
    AddGamesOfSkill(garden);
}
