// The screens of what the player keeps for good: his talents and his skins. Both lie in the drawer "More".
#pragma once

class Hud;
class Rectangle;
class SkinButtonPanel;

void AddTalents(Hud& hud);
void AddSkins(Hud& hud);

// Leads to the skins of one thing. 260 x 88
SkinButtonPanel& AddSkinButton(Rectangle& place);
