// The tutorial's arrows, and what they point at in the garden.
#include "engine/device/window.h"
#include "engine/render/camera.h"
#include "engine/render/sprite.h"
#include "engine/render/world_sprite.h"
#include "framework/routines.h"
#include "gridmap/section_sign.h"
#include "gridmap/tile_grid_manager.h"
#include "minigames/fairies.h"
#include "persistence/execution_states.h"
#include "scenes/garden/hud.h"
#include "scenes/kit/pieces.h"
#include "scenes/shared/buildings.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/gridmap.h"
#include "scenes/shared/input.h"
#include "scenes/shared/inventory.h"
#include "scenes/shared/workers.h"
#include "scenes/tutorial/tutorial.h"
#include "scenes/wiring.h"
#include "tutorial/tutorial_arrows.h"
#include "tutorial/tutorial_state.h"
#include "ui/view/cameras.h"
#include "ui/widgets/repeated_animations.h"
#include "ui/widgets/touch_helpers.h"
#include "workers/npc_controllers.h"

namespace {

// Serves the flat and the solid kind of animation, whose fields have the same names. Up, down and
// pause add up to 0.25 + 0.25 + 0.2 = 0.7. The height is in the units of the object's
// surroundings: 36 on a rectangle, 0.8 in the garden.
template <class Animations>
Animations& AddBounce(SceneObject& object, float height) {
    auto& bounce = object.Add<Animations>();
    bounce._up_ease = Ease::kOutQuad;
    bounce._down_ease = Ease::kInQuad;
    bounce._up_duration = bounce._down_duration = 0.25f;
    bounce._after_interval = 0.2f;
    bounce._distance = height;
    return bounce;
}

// Its tip is at the place's middle.
SceneObject& AddShape(Rectangle& place) {
    // The shift of 64 is half the height of 128 and brings the tip to the middle, so a new size
    // needs a new shift.
    Rectangle& shape = place.New("Shape").At(Spot::kCenter, {128, 128}, {0, 64});
    // Neither part takes the pointer, or the arrow would catch the tap meant for what it points
    // at.
    Look::Icon(shape, "pointer_edge", Look::kPlum).takes_pointer = false;
    Look::Icon(shape.New("Face"), "pointer", Look::kAmber).takes_pointer = false;
    return shape.object();
}

ButtonAnimations& AddFlatArrow(Rectangle& place) {
    return AddBounce<ButtonAnimations>(AddShape(place), 36);
}

// Seen from above, a solid arrow would be a blob. So it is flat, and turned to the camera. However its parents turn or
// shrink, it keeps that and its size.
class TowardsCamera : public Component {
protected:
    // Undoes the parent's turn and scale after the frame's other updates. A parent at 0.5 gives 2,
    // so the arrow keeps its size. Below 0.1 the factor stays at 10, which avoids a division by
    // zero and lets the arrow shrink with a vanishing parent. Only x is read, so the parent must
    // be scaled evenly.
    void LateUpdate() override {
        object().SetRotation(CameraController::Main()->object().rotation());
        object().SetLocalScale(1 / std::max(object().parent()->scale().x, 0.1f));
    }
};

// Three layers, each with one task: the outer object bounces and turns, the one below it undoes
// the turn towards the camera, and the pointer carries the canvas with the picture.
const Template kGardenArrow("Garden arrow", [](SceneObject& object) {
    auto& arrow = object.Add<BouncingArrowController>();
    arrow._object_animations = AddBounce<ObjectAnimations3D>(object, 0.8f);
    arrow._object_animations->_rotate_duration = 1.5f;
    SceneObject& facing = SceneObject::New("Facing", &object);
    facing.Add<TowardsCamera>();
    arrow._pointer = SceneObject::New("Pointer", &facing);
    auto& canvas = arrow._pointer->Add<Canvas>();
    canvas.order = 1;  // over what workers say
    // Brings canvas units down to the garden's: the shape's 128 become about 1.4.
    arrow._pointer->SetLocalScale(0.011f);
    AddShape(canvas.rectangle());
});

// The bounce moves the shape inside the pointer, not the pointer itself, so the pointer can be
// placed and turned while the shape bounces.
const Template kScreenArrow("Screen arrow", [](SceneObject& object) {
    Rectangle& pointer = object.Add<Rectangle>().StandFree().At(Spot::kCenter, {0, 0}).New("Pointer");
    auto& arrow = object.Add<BouncingArrowControllerUI>();
    arrow._pointer = pointer.object();
    arrow._button_animations = AddFlatArrow(pointer);
});

// Tells of a tap on the button that its object is, or lies on, while the step shows.
class FollowedArrow : public Component {
public:
    // Must be set right after the component is added, since a tap reads it without a check.
    const TutorialStateData* _step = nullptr;

private:
    void Started() override {
        // Objects without a button on or above them, such as marks in the garden, wire nothing and
        // never raise arrow_followed.
        if (auto* button = object().GetAbove<Button>())
            button->on_click.Wire(this, [this] {
                // A tap before the step starts or after it is done is an ordinary use of the
                // button and must not count for the tutorial.
                if (_step->has_started && !_step->has_completed)
                    arrow_followed->Raise(name());
            });
    }
};

// Set by hand because there are many ExecutionStates, and the field's name doesn't say which is
// meant.
BouncingArrowTargetController& PutTarget(SceneObject& object) {
    auto& target = Put<BouncingArrowTargetController>(object);
    target._execution_state = es_tutorial;
    return target;
}

const Template kFinderTarget("Arrow target", [](SceneObject& object) { PutTarget(object); });

template <class Pooler>
Pooler& AddPool(SceneObject& object, const Template& pooled) {
    // The pool keeps a pointer to the template, so templates passed here must outlive it, as the
    // constants of this file do.
    auto& pool = object.Add<Pooler>();
    pool.Setup(&pooled, &object);
    return pool;
}

// It looks after all arrows of its kind in the designer's data.
template <class Finder, class Data>
Finder& AddFinder(SceneObject& arrows, std::string name) {
    auto& finder = Put<Finder>(arrows, std::move(name));
    // Takes whatever assets of this class the data holds, so a further arrow of a known kind needs
    // no line here.
    std::ranges::copy(Assets::All<Data>(), std::back_inserter(finder._target_data));
    finder._object_pooler = AddPool<ObjectPoolerWorld>(finder.object(), kFinderTarget);
    finder._show_arrow = show_world_arrow;
    return finder;
}

// Keeps a mark on the ground above the sign, which lies deep below until it is paid.
class MarkOnTheGround : public Component {
public:
    // Has to be set before the component is enabled, as ObjectChanged uses it at once.
    Ref<SceneObject> _mark;

protected:
    void Created() override { WatchObject(); }
    // Places the mark once without waiting for the sign to move.
    void Enabled() override { ObjectChanged(); }
    // Drops the height and keeps the rest: a sign at (3, -20, 5) puts the mark at (3, 0, 5).
    void ObjectChanged() override { _mark->SetPosition(object().position() * Vec3(1, 0, 1)); }
};

class OnCell : public Component {
public:
    Coord _cell;

protected:
    // The position is worked out only once es_board has completed, as it is the grid that turns
    // the cell into a place.
    void Started() override {
        es_board->HasCompleted(
            name(), {this, [this] { object().SetPosition(tile_grid_manager->grid().CoordToPosition(_cell)); }});
    }
};

void AddMarks(Garden& garden, SceneObject& arrows) {
    // One mark serves two steps, and each has its own target and arrow data. The plot below is
    // shared in the same way.
    SceneObject& sign = SceneObject::New("At the sign", &arrows);
    garden.Find<GridSectionForSaleSection>().object().Add<MarkOnTheGround>()._mark = sign;
    AddArrowTarget(sign, "t_sign");
    AddArrowTarget(sign, "t_land");

    SceneObject& plot = SceneObject::New("At the first plot", &arrows);
    // The cell comes from the data of t_till, and t_sow points there as well. Moving it in the
    // data moves both arrows and the glow.
    plot.Add<OnCell>()._cell = Assets::Get<TutorialStateData>("t_till")->grid_location;
    AddArrowTarget(plot, "t_till");
    AddArrowTarget(plot, "t_sow");

    // The cell's own frame is dark between its pulses.
    auto& glow = SceneObject::New("Glow", &plot).Add<WorldSprite>();
    // Laid flat by the turn of 90 degrees, and lifted a little so that it doesn't share a plane
    // with the ground.
    glow.object().SetLocalPosition({0, 0.07f, 0});
    glow.object().SetLocalEuler({90, 0, 0});
    glow.SetSprite(Sprites::Find("cell_filled"));
    glow.SetSize({1.8f, 1.8f});
    glow.SetColor(Color::Hex(0xFFF696));
    // Starts dark; from then on toggle_restricted_input says whether it shows.
    glow.SetEnabled(false);
    When(toggle_restricted_input, glow, &Component::SetEnabled);
}

// She comes to any plant, also to one that is out of sight. And she may have left while her tip stood in the queue. Who
// is placing something keeps his view until he is done.
void PointAtFairy(TreasureGoblinManager& fairies, BouncingArrowTargetData* arrow) {
    // Also ends the waiting below: every retry comes through here again, so a step completed
    // meanwhile gets no late arrow.
    if (arrow->state_to_trigger_on->has_completed)
        return;
    // Tries again every 0.25 seconds until the mode is the default one. The whole method starts
    // over, because the fairy may be gone by then.
    if (current_interaction_mode->value != mode_default) {
        RoutineHelpers::DoAfterDelay(&fairies, 0.25f, [&fairies, arrow] { PointAtFairy(fairies, arrow); });
        return;
    }
    // With nobody to point at, the tip is reported as read in place of showing an arrow, so that
    // the tutorial isn't left waiting for a fairy.
    if (fairies.fairies().empty())
        return tip_read->Raise(fairies.name());
    SceneObject& fairy = fairies.fairies().front()->object();
    show_world_arrow->Raise(fairies.name(), BouncingArrowData{arrow, fairy});
    constexpr Rect kBetweenTheCards{{0.1f, 0.4f}, {0.9f, 0.7f}};  // in shares of the window
    // The camera moves only when she is outside this part of the window. In a window of 1000 by
    // 2000, a fairy at (500, 400) has the shares (0.5, 0.2) and is fetched into view. The target's
    // height is set to 0, since the camera is sent to a point on the ground.
    if (!kBetweenTheCards.Contains(Vec2(Camera::Base()->WorldToScreen(fairy.position())) / Vec2(Window::Size())))
        move_camera_to_position->Raise(fairies.name(), fairy.position() * Vec3(1, 0, 1));
}

// He comes a moment after his land, when the tip may show already.
class ArrowToTheLost : public Component {
public:
    BouncingArrowTargetData* _arrow = nullptr;
    NEEDS(_arrow);

    // Called both when the step's target triggers and when a lost worker appears, since either may
    // come first. The call that comes too early finds no started step or no worker and does
    // nothing.
    void Point() {
        const TutorialStateData& step = *_arrow->state_to_trigger_on;
        if (!step.has_started || step.has_completed)
            return;
        // An arrow hangs below the worker it points at, so looking for one there keeps a second
        // call from adding another.
        for (NPCController* worker : npc_controllers->value)
            if (worker->is_lost() && !worker->object().GetBelow<BouncingArrow>())
                show_world_arrow->Raise(name(), BouncingArrowData{_arrow, worker->object()});
    }
};

void AddArrowToTheLost(SceneObject& arrows) {
    auto& pointer = Put<ArrowToTheLost>(arrows, "To the lost worker");
    pointer._arrow = Assets::Get<BouncingArrowTargetData>("t_lost_arrow");
    // The target gets a callback in place of a channel, because the worker to point at is known
    // only when the step shows.
    PutTarget(pointer.object()).Setup(pointer._arrow, {&pointer, [&pointer](auto*) { pointer.Point(); }});
    When(lost_npc_spawned, pointer, &ArrowToTheLost::Point);
}

// For the widgets that have an ArrowTarget.
void AddLooseArrow(Hud& hud) {
    Rectangle& place = hud.below_panels().New("Loose arrow").At(Spot::kCenter, {0, 0});
    auto& panel = Pieces::Panel(place);
    // The arrow sits 60 away from the point it marks, on a child of the place. Turning the place
    // therefore swings the arrow around that point: at 180 degrees it stands on the opposite side
    // and points back.
    ButtonAnimations& bounce = AddFlatArrow(place.New("Beside").At(Spot::kCenter, {0, 0}, {0, 60}));
    // Placed first, then shown, then set bouncing, so that it doesn't appear at its former place.
    When(show_widget_arrow, place.Add<PositionAndRotateOnScreen>(),
         &PositionAndRotateOnScreen::SetPositionAndRotationFromScreenPosition)
        .Then(panel, &CanvasGroupController::SetActiveFromInspector, true)
        .Then(bounce, &ButtonAnimations::Bounce);
    When(dismiss_arrow, panel, &CanvasGroupController::SetActiveFromInspector, false)
        .Then(bounce, &ButtonAnimations::CancelAnimation);

    auto& gems = Put<ArrowTarget>(hud.gem_counter().object());
    gems._state_to_trigger_on = Assets::Get<TutorialStateData>("t_gems");
    // Half a turn, so that the arrow stands below the counter and points up at it.
    gems._arrow_rotation = {0, 0, 180};
    gems._show_arrow = show_widget_arrow;
    gems.object().Add<FollowedArrow>()._step = gems._state_to_trigger_on;
}

}  // namespace

// The data is found by the step's name: "t_sign" leads to the asset "t_sign_arrow", which must
// exist. May be called several times for one object, once for each step that points at it.
void AddArrowTarget(SceneObject& object, std::string_view step) {
    BouncingArrowTargetController& target = PutTarget(object);
    target._data = Assets::Get<BouncingArrowTargetData>(std::string(step) + "_arrow");
    // An object with a rectangle is on the screen and gets a flat arrow; others, like the marks,
    // get one in the garden.
    target._show_arrow = Rectangle::Of(object) ? show_screen_arrow : show_world_arrow;
    object.Add<FollowedArrow>()._step = target._data->state_to_trigger_on;
}

// Sets up the two arrow managers and their channels first, then the targets that raise those
// channels. The garden must already have its hud, its fairies and its land for sale, as they are
// looked up here.
void AddTutorialArrows(Garden& garden) {
    auto& in_garden = Put<BouncingArrowManager>(garden.scene, "Arrows");
    SceneObject& arrows = in_garden.object();
    in_garden._object_pooler = AddPool<ObjectPoolerWorld>(arrows, kGardenArrow);
    When(show_world_arrow, in_garden, &BouncingArrowManager::ShowArrowWorldSpace);

    auto& on_screen = garden.hud.below_panels().New("Arrows").Add<BouncingArrowManagerUI>();
    on_screen._object_pooler_ui = AddPool<ObjectPoolerUI>(on_screen.object(), kScreenArrow);
    When(show_screen_arrow, on_screen, &BouncingArrowManagerUI::ShowArrowScreenSpace);

    AddFinder<BouncingArrowFloraManager, BouncingArrowFloraTargetData>(arrows, "To plants");
    AddFinder<BouncingArrowLootManager, BouncingArrowLootTargetData>(arrows, "To loot");
    // Unlike plants and loot, buildings are looked for in a shared list, which this finder has to
    // be given.
    AddFinder<BouncingArrowBuildableObjectManager, BouncingArrowBuildableObjectTargetData>(arrows, "To buildings")
        ._curr_buildable_objects = active_buildings;
    auto& fairies = garden.Find<TreasureGoblinManager>();
    // The fairies' manager owns the callback, as the arrow's target is whichever fairy it lists
    // first at that moment.
    PutTarget(SceneObject::New("To the fairy", &arrows))
        .Setup(Assets::Get<BouncingArrowTargetData>("t_fairy_arrow"),
               {&fairies, [&fairies](BouncingArrowTargetData* arrow) { PointAtFairy(fairies, arrow); }});
    AddArrowToTheLost(arrows);
    AddMarks(garden, arrows);
    AddLooseArrow(garden.hud);
}
