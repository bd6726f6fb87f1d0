// The object that each plant in the garden lives in.
#pragma once

class Template;

extern const Template kPlant;
