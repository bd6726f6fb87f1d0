// Experience and the levels that it brings: the player's, and each worker's. Only the sum of a lifetime is saved; the
// level is worked out from it at each load.
#pragma once

#include <string>
#include <vector>

#include "engine/data/asset.h"
#include "engine/scene/routine.h"

class Currency;
class DebugLogger;
class IdleAttribute;
class UserDataPersistentContainer;
class UserDataWorldContainer;

class XPSystemColors : public Asset {
public:
    std::vector<Color> colors;

    Color GetColor(int rank) const;  // the last one for all beyond
    Color GetColorTier(int rank, int max_rank) const;

    void Fields(FieldList& field) override { field("colors", colors); }
};

class XPSystemList : public Asset {};

class XPSystem : public Asset {
public:
    IdleAttribute* _xp_idle_attribute = nullptr;  // its prices are the experience that each level takes
    std::string _key;

    Action<> action_on_change;

    double curr_xp() const { return _curr_xp; }  // within the level
    double lifetime_xp() const { return _lifetime_xp; }
    int curr_level() const;
    double next_cost() const;
    float progress_to_level() const;  // full at the last level

    virtual void Add(double value);
    void CheckLevelUp();  // one level at most
    virtual void LevelUp();
    void Refresh();

    void Fields(FieldList& field) override;

protected:
    void LoadLifetime(double lifetime_xp);

private:
    double _curr_xp = 0;
    double _lifetime_xp = 0;
};

// The same in all worlds. It takes a level only when it is refreshed.
class XPSystemPersistent : public XPSystem {
public:
    UserDataPersistentContainer* _user_data_persistent_container = nullptr;

    void Load();
    void Save() const;

    void Fields(FieldList& field) override;
};

// Saved with the world. Each worker has a copy, loaded with a key of his own.
class XPSystemWorld : public XPSystem {
public:
    IdleAttribute* _xp_idle_attribute_template = nullptr;
    UserDataWorldContainer* _user_data_world_container = nullptr;
    XPSystemColors* _xp_system_colors = nullptr;
    DebugLogger* _logger = nullptr;

    Action<> action_on_level_up;

    int curr_value() const;
    int GetCascadeLevel() const;
    Color GetColor() const;

    void Add(double value) override;  // and refreshes
    void LevelUp() override;

    void Load();
    void LoadWithKey(const std::string& key_modifier);
    void Save() const { SaveToWorld(_user_data_world_container); }
    void SaveToWorld(UserDataWorldContainer* world) const;
    std::string GetKey() const { return KeyWith(_key_modifier); }
    std::string KeyWith(const std::string& key_modifier) const;

    void Fields(FieldList& field) override;

private:
    void LoadFrom(const std::string& key);

    std::string _key_modifier;
};

// The player's experience is the gold that he has earned and spent.
class XPSystemManager : public Component {
public:
    XPSystemPersistent* _xp_system_persistent_player = nullptr;
    Currency* _player_gold = nullptr;
    NEEDS(_xp_system_persistent_player, _player_gold);

    void Save();
    void Refresh();  // in the next frame the badge shows every level that he has earned

protected:
    void Started() override;
    void Destroyed() override;

private:
    Routine TakeEarnedLevels();

    bool _is_refreshing = false;
    bool _is_loaded = false;
};
