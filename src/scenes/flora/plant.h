// The object that each plant in the garden lives in.
#pragma once

class Template;

extern const Template kPlant;
// Signs that float over a plant while plants are picked. A tap on one is a tap on the plant.
extern const Template kMayBePicked, kPicked;
