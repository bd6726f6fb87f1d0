// How levels are shown: the player's badge, and a worker's bar.
#pragma once

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/scene/tween.h"

class XPSystemPersistent;
class XPSystemWorld;

class XPSystemUI : public Component {
public:
    Ref<Image> _fill_image;      // the ground
    Ref<Image> _fill_image_alt;  // what fills it
    Ref<Label> _level_text;
    Ref<Button> _button;
    XPSystemPersistent* _xp_system_persistent = nullptr;
    NEEDS(_fill_image_alt, _level_text, _xp_system_persistent);
    static constexpr Places kPlaces{.started = 1};  // when the track is loaded

    // With the animation it fills up once for each level that was gained.
    void UpdateUI(bool skip_level_up_animation);
    void UpdateUIWithLevelUpAnimation() { UpdateUI(false); }

protected:
    void Started() override;
    void Destroyed() override;

private:
    int _shown_level = 0;
    Tween fill_tween;
};

class XPSystemUIBar : public Component {
public:
    Ref<Label> _level_text, _xp_text;
    Ref<Image> _fill_image;
    NEEDS(_level_text, _xp_text, _fill_image);

    void Setup(const XPSystemWorld* xp_system);
};
