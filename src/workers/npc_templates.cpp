/*
 * Holds what defines a character and answers questions about him from it. Skills are not stored as
 * plain numbers but looked up in cia_stats at each call, so they follow its current values. Each
 * Fields method names the members to the asset system, and derived templates add theirs after
 * those of the base.
 */
#include "workers/npc_templates.h"

#include "economy/experience.h"
#include "economy/idle_attribute.h"
#include "engine/core/random.h"
#include "engine/render/sprite.h"
#include "engine/scene/template.h"
#include "gridmap/terrain_objects.h"
#include "inventory/inventory_space.h"
#include "texts/workers.h"
#include "ui/texts/translations.h"

// Draws evenly over both lists as if they were one, with options first. With 2 options and 3
// _td_options, a draw of 3 gives _td_options[1]. When both are empty a fixed translated line is
// given.
std::string NPCConversationData::GetOption() const {
    if (options.empty() && _td_options.empty())
        return td_npc_nothing_to_say->text;
    const auto drawn = size_t(Random::Range(0, int(options.size() + _td_options.size())));
    return drawn < options.size() ? options[drawn] : _td_options[drawn - options.size()]->text;
}

void NPCConversationData::Fields(FieldList& field) {
    field("options", options);
    field("_td_options", _td_options);
}

std::string NPCDataTemplate::translated_name() const {
    return TextOr(_td_name, display_name);
}

// The key is matched by a part of it, such as "stamina". A missing attribute throws, so a template
// without one fails at its first use instead of working with 0.
float NPCDataTemplate::Skill(const std::string& part_of_key) const {
    const IdleAttribute* skill = cia_stats->GetIAByKeyContains(part_of_key);
    if (!skill)
        throw AssetError(key + " has no attribute for " + part_of_key);
    return float(skill->curr_value());
}

void NPCDataTemplate::Fields(FieldList& field) {
    field("key", key);
    field("range", range);
    field("display_name", display_name);
    // Optional, as translated_name has display_name to go with it.
    field.Optional("_td_name", _td_name);
    field("controller", controller);
    field("model", model);
    field("icon", icon);
    field("conversation_data", conversation_data);
    field("anchor_coord", anchor_coord);
    field("cia_stats", cia_stats);
    field("can_upgrade", can_upgrade);
    field("level_is_prestige_resistant", level_is_prestige_resistant);
    field("xp_system", xp_system);
}

void NPCWorkerDataTemplate::Fields(FieldList& field) {
    NPCDataTemplate::Fields(field);
    field("valid_nodes", valid_nodes);
}

InventorySpace* NPCShopkeeperDataTemplate::inventory_space() const {
    return shared_is->Value();
}

void NPCShopkeeperDataTemplate::Fields(FieldList& field) {
    NPCDataTemplate::Fields(field);
    field("shared_is", shared_is);
}

// With two templates of one key the first in the list is found.
NPCDataTemplate* NPCDataTemplates::Find(const std::string& key) const {
    auto found = std::ranges::find(value, key, &NPCDataTemplate::key);
    return found == value.end() ? nullptr : *found;
}

ASSET_CLASS(NPCConversationData);
ASSET_CLASS(NPCDataTemplate);
ASSET_CLASS(NPCWorkerDataTemplate);
ASSET_CLASS(NPCShopkeeperDataTemplate);
ASSET_CLASS(NPCDataTemplates);
