// Linking an account, and choosing between two saves.
#pragma once

class CanvasGroupController;
class Hud;
class Rectangle;

// A row among those of the settings, and the dialogs that it leads to.
void AddAccount(Hud& hud, Rectangle& rows, CanvasGroupController& settings);
