#include "minigames/fairy_kinds.h"

#include "input/camera_tools.h"

HeadshotCameraData TreasureGoblinData::GetHeadshotCameraData() const {
    return {headshot_model, headshot_size, headshot_position};
}

void TreasureGoblinData::Fields(FieldList& field) {
    field("text", text);
    field("boost_description", boost_description);
    field("instructions", instructions);
    field("key", key);
    field("display_name", display_name);
    field("visual_model", visual_model);
    field.Optional("headshot_model", headshot_model);
    field("headshot_size", headshot_size);
    field("headshot_position", headshot_position);
    field("cooldown", cooldown);
    field("duration", duration);
    field("icon", icon);
    field("color", color);
    field("loot", loot);
    field("minigame_probability_by_attempt", minigame_probability_by_attempt);
    field("minigame_refresh_cost", minigame_refresh_cost);
    field("minigame_randomized_multiplier", minigame_randomized_multiplier);
    field("minigame_randomized_increment", minigame_randomized_increment);
}

void RequirementTreasureGoblin::Fields(FieldList& field) {
    Requirement::Fields(field);
    field("treasure_goblin_data", treasure_goblin_data);
}

ASSET_CLASS(TreasureGoblinData);
ASSET_CLASS(RequirementTreasureGoblin);
