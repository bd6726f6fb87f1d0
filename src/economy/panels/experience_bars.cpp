/*
 * Shows levels and the progress towards the next one in two ways. XPSystemUI draws its track on
 * start, then again on each change until it is destroyed, and remembers the level it last showed.
 * XPSystemUIBar keeps nothing, so Setup must be called again to show newer numbers.
 */
#include "economy/panels/experience_bars.h"

#include "economy/experience.h"
#include "engine/canvas/canvas_tweens.h"
#include "framework/number_display.h"
#include "texts/rules.h"

void XPSystemUI::Started() {
    // _shown_level is still 0 here, so an animation would run one full bar for each level already
    // held.
    UpdateUI(true);
    _xp_system_persistent->action_on_change.Add(this, &XPSystemUI::UpdateUIWithLevelUpAnimation);
}

void XPSystemUI::Destroyed() {
    _xp_system_persistent->action_on_change.Remove(this, &XPSystemUI::UpdateUIWithLevelUpAnimation);
}

void XPSystemUI::UpdateUI(bool skip_level_up_animation) {
    constexpr double kSeconds = 2;
    const XPSystem& track = *_xp_system_persistent;
    const int old_level = std::exchange(_shown_level, track.curr_level());
    _level_text->SetText(Format("{0:N0}", _shown_level));
    Log::Message(
        Format("{0} Setting fill: {1} {2} {3}", name(), track.curr_xp(), track.next_cost(), track.progress_to_level()),
        this);

    // Stops the fill still under way, so that two tweens don't drive the same image. Going from
    // level 3 to 5 then queues two full bars, each reset to 0, before the part that is left.
    fill_tween.Kill();
    Sequence filling;
    for (int level = old_level; level < _shown_level && !skip_level_up_animation; ++level)
        filling.Append(Tweens::Fill(*_fill_image_alt, 1, kSeconds)).Append(Tweens::Fill(*_fill_image_alt, 0, 0));
    fill_tween = filling.Append(Tweens::Fill(*_fill_image_alt, track.progress_to_level(), kSeconds));
}

void XPSystemUIBar::Setup(const XPSystemWorld* xp_system) {
    _level_text->SetText(Format(td_short_level->text, xp_system->curr_level()));
    _xp_text->SetText(DisplayNumberConverter::ConvertNumberPercent(xp_system->progress_to_level()));
    _fill_image->SetFill(xp_system->progress_to_level());
}
