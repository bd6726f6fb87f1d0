// Who the characters are: their names, looks, skills and what they say.
#pragma once

#include <string>
#include <vector>

#include "engine/data/asset.h"
#include "gridmap/coord.h"

class CombinedIdleAttribute;
class InventorySpace;
class NodeType;
class SharedInventorySpace;
class Sprite;
class Template;
class TranslationData;
class XPSystemWorld;

class NPCConversationData : public Asset {
public:
    std::vector<std::string> options;
    std::vector<TranslationData*> _td_options;  // more of them, in the player's language

    // One by chance.
    std::string GetOption() const;

    void Fields(FieldList& field) override;
};

// One character. He works on a copy of it, which has his levels.
class NPCDataTemplate : public Asset {
public:
    std::string key;
    float range = 48;  // how far he sees jobs
    std::string display_name;
    TranslationData* _td_name = nullptr;
    const Template* controller = nullptr;  // has an NPCController
    const Template* model = nullptr;       // has an Animator, and perhaps an NPCToolManager
    Sprite* icon = nullptr;
    NPCConversationData* conversation_data = nullptr;
    Coord anchor_coord;
    CombinedIdleAttribute* cia_stats = nullptr;  // the level that the player buys, and the skills that rise with it
    bool can_upgrade = false;
    bool level_is_prestige_resistant = false;
    XPSystemWorld* xp_system = nullptr;

    std::string translated_name() const;
    float speed_walk() const { return Skill("speed_walk"); }
    float speed_action() const { return Skill("speed_action"); }
    float strength() const { return Skill("strength"); }
    float stamina() const { return Skill("stamina"); }

    std::string level_save_key() const { return key + "_level"; }
    std::string xp_save_key() const { return key + "_xp"; }

    void Fields(FieldList& field) override;

private:
    float Skill(const std::string& part_of_key) const;
};

class NPCWorkerDataTemplate : public NPCDataTemplate {
public:
    std::vector<NodeType*> valid_nodes;  // the kinds of terrain that he can clear

    void Fields(FieldList& field) override;
};

class NPCShopkeeperDataTemplate : public NPCDataTemplate {
public:
    SharedInventorySpace* shared_is = nullptr;

    InventorySpace* inventory_space() const;

    void Fields(FieldList& field) override;
};

class NPCDataTemplates : public Asset {
public:
    std::vector<NPCDataTemplate*> value;

    // None for an unknown key.
    NPCDataTemplate* Find(const std::string& key) const;

    void Fields(FieldList& field) override { field("value", value); }
};
