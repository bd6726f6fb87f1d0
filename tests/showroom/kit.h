// The pieces that screens are made of, to look at and to try: bars, lists, menus, settings, dialogs.
#pragma once

class Rectangle;
class CanvasGroupController;

// Fills the screen with them. Hidden until its panel is shown.
CanvasGroupController& BuildKit(Rectangle& screen);
