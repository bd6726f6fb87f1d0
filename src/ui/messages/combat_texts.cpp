/*
 * Shows pooled texts in the world that move, grow, shrink and fade. The static functions of the
 * manager lead to Show, which places a text under its parent and then calls Setup. Setup asks the
 * mode of the wanted style for the animation, and the mode shifts the text from that place and
 * works out its targets from there. When the animation ends, Return tells the listeners and hands
 * the object back to the manager's pool. All texts share one static sorting counter, which goes
 * back to 0 when the pool has none out.
 */
#include "ui/messages/combat_texts.h"

#include <algorithm>

#include "engine/canvas/canvas_tweens.h"
#include "engine/core/random.h"
#include "engine/render/camera.h"
#include "framework/object_pools.h"
#include "framework/routines.h"
#include "ui/view/face_camera.h"

namespace {

constexpr double kPause = 0.05;  // between growing and shrinking

// An axis of the camera as it lies in an object's own space.
Vec3 OwnAxis(const SceneObject* object, const Camera& camera, Vec3 axis) {
    // The camera's rotation takes the axis into the world, and the inverse takes it into the
    // object's space. With an unturned camera and an object turned 90 degrees about z, up (0, 1,
    // 0) becomes (1, 0, 0). Without an object the result stays in world space.
    return glm::inverse(object ? object->rotation() : kNoRotation) * camera.object().rotation() * axis;
}

// What all styles have in common.
void AddGrowthAndFade(Sequence& sequence, WorldLabel& text, SceneObject& transform, double duration, double growth,
                      float peak, Ease up, float end, Ease down, double fade, Ease fade_ease) {
    // The times are absolute, so these tweens overlap the movement already in the sequence. For 2
    // seconds and a growth of 0.25, the text grows until 0.5, rests until 0.55 and shrinks for
    // 1.45 seconds, up to the end. The growth must leave more than kPause of the duration, or the
    // shrinking would get no time.
    sequence.Insert(0, Tweens::Scale(transform, peak, growth * duration).Eased(up));
    sequence.Insert(growth * duration + kPause,
                    Tweens::Scale(transform, end, (1 - growth) * duration - kPause).Eased(down));
    // Counted back from the end: a fade of 0.5 in 2 seconds begins at 1 and ends with the
    // shrinking.
    sequence.Insert((1 - fade) * duration, Tweens::Alpha(text, 0, fade * duration).Eased(fade_ease));
}

}  // namespace

void FloatingCombatTextMode::Fields(FieldList& field) {
    // The names are plain strings, so renaming a member does not change them.
    field("style", style);
    field("orient_to_camera", orient_to_camera);
}

Vec3 FloatingCombatTextMode::Axis(Vec3 axis, const SceneObject& transform, const Camera& camera) const {
    // Positions are local to the parent, so an unchanged axis is already the parent's own.
    return orient_to_camera ? OwnAxis(transform.parent(), camera, axis) : axis;
}

Vec3 FloatingCombatTextMode::StartingOffset(Vec3 right, Vec3 up, float strength, bool use_randomization, Vec2 lower,
                                            Vec2 upper) {
    // The random part is added to the fixed one. A strength of 0.5 with y bounds of 0.1 and 0.3
    // puts the text 0.6 to 0.8 upwards. Without randomization x plays no part.
    Vec3 offset = up * strength;
    if (use_randomization) {
        offset += up * Random::Range(lower.y, upper.y);
        offset += right * Random::Range(lower.x, upper.x);
    }
    return offset;
}

Sequence FloatingCombatTextModeRising::GetSequence(const FloatingCombatTextSettings& settings, WorldLabel& text,
                                                   SceneObject& transform, const Camera& camera,
                                                   float strength_modifier) const {
    const Vec3 right = Axis({1, 0, 0}, transform, camera), up = Axis({0, 1, 0}, transform, camera);
    // Builds on the place that Show has given the text, which must therefore be set before Setup.
    const Vec3 start =
        transform.local_position() + StartingOffset(right, up, starting_offset_strength, settings.use_randomization,
                                                    randomization_offset_strength_lower_bound,
                                                    randomization_offset_strength_upper_bound);
    // Moved at once, as the target below is counted from the shifted place and not from the one
    // the caller gave.
    transform.SetLocalPosition(start);

    Sequence sequence;
    // The modifier stretches only the way travelled, not the starting offset: a strength of 0.5
    // with a modifier of 2 ends 1 unit above the start.
    sequence.Append(Tweens::LocalPosition(transform, start + up * end_position_strength * strength_modifier,
                                          movement_portion_of_duration * settings.duration)
                        .Eased(movement_ease));
    AddGrowthAndFade(sequence, text, transform, settings.duration, growth_portion_of_duration, scale_upper_bound,
                     scale_up_ease, scale_lower_bound, scale_down_ease, fade_portion_of_duration, fade_ease);
    // Works on the sequence as a whole, on top of the easing of each tween in it.
    sequence.Eased(overall_ease);
    return sequence;
}

void FloatingCombatTextModeRising::Fields(FieldList& field) {
    // The base class adds the style and the orientation, which its subclasses would otherwise
    // leave out.
    FloatingCombatTextMode::Fields(field);
    field("end_position_strength", end_position_strength);
    field("starting_offset_strength", starting_offset_strength);
    field("randomization_offset_strength_upper_bound", randomization_offset_strength_upper_bound);
    field("randomization_offset_strength_lower_bound", randomization_offset_strength_lower_bound);
    field("scale_upper_bound", scale_upper_bound);
    field("scale_lower_bound", scale_lower_bound);
    field("movement_portion_of_duration", movement_portion_of_duration);
    field("growth_portion_of_duration", growth_portion_of_duration);
    field("fade_portion_of_duration", fade_portion_of_duration);
    field("movement_ease", movement_ease);
    field("scale_up_ease", scale_up_ease);
    field("scale_down_ease", scale_down_ease);
    field("fade_ease", fade_ease);
    field("overall_ease", overall_ease);
}

// The strength modifier has no name here because this style ignores it.
Sequence FloatingCombatTextModeFountain::GetSequence(const FloatingCombatTextSettings& settings, WorldLabel& text,
                                                     SceneObject& transform, const Camera& camera, float) const {
    // Everything below is a share of this longer time: 2 seconds become 3 for a bold text at the
    // default multiplier.
    const double duration = double(settings.duration) * (settings.bold ? duration_multiplier_for_bold : 1);
    const Vec3 right = Axis({1, 0, 0}, transform, camera), up = Axis({0, 1, 0}, transform, camera);
    const Vec3 offset =
        StartingOffset(right, up, starting_offset_strength, settings.use_randomization,
                       randomization_offset_strength_lower_bound, randomization_offset_strength_upper_bound);
    const Vec3 start = transform.local_position() + offset;
    transform.SetLocalPosition(start);
    // When the offset decides, the text goes on to the side where chance has put it, and an x of
    // exactly 0 counts as right.
    const bool to_the_left = base_fountain_direction_on_starting_offset ? offset.x < 0 : Random::Range(0, 2) == 0;

    const double movement = duration * movement_portion_of_duration;
    // Shares of the movement and not of the whole duration. A movement of 2 seconds with the
    // default portions rises for 0.8 and falls for 1.2. The two portions should add up to 1 for
    // the fall to end together with the sideways movement.
    const double rise = movement * movement_portion_upwards, fall = movement * movement_portion_downwards;
    // The way down is counted from the start, not from the peak, and its sign is turned. With the
    // defaults the peak is 0.4 above the start and the end 0.1 above it, as -0.4 times -0.25 is
    // 0.1.
    const Vec3 peak = start + up * end_position_strength_up, end = start + up * end_position_strength_down * -0.25f;
    Sequence sequence;
    sequence.Append(Tweens::LocalY(transform, peak.y, rise).Eased(movement_ease_zy_up));
    // Joined to the y tween so that both run together. The x is left out, because its own tween
    // runs through the rise and the fall without a break.
    sequence.Join(Tweens::LocalZ(transform, peak.z, rise).Eased(movement_ease_zy_up));
    sequence.Append(Tweens::LocalY(transform, end.y, fall).Eased(movement_ease_zy_down));
    sequence.Join(Tweens::LocalZ(transform, end.z, fall).Eased(movement_ease_zy_down));
    // Half the strength to either side, so the default of 0.75 moves the text by 0.375.
    const float aside = end_position_strength_x / 2 * (to_the_left ? -1.0f : 1.0f);
    sequence.Insert(0, Tweens::LocalX(transform, start.x + aside, movement).Eased(movement_ease_x));
    AddGrowthAndFade(sequence, text, transform, duration, growth_portion_of_duration,
                     settings.bold ? scale_upper_bound : scale_lower_bound, scale_up_ease, scale_down_size,
                     scale_down_ease, fade_portion_of_duration, fade_ease);
    sequence.Eased(overall_ease);
    return sequence;
}

void FloatingCombatTextModeFountain::Fields(FieldList& field) {
    FloatingCombatTextMode::Fields(field);
    field("end_position_strength_up", end_position_strength_up);
    field("end_position_strength_down", end_position_strength_down);
    field("end_position_strength_x", end_position_strength_x);
    field("starting_offset_strength", starting_offset_strength);
    field("randomization_offset_strength_upper_bound", randomization_offset_strength_upper_bound);
    field("randomization_offset_strength_lower_bound", randomization_offset_strength_lower_bound);
    field("scale_upper_bound", scale_upper_bound);
    field("scale_lower_bound", scale_lower_bound);
    field("scale_down_size", scale_down_size);
    field("duration_multiplier_for_bold", duration_multiplier_for_bold);
    field("movement_portion_of_duration", movement_portion_of_duration);
    field("growth_portion_of_duration", growth_portion_of_duration);
    field("fade_portion_of_duration", fade_portion_of_duration);
    field("movement_portion_upwards", movement_portion_upwards);
    field("movement_portion_downwards", movement_portion_downwards);
    field("movement_ease_zy_up", movement_ease_zy_up);
    field("movement_ease_zy_down", movement_ease_zy_down);
    field("movement_ease_x", movement_ease_x);
    field("scale_up_ease", scale_up_ease);
    field("scale_down_ease", scale_down_ease);
    field("fade_ease", fade_ease);
    field("overall_ease", overall_ease);
    field("base_fountain_direction_on_starting_offset", base_fountain_direction_on_starting_offset);
}

void FloatingCombatText::Setup(const std::string& text, const FloatingCombatTextSettings& settings, Camera& camera,
                               const Callback<SceneObject*>& return_to_pooler, float strength_modifier) {
    _return_to_pooler = return_to_pooler;
    // The last use may have faded this pooled text to nothing.
    _text->SetColor(settings.color.WithAlpha(1));
    _text->SetText(settings.bold ? "<b>" + text + "</b>" : text);
    _text->SetFontSize(settings.font_size);
    // Drops the listeners of the last use. Callers must add theirs after Setup, on the text they
    // get back.
    on_return.Clear();
    // Lifts bold texts over plain ones that come later: at a count of 3 a bold one gets 30, and
    // plain ones stay below it until the count reaches 30. At a count of 0 both kinds get 0.
    _text->SetOrder(settings.bold ? _sorting_order * 10 : _sorting_order);
    ++_sorting_order;

    // Reads the present local position and moves the object, so it must run only once for each
    // showing.
    _animation = ModeFor(settings.style).GetSequence(settings, *_text, object(), camera, strength_modifier);
    _animation.OnComplete(this, [this] { Return(); });
    // Enabled plays it when the object is woken.
    if (!settings.start_active)
        _animation.Pause();
}

const FloatingCombatTextMode& FloatingCombatText::ModeFor(FloatingCombatTextStyle style) const {
    // If two modes have the same style, the first in the list is used.
    auto mode = std::find_if(_modes.begin(), _modes.end(), [=](auto* mode) { return mode->style == style; });
    if (mode == _modes.end())
        throw std::logic_error(name() + " has no mode for this style");
    return **mode;
}

void FloatingCombatText::Return(bool ignore_on_return) {
    _animation.Kill();
    // The listeners run before the object goes back, while the text is still theirs. Afterwards
    // the pool may give it to somebody else.
    if (!ignore_on_return)
        on_return.Run();
    _return_to_pooler(&object());
}

void FloatingCombatText::Disabled() {
    // The animation may be cut off anywhere, so the size and the alpha are put back for the next
    // use.
    object().SetLocalScale(1);
    _text->SetAlpha(1);
    _animation.Kill();
}

void FloatingCombatTextManager::Created() {
    _object_pooler = object().Add<ObjectPoolerWorld>();
    _object_pooler->Setup(_floating_combat_text_template, &object());
    // The counter is static and would otherwise carry on from an earlier manager.
    FloatingCombatText::ResetSortingOrder();
}

FloatingCombatText& FloatingCombatTextManager::Show(Vec3 position, const std::string& text,
                                                    const FloatingCombatTextSettings& settings, SceneObject* parent,
                                                    float strength_modifier) {
    SceneObject& taken = *_object_pooler->Get(position, kNoRotation, parent ? parent : &object());
    taken.SetLocalScale(1);  // the pool has kept the size that its last parent gave it
    auto& shown = *taken.Get<FloatingCombatText>();
    // Before SetActive, so that Enabled finds the new animation and not the one of the last use.
    shown.Setup(text, settings, *_camera, {this, &FloatingCombatTextManager::Return}, strength_modifier);
    for (FaceCamera* facing : taken.GetAllBelow<FaceCamera>(true))
        facing->SetCamera(_camera);
    taken.SetActive(settings.start_active);
    return shown;
}

void FloatingCombatTextManager::Return(SceneObject* text) {
    _object_pooler->Return(text);
    // Not sooner: while texts are still out, starting again at 0 would put new ones beneath them.
    if (_object_pooler->GetCountActive() == 0)
        FloatingCombatText::ResetSortingOrder();
}

FloatingCombatText* FloatingCombatTextManager::GetFloatingCombatText(Vec3 position, const std::string& text,
                                                                     const FloatingCombatTextSettings& settings,
                                                                     SceneObject* parent) {
    auto* manager = Instance();
    return manager ? &manager->Show(position, text, settings, parent, 1) : nullptr;
}

FloatingCombatText* FloatingCombatTextManager::GetFloatingCombatText(float up_strength, const std::string& text,
                                                                     FloatingCombatTextSettings settings,
                                                                     SceneObject* parent, float strength_modifier) {
    auto* manager = Instance();
    if (!manager)
        return nullptr;
    settings.start_active = true;
    // Show takes a place in the parent's space, so the camera's up is turned into that space
    // first. A strength of 2 then lies 2 units up as the camera sees it, however the parent is
    // turned.
    const Vec3 up = OwnAxis(parent, *manager->_camera, {0, 1, 0});
    return &manager->Show(up * up_strength, text, settings, parent, strength_modifier);
}

FloatingCombatText* FloatingCombatTextManager::GetFloatingCombatTextWithDelay(float delay, Vec3 position,
                                                                              const std::string& text,
                                                                              FloatingCombatTextSettings settings) {
    // The settings are a copy, so the caller's own stay as they were.
    settings.start_active = false;
    FloatingCombatText* shown = GetFloatingCombatText(position, text, settings);
    // The countdown runs on the manager, as the text itself is asleep until it ends. Waking the
    // object then starts the paused animation through Enabled.
    if (shown)
        RoutineHelpers::DoAfterDelay(Instance(), delay, [object = Ref(shown->object())] { object->SetActive(true); });
    // Handed out before the delay is over, so the caller can already add to on_return.
    return shown;
}

ASSET_CLASS(FloatingCombatTextMode);
ASSET_CLASS(FloatingCombatTextModeRising);
ASSET_CLASS(FloatingCombatTextModeFountain);
