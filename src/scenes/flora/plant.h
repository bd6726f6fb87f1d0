// The object that each plant in the garden lives in.
#pragma once

class FloraController;
class Template;

extern const Template kPlant;
// Signs that float over a plant while plants are picked. A tap on the first picks its plant; the second takes none,
// as a partner may stand behind it.
extern const Template kMayBePicked, kPicked;
// While it is put away, the sign of thirst is not seen and takes no tap, however dry the plant is.
void PutThirstSignAway(FloraController& plant, bool is_away);
