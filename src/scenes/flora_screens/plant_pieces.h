// The pieces that all screens about plants are made of. As with Look, each turns a rectangle into one of them.
#pragma once

#include "flora_screens/badges.h"
#include "scenes/kit/look.h"

class ObjectPoolerUI;
class Template;
struct Garden;

namespace PlantPieces {

// A plant's picture. Its ground is pale in every style, so that a silhouette stands out.
struct Portrait {
    Image& icon;
    Image& ground;
};
Portrait AddPortrait(Rectangle& place);
// The seed of its rank, on a disc in the corner of its portrait.
Image& AddSeed(Rectangle& portrait);
// "Tulip" and "III", in a row.
struct Name {
    Label& name;
    Label& rank;
};
Name AddName(Rectangle& place, float size);

// All 56 high, and as wide as their texts. They are added to a row.
FloraLineBadge& AddLineBadge(Rectangle& row, bool opens_journal);
FloraRankBadge& AddRankBadge(Rectangle& row);
FloraMaturityBadge& AddMaturityBadge(Rectangle& row, const char* name);

// A kind's picture with its rank and perhaps its name below.
FloraLabelWithBackground& AddLabel(Rectangle& place, bool has_name);

extern const Template kPictureAndText;  // an ImageTextPairing, for a row
// What it hands out lies in the place itself.
ObjectPoolerUI& AddPool(Rectangle& place, const Template& pooled);

}  // namespace PlantPieces

// The screens themselves.
void AddPlantPanels(Garden& garden);
void AddPickingPanels(Garden& garden);
void AddJournal(Garden& garden);
void AddShowcase(Garden& garden);
