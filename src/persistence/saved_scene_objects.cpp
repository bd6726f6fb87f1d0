/*
 * Keeps lists of placed objects and integer states by key, and tells FieldList which members of
 * these assets are data. Load and Save both replace the whole map, but only Load logs and raises
 * _loaded, so listeners hear of data that came in and not of data being stored. The Add and Remove
 * methods change single entries in memory. Nothing here touches a file.
 */
#include "persistence/saved_scene_objects.h"

#include <algorithm>

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/data/json.h"
#include "framework/event_channels.h"

void SavedSceneObject::Fields(FieldList& field) {
    field("Key", Key);
    field("x", x);
    field("y", y);
    field("z", z);
}

void SavedSceneObjects::Load(OrderedMap<std::string, std::vector<SavedSceneObject>> saved) {
    Log::Message(Format("{0} keys: {1}", name(), saved.size()), this);
    objects = std::move(saved);
    // _loaded is an optional field and may be null. It is raised after the map is in place, so a
    // listener finds the new objects.
    if (_loaded)
        _loaded->Raise(name());
}

void SavedSceneObjects::Save(OrderedMap<std::string, std::vector<SavedSceneObject>> saved) {
    objects = std::move(saved);
}

void SavedSceneObjects::AddSavedObject(const std::string& key, const SavedSceneObject& object) {
    objects[key].push_back(object);
}

void SavedSceneObjects::RemoveSavedObject(const std::string& key, const SavedSceneObject& object) {
    if (auto* list = objects.Find(key)) {
        // Equality covers the key and all three coordinates exactly, so an object that has moved a
        // little isn't found. Of several equal ones the first goes and the others stay. An emptied
        // list keeps its key.
        auto found = std::find(list->begin(), list->end(), object);
        bool is_there = found != list->end();
        if (is_there)
            list->erase(found);
        Log::Message(Format("{0} removed {1}: {2}", name(), key, is_there), this);
    } else if (!objects.empty()) {
        Log::Warning(Format("{0} has no {1}, only {2}", name(), key, Json::Write(objects)), this);
    }
}

void SavedSceneObjects::Fields(FieldList& field) {
    field("objects", objects);
    field.Optional("_loaded", _loaded);
}

void SavedSceneObjectsState::Load(OrderedMap<std::string, int> saved) {
    Log::Message(Format("{0} keys: {1}", name(), saved.size()), this);
    objects_states = std::move(saved);
    if (_loaded)
        _loaded->Raise(name());
}

void SavedSceneObjectsState::Save(OrderedMap<std::string, int> saved) {
    objects_states = std::move(saved);
}

void SavedSceneObjectsState::AddSavedObjectState(const std::string& key, int state) {
    objects_states[key] = state;
    Log::Message(Format("{0} {1}: {2}", name(), key, state), this);
}

void SavedSceneObjectsState::RemoveSavedObjectState(const std::string& key) {
    // The removal sits inside the log call's arguments, so taking out the log line would take out
    // the removal too.
    if (!objects_states.empty())
        Log::Message(Format("{0} removed {1}: {2}", name(), key, objects_states.Remove(key)), this);
}

void SavedSceneObjectsState::Fields(FieldList& field) {
    field("objects_states", objects_states);
    field.Optional("_loaded", _loaded);
}

void SavedPosition::Fields(FieldList& field) {
    field("Value", Value);
    field("Rotation", Rotation);
}

void GameEventPosition::Fields(FieldList& field) {
    field("Game_event", Game_event);
    field("Position", Position);
}

void SceneObjectPasser::Fields(FieldList& field) {
    field("template", template_);
}

void SavedTimeSpan::Fields(FieldList& field) {
    // Goes through a plain number both ways: 90 seconds are offered as 90.0, and whatever the
    // field leaves in the variable becomes the new Value.
    double seconds = Value.TotalSeconds();
    field("Value", seconds);
    Value = TimeSpan::FromSeconds(seconds);
}

std::string SavedTimeSpanSerializable::GetDisplayText() const {
    std::string text;
    if (hours > 0)
        text = Format("{0}h", hours);
    if (minutes > 0)
        text += Format(" {0}m", minutes);
    if (seconds > 0)
        text += Format(" {0}s", seconds);
    return text;
}

void SavedTimeSpanSerializable::Fields(FieldList& field) {
    field("seconds", seconds);
    field("minutes", minutes);
    field("hours", hours);
}

ASSET_CLASS(SavedSceneObjects);
ASSET_CLASS(SavedSceneObjectsState);
ASSET_CLASS(SavedPosition);
ASSET_CLASS(GameEventPosition);
ASSET_CLASS(SceneObjectPasser);
ASSET_CLASS(TempSceneObject);
ASSET_CLASS(SavedTimeSpan);
ASSET_CLASS(SavedTimeSpanSerializable);
ASSET_CLASS(UserSettings);
