// Places, states and times that older saves and designers' data can hold.
#pragma once

#include <string>
#include <vector>

#include "engine/data/asset.h"
#include "engine/scene/scene_object.h"

class GameEvent;
class Template;

struct SavedSceneObject {
    std::string Key;
    float x = 0, y = 0, z = 0;

    SavedSceneObject() = default;
    SavedSceneObject(std::string key, Vec3 position) : Key(std::move(key)) { SetPosition(position); }
    void SetPosition(Vec3 position) { x = position.x, y = position.y, z = position.z; }
    Vec3 GetPosition() const { return {x, y, z}; }

    // Compares Key, x, y and z exactly, with no tolerance; RemoveSavedObject finds its entry by
    // this.
    bool operator==(const SavedSceneObject&) const = default;
    void Fields(FieldList& field);
};

class SavedSceneObjects : public Asset {
public:
    // The map's key groups the objects, and each entry has a Key of its own; AddSavedObject
    // doesn't compare the two.
    OrderedMap<std::string, std::vector<SavedSceneObject>> objects;
    GameEvent* _loaded = nullptr;

    void Load(OrderedMap<std::string, std::vector<SavedSceneObject>> saved);
    void Save(OrderedMap<std::string, std::vector<SavedSceneObject>> saved);
    void AddSavedObject(const std::string& key, const SavedSceneObject& object);
    void RemoveSavedObject(const std::string& key, const SavedSceneObject& object);

    void Fields(FieldList& field) override;
};

class SavedSceneObjectsState : public Asset {
public:
    // One state per key: adding again overwrites, where SavedSceneObjects would append.
    OrderedMap<std::string, int> objects_states;
    GameEvent* _loaded = nullptr;

    void Load(OrderedMap<std::string, int> saved);
    void Save(OrderedMap<std::string, int> saved);
    void AddSavedObjectState(const std::string& key, int state);
    void RemoveSavedObjectState(const std::string& key);

    void Fields(FieldList& field) override;
};

class SavedPosition : public Asset {
public:
    Vec3 Value{0};
    Vec3 Rotation{0};  // angles

    void Fields(FieldList& field) override;
};

// Something that happens at a place.
class GameEventPosition : public Asset {
public:
    GameEvent* Game_event = nullptr;
    SavedPosition* Position = nullptr;

    void Fields(FieldList& field) override;
};

// These two carry an object from one scene's component to another's.
class SceneObjectPasser : public Asset {
public:
    const Template* template_ = nullptr;

    void Fields(FieldList& field) override;
};

// Has no Fields of its own, unlike SceneObjectPasser, so Value isn't listed as data.
class TempSceneObject : public Asset {
public:
    Ref<SceneObject> Value;
};

class SavedTimeSpan : public Asset {
public:
    TimeSpan Value;

    void Fields(FieldList& field) override;
};

class SavedTimeSpanSerializable : public Asset {
public:
    // The parts need not be in the usual ranges: nothing carries 60 minutes over into an hour, and
    // GetTimeSpan and GetDisplayText take them as they stand.
    int seconds = 0;
    int minutes = 0;
    int hours = 0;

    // The double factors keep large hour counts from overflowing int. 2 hours, 5 minutes and 30
    // seconds give 7200 + 300 + 30 = 7530 seconds.
    TimeSpan GetTimeSpan() const { return TimeSpan::FromSeconds(hours * 3600.0 + minutes * 60.0 + seconds); }
    // "2h 5m 30s", without the parts that are 0.
    std::string GetDisplayText() const;

    void Fields(FieldList& field) override;
};

class UserSettings : public Asset {};
