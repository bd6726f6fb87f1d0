// A gift that each player gets once, for opening a screen, say.
#pragma once

#include "engine/canvas/button.h"
#include "persistence/save_containers.h"

class Currency;

class UserReward : public Asset {
public:
    Currency* currency = nullptr;
    float value = 0;
    std::string save_string;  // under which the saves keep whether it is still there
    UserDataPersistentContainer* _data_persistent_container = nullptr;

    bool IsAvailable() const { return _data_persistent_container->data->bools.Get(save_string, true); }
    void GrantReward();

    void Fields(FieldList& field) override;
};

// In no scene.
class UserRewardButton : public Component {
public:
    Ref<Button> _button;
    UserReward* _user_reward = nullptr;
    Ref<Image> _image;  // goes with the reward
    NEEDS(_button, _user_reward, _image);

protected:
    void Created() override;

private:
    void HandleClick();
};
