// One step of the tutorial. Others ask it whether the player has got so far.
#pragma once

#include <string>
#include <vector>

#include "economy/condition.h"
#include "framework/resettable_assets.h"
#include "framework/shared_collections.h"
#include "gridmap/coord.h"
#include "ui/messages/reward_alerts.h"

class GameEvent;
class GameEventData;
class TranslationManager;

// A word that a step explains under its text.
class TutorialTermData : public Asset {
public:
    Sprite* icon = nullptr;
    TranslationData* td_text = nullptr;
    Color color{0, 0, 0, 1};

    void Fields(FieldList& field) override;
};

class TutorialWindowSize : public Asset {
public:
    Vec2 size{0};
    void Fields(FieldList& field) override { field("size", size); }
};

class TutorialWindowPosition : public Asset {
public:
    Vec3 position{0};
    void Fields(FieldList& field) override { field("position", position); }
};

class TutorialStateData : public StateDataAsset {
public:
    std::string key;
    bool passthrough = false;  // it shows no window
    // Of each list one is enough.
    std::vector<ConditionCount> entrance_conditions;  // none lets it in at once
    std::vector<ConditionCount> exit_conditions;      // none ends it as it is shown
    std::vector<ConditionCount> fallback_conditions;  // end it at any time, also before it is shown
    bool show_exit_button = false;
    GameEvent* game_event_to_fire_on_completion = nullptr;
    GameEvent* game_event_to_fire_on_start = nullptr;
    float delay_before_step = 0, delay_after_step = 0;  // seconds
    float step_check_frequency = 1;                     // seconds between two looks at the fallback
    Sprite* icon = nullptr;
    std::vector<TutorialTermData*> terms;
    std::string title, text;  // in English
    TranslationData* title_translation_data = nullptr;
    TranslationData* text_translation_data = nullptr;
    TranslationManager* _translation_manager = nullptr;
    std::vector<TutorialStateData*> requirements;
    std::vector<TutorialStateData*> paths;  // what follows
    bool skip_queue = false;
    bool highlight_grid_location = false;
    Coord grid_location;
    TutorialWindowSize* window_size = nullptr;
    TutorialWindowPosition* window_position = nullptr;
    bool arrow = false;
    GameEventData* notification_game_event = nullptr;
    RewardAlertInfo notification_contents;

    Action<> OnStateStart, OnStateExit;
    bool has_started = false, has_completed = false, is_active_in_current_world = false;

    const std::string& translated_title() const { return Translated(title, title_translation_data); }
    const std::string& translated_text() const { return Translated(text, text_translation_data); }

    void UpdateKey() { key = name(); }
    void HandleStart();
    void HandleComplete();
    void LoadComplete() { has_completed = true; }

    void ResetUnconditional() override;
    void ResetConditional() override { has_started = has_completed = is_active_in_current_world = false; }
    void Fields(FieldList& field) override;

private:
    const std::string& Translated(const std::string& english, const TranslationData* translation) const;
};

// One set of a world's steps.
class TutorialStates : public Asset {
public:
    bool disable_after_first_prestige = false;
    std::vector<TutorialStateData*> list;  // the roots: the others follow by their paths

    void Fields(FieldList& field) override;
};

class SharedTutorialStates : public SharedObservableList<TutorialStateData*> {};
