// How the model player gets at things on the screen.
#include "support/model_player.h"

#include "engine/canvas/scroll_view.h"
#include "flora/plants/flora_controller.h"
#include "framework/garden_layers.h"
#include "input/interaction_mode.h"
#include "input/panels/ring_menu.h"
#include "input/under_finger.h"
#include "inventory/inventory_space.h"
#include "inventory/items.h"
#include "inventory/panels/slot_panel.h"
#include "persistence/execution_states.h"
#include "scenes/shared/app.h"
#include "scenes/shared/input.h"
#include "support/model_player_mind.h"
#include "ui/panels/panels.h"

namespace {

Vec2 MiddleOf(const Rectangle& place) {
    return place.ToPointer(place.rect().Center());
}

// A worker or the sign takes a tap before all else, and of two plants the one in front does.
bool IsFreeToTap(const SceneObject& meant, Vec2 pixel) {
    std::array<RayHit, 20> buffer;
    const auto hits =
        FindUnderFinger(Camera::Base()->RayThrough(pixel), 1000, *current_interaction_mode->value, buffer);
    auto is_meant = [&](const RayHit& hit) { return hit.collider->object().IsBelow(meant); };
    auto comes_first = [&](const RayHit& hit) {
        return LayerSet{kCharactersLayer, kForSaleSignLayer}.Contains(hit.collider->body().layer()) && !is_meant(hit);
    };
    const auto front =
        std::ranges::find(hits, kFloraLayer, [](const RayHit& hit) { return hit.collider->body().layer(); });
    if (meant.layer() == kFloraLayer && front != hits.end() && !is_meant(*front))
        return false;
    return Rect{Vec2(0), Vec2(Window::Size())}.Contains(pixel) && !PointerEvents::Topmost(pixel) &&
           std::ranges::any_of(hits, is_meant) && std::ranges::none_of(hits, comes_first);
}

}  // namespace

void ModelPlayer::Use(const Target& target) {
    Press(target);
}

// Taps the button if WhyNot has nothing against it. News that covers it is tapped away first, for
// as long as TapNewsAway finds something to do. A failed press adds its reason to hindrances_,
// which TapAndWait clears, so the list holds what went wrong since the last tap.
bool ModelPlayer::Press(const Target& button) {
    std::string why = WhyNot(button);
    while (why.find("is covered") != why.npos && TapNewsAway())
        why = WhyNot(button);
    if (why.empty())
        TapAndWait(button);
    else
        hindrances_ += why + "; ";
    return why.empty();
}

void ModelPlayer::TapAndWait(const Target& target) {
    hindrances_.clear();
    Tap(target);
    // Moving the view takes none of his time, so what the drags have taken is made up for.
    constexpr double kPanelComes = 0.6;
    // What is left of kSecondsForTap since last_tap_, but at least 0.6 seconds: with 0.2 left he
    // still waits 0.6, so that a panel has time to come up.
    Wait(std::max(kSecondsForTap - (Clock::UtcNow() - last_tap_).TotalSeconds(), kPanelComes));
}

// Those with a title, and tips: the short ones go by themselves.
bool ModelPlayer::TapNewsAway() {
    if (!news_)
        news_ = Find("Garden/Screen").GetBelow<RewardAlertPanel>(true);
    if (const auto* news = news_->object().GetBelow<RewardAlertNotificationFull>()) {
        if (WhyNot(*news->_confirm_button).empty())
            return TapAndWait(*news->_confirm_button), true;
        const SceneObject* topmost = PointerEvents::Topmost(Vec2(Window::Size()) / 2.f);
        // True tells the caller to look again after this pause. With false, Press would give up
        // while the notice is still on its way.
        if (topmost && topmost->IsBelow(news->object()))
            return Play(0.2), true;  // they are still coming
    }
    if (StepShowing() && StepShowing()->show_exit_button && WhyNot("Tutorial/OK").empty())
        return TapAndWait("Tutorial/OK"), true;
    return false;
}

const TutorialStateData* ModelPlayer::StepShowing() {
    if (!tutorial_)
        tutorial_ = Scenes::Find<TutorialManager>();
    return tutorial_ ? tutorial_->current_state_showing : nullptr;
}

bool ModelPlayer::PressInList(SceneObject& button) {
    constexpr float kLongestDrag = 400;
    const ScrollView* list = button.GetAbove<ScrollView>();
    // A drag brings the button towards the middle of the viewport, by at most 400 pixels. One that
    // lies 900 away takes -400, -400 and -100, or fewer, since the loop ends as soon as Sees no
    // longer finds it cut off. Without a list around it the button goes straight to Press.
    for (int drags = 0; list && button.awake() && drags < 20 && !Sees(button); ++drags) {
        const Vec2 middle = MiddleOf(list->viewport());
        Drag(middle, {0, std::clamp(middle.y - MiddleOf(*Rectangle::Of(button)).y, -kLongestDrag, kLongestDrag)});
        Play(0.3);  // it springs back from beyond its end
    }
    while (list && list->IsRolling())  // a tap would only stop it
        Play(0.1);
    return Press(button);
}

// Also where it holds several.
bool ModelPlayer::IsOpen(const std::string& panel) {
    if (Mind::IsInHollow() && panel == "Bank")
        return false;
    // A reference into panels_, so the slow search by name is done again only when the object kept
    // there is gone.
    Ref<SceneObject>& place = panels_[panel];
    if (!place)
        place = Find("Garden/" + panel);
    auto is_open = [](SceneObject* object) {
        return object->Get<CanvasGroupController>() && object->Get<CanvasGroupController>()->is_active();
    };
    return is_open(place) || std::ranges::any_of(place->children(), is_open);
}

// Searching the screen by names takes long, so he first looks whether a panel of that name is open at all.
bool ModelPlayer::PressAny(std::initializer_list<std::string> buttons) {
    return std::ranges::any_of(buttons, [this](const std::string& button) {
        // What stands before the first slash is the panel, as "Menu" in "Menu/Shop". The first
        // button that can be pressed ends the search.
        return IsOpen(button.substr(0, button.find('/'))) && Press(button);
    });
}

// A little below the middle, where neither the tips nor the sheets lie.
Vec2 ModelPlayer::BringIntoView(Vec3 place) {
    const Vec2 screen = Window::Size(), middle = screen * Vec2(0.5f, 0.47f), reach = screen * Vec2(0.3f, 0.1f);
    // Waits until two looks in a row, 0.1 seconds apart, find the place at the same pixel.
    if (current_interaction_mode->value != mode_default)  // the view may be on its way to a partner
        for (Vec2 before(0); std::exchange(before, PixelOf(place)) != PixelOf(place);)
            Play(0.1);
    // On a screen of 1000 by 2000 one drag goes at most 300 sideways and 400 up or down. After
    // twelve he makes do with what he has, so the pixel returned may still lie far from the
    // middle.
    for (int drags = 0; drags < 12 && !Rect::Around(middle, reach * 2.f).Contains(PixelOf(place)); ++drags)
        Drag(middle, glm::clamp(middle - PixelOf(place), -reach * Vec2(1, 2), reach * Vec2(1, 2)));
    return PixelOf(place);
}

bool ModelPlayer::Touch(Component& thing, float height) {
    // Frames run further down, and the thing may go meanwhile. That is why is_there asks this Ref
    // anew each time instead of trusting the component.
    const Ref<SceneObject> meant = thing.object();
    auto is_there = [&] { return meant && meant->awake(); };
    auto aim = [&]() -> std::optional<Vec2> {
        constexpr float kAside = 0.6f;
        // The place itself comes first, then four points 0.6 to the sides, so that a thing partly
        // behind another can still be tapped where it shows.
        for (Vec2 aside : {Vec2(0), {-kAside, -kAside}, {kAside, -kAside}, {-kAside, kAside}, {kAside, kAside}})
            if (Vec2 pixel = PixelOf(meant->position() + Vec3(aside.x, height, aside.y)); IsFreeToTap(*meant, pixel))
                return pixel;
        return std::nullopt;
    };
    TapNewsAway();
    if (is_there())
        BringIntoView(meant->position());
    // Up to twenty tries with 0.2 seconds between them, about four seconds in all, for whatever is
    // in the way to move off.
    for (int moments = 0; moments < 20 && is_there() && !aim(); ++moments)
        if (!TapNewsAway())
            Play(0.2);
    if (!is_there() || !aim()) {
        hindrances_ += "it is hidden or gone; ";
        return false;
    }
    TapAndWait(*aim());
    // When the tap has brought up a ring of slots, the one that belongs to this very thing is
    // pressed too. Touch counts as done even if there is no such slot.
    for (InteractionSlotPanel* slot : The<InputContextualRingPanel>().object().GetAllBelow<InteractionSlotPanel>())
        if (meant && slot->target() && slot->target()->IsBelow(*meant) && Press(*slot))
            break;
    return true;
}

bool ModelPlayer::UseTool(const Item* tool) {
    return PressItem("Over the garden/Tools", tool) || (Press("Tools/More") && PressItem("td_choose_item", tool));
}

bool ModelPlayer::PressItem(const std::string& panel, const Item* item) {
    for (InventorySlotPanel* tile : Find(panel).GetAllBelow<InventorySlotPanel>())
        if (tile->inventory_slot() && item->IsSameAs(tile->inventory_slot()->item))
            return PressInList(tile->object());
    return false;
}

SceneObject* ModelPlayer::OpenGreenhouse(const ResearchSlot* slot) {
    const auto slots = Mind::ResearchSlots();
    if (!Touch(*Standing("greenhouse")) || !Sees("Greenhouse panel/Close"))
        return nullptr;
    // The panel numbers its slots from 1, so the first of ResearchSlots is "Slot 1". The slot
    // passed in must be one of them.
    return &Find(Format("Greenhouse panel/Slot {0}", int(std::ranges::find(slots, slot) - slots.begin()) + 1));
}

bool ModelPlayer::OpenTab(const std::string& field, const std::string& tab) {
    if (!Press("Menu/" + field))
        return false;
    Press("Tabs/" + tab);  // one that is alone has no button
    return true;
}

bool ModelPlayer::DigUp(FloraController& plant) {
    return Leave(Touch(plant) && Press("Plant/Dig up") && Press("td_dig_up_title/Yes"));
}

bool ModelPlayer::Travel(const Target& button) {
    if (!WhyNot(button).empty())
        return false;
    Tap(button);
    // es_final still stands completed from the world he is leaving. Without this first wait the
    // second would end at once, before the journey has begun.
    RunUntil([] { return !es_final->has_completed(); });
    RunUntil([] { return es_final->has_completed(); });
    Settle();
    return true;
}

// Ends a deed whose steps were chained with &&, so the first that failed is the last that was
// tried. Whatever it left open is closed here, and is_done is handed back unchanged for the caller
// to return.
bool ModelPlayer::Leave(bool is_done, std::source_location deed) {
    if (!is_done) {
        Note(Format("fails in {0}: {1}", deed.function_name(), hindrances_));
    }
    for (int steps = 0; steps < 8 && CloseNotices(); ++steps) {
    }
    // The mode is asked before each way out, since one press may already have brought back the
    // default mode.
    for (const char* way_out : {"Placing/Cancel", "Games of skill/Leave", "Merging/Close", "Giving up/Close"})
        if (current_interaction_mode->value != mode_default)
            Press(way_out);
    EXPECT_EQ(current_interaction_mode->value, mode_default)
        << "he can't leave " << current_interaction_mode->value->name();
    return is_done;
}
