// Settings that are one of several texts, such as the quality of the picture: on their way into a save and back.
#pragma once

#include <string>

#include "engine/data/asset.h"

class SharedString;
class StringOptions;
class UserDataPersistentContainer;
class UserDataWorldContainer;

// For settings of the player.
class SharedStringLoaderPersistent : public Asset {
public:
    SharedString* shared_string = nullptr;
    StringOptions* _string_options = nullptr;  // what it may be
    UserDataPersistentContainer* _data_persistent = nullptr;
    std::string _key;
    std::string _default_value;

    void Load();
    void Save();

    void Fields(FieldList& field) override;
};

// For those that each world has of its own. They may be anything.
class SharedStringLoaderWorld : public Asset {
public:
    SharedString* shared_string = nullptr;
    UserDataWorldContainer* _data_world = nullptr;
    std::string _key;
    std::string _default_value;

    void Load();
    void Save();

    void Fields(FieldList& field) override;
};
