// A New Dawn ends this run of a world and begins another one. It pays for each kind of plant that was discovered, and
// keeps only what is meant to last.
#pragma once

#include <string>

#include "engine/data/asset.h"
#include "engine/scene/component.h"

class Currency;
class ExternalData;
class FloraData;
class FloraDatas;
class GameEvent;
class GameEventData;
class GameEventString;
class GridSections;
class QuestInfosManager;
class SharedBool;
class SharedDouble;
class SharedInt;
class UserDataManager;
class UserDataServerSideContainer;
class UserDataWorldContainer;
class WorldContainer;

// When one may begin, and what it pays.
class PrestigeSettings : public Asset {
public:
    float boost_gem_cost = 200;
    float boost_offer_multiplier = 2;
    Currency* _currency_prestige = nullptr;
    GameEvent* _prestige = nullptr;
    GameEvent* _handle_prestige = nullptr;
    GameEventString* _prestige_string = nullptr;  // carries the new count
    GameEventData* _show_notification = nullptr;
    SharedInt* _prestiges = nullptr;                 // of the present world
    SharedDouble* _prestige_gems_to_gain = nullptr;  // as last worked out
    UserDataWorldContainer* _data_world = nullptr;
    UserDataWorldContainer* _prestige_data_world = nullptr;
    UserDataServerSideContainer* _data_server_side = nullptr;
    WorldContainer* _curr_world_container = nullptr;
    FloraDatas* _valid_flora = nullptr;
    GridSections* _grid_sections = nullptr;
    ExternalData* _external_data = nullptr;

    bool CanPrestige() const;
    int AvailableInMaps() const;  // so many more sections have to be opened

    // 1, 3, 9 and so on, by its rank.
    float GetPrestigeValue(const FloraData* flora_data) const;
    double GetNewPrestigePoints();
    double GetPrestigePointsWithFloraRank(int rank_value) const;
    double GetCurrPrestigePoints() const;
    double GetPointsIfPrestige() { return GetCurrPrestigePoints() + GetNewPrestigePoints(); }
    int GetNumPrestiges() const;
    std::string sprite_string() const;

    // Pays so many times what was last worked out, and the world starts afresh. There is no way back.
    void Do(float multiplier);
    void SavePrestige();

    void HandleIsLoaded();
    void AlertPrestigeInfo();

    void Fields(FieldList& field) override;

private:
    float _points_to_add = 0;
};

// Puts the next run together from what lasts, saves it over the present one, and loads the game anew.
class PrestigeManager : public Component {
public:
    UserDataManager* _data_manager = nullptr;
    UserDataWorldContainer* _data_world = nullptr;
    UserDataWorldContainer* _prestige_data_world = nullptr;
    PrestigeSettings* _prestige_boost_settings = nullptr;
    SharedBool* _prestige_in_progress = nullptr;  // blocks saving, which would bring the old run back
    GameEvent* _save_notification_prestige_custom = nullptr;
    GameEvent* _save_notification_prestige = nullptr;
    GameEvent* _save_notification = nullptr;
    GameEvent* _reload_game_level = nullptr;
    GameEvent* _reload_app = nullptr;
    QuestInfosManager* _quest_infos_manager = nullptr;
    NEEDS(_data_manager, _data_world, _prestige_data_world, _prestige_boost_settings, _prestige_in_progress,
          _save_notification_prestige_custom, _save_notification_prestige, _save_notification, _reload_game_level,
          _reload_app, _quest_infos_manager);

    void Setup();
    void HandlePrestige();

    void ResetDataPrestige();
    void SavePrestigeData();
    void ResetQuests();

private:
    void HandleIsLoaded();
};
