/*
 * Pays out a one-time gift and remembers in the saves that it is taken. The button looks at that
 * flag when it is created: it either hides its image or waits for one click, which grants the gift
 * and hides the image.
 */
#include "economy/user_reward.h"

#include "economy/currency.h"

void UserReward::GrantReward() {
    if (!IsAvailable())
        return;
    currency->Add(double(value));
    // Get falls back to true for a key that was not saved, so a stored false is what marks the
    // gift as taken.
    _data_persistent_container->data->bools.Set(save_string, false);
}

void UserReward::Fields(FieldList& field) {
    field("currency", currency);
    field("value", value);
    field("save_string", save_string);
    field("_data_persistent_container", _data_persistent_container);
}

ASSET_CLASS(UserReward);

void UserRewardButton::Created() {
    if (!_user_reward->IsAvailable()) {
        _image->object().SetActive(false);
        return;
    }
    _button->on_click.Add(this, &UserRewardButton::HandleClick);
    _image->SetSprite(_user_reward->currency->type->icon);
}

void UserRewardButton::HandleClick() {
    _user_reward->GrantReward();
    _button->on_click.Remove(this, &UserRewardButton::HandleClick);
    _image->object().SetActive(false);
}
