// Fingers on the garden, and the camera that they move.
#include "scenes/input/input.h"

#include "engine/physics/collider.h"
#include "engine/render/camera.h"
#include "engine/render/line_renderer.h"
#include "engine/render/world_sprite.h"
#include "framework/garden_layers.h"
#include "framework/object_pools.h"
#include "input/camera_tools.h"
#include "input/pan_zoom.h"
#include "input/panels/ring_menu.h"
#include "input/player_input.h"
#include "scenes/garden/hud.h"
#include "scenes/kit/pieces.h"
#include "scenes/shared/gridmap.h"
#include "ui/widgets/bouncing_arrow_data.h"

namespace {

// Sets up the way from a finger to the garden. The pointer and the router share tap_targets, and
// the router hears of presses and releases through shared events; features hang their own handlers
// on it with AddTapHandler, so AddInput has to run before them. Drags and zooms go by other events
// to the view that carries the camera. The rest is a ring of choices, what the camera shows or
// cuts away, and a second camera for portraits.
const Template kOutline("Outline", [](SceneObject& outline) { outline.Add<LineRenderer>(); });

// The initialiser is what matters here: it registers the material while the program's globals are
// set up. White at 0.35 opacity tints what lies behind it without hiding it.
const bool outlines_can_be_filled = bool(Material::Add(
    std::make_shared<Material>("outline_fill", Shading::kSeeThrough, MaterialValues{.color = {1, 1, 1, 0.35f}})));

const Template kRingSlot("Ring slot", [](SceneObject& object) {
    Rectangle& place = object.Add<Rectangle>().At(Spot::kCenter, {152, 152});
    auto& slot = object.Add<InteractionSlotPanel>();
    slot._long_press_button = place.Add<LongPressButton>();
    slot._image = Look::Disc(place, "icon_help");
    // The search has to come after Look::Disc, which makes the images of this slot.
    slot._background_image = object.GetBelow<Image>(true);
});

void AddPointer(Garden& garden) {
    auto& ground = SceneObject::New("Ground for fingers", &garden.scene).Add<BoxCollider>();
    ground.object().SetLayer(kGroundLayer);
    ground.SetSize({1000, 1, 1000});
    // The box is 1 high, so with its centre at -0.5 its upper face lies exactly at height 0, where
    // fingers should meet the ground.
    ground.SetCenter({0, -0.5f, 0});

    auto& pointer = Put<PlayerInputManager>(garden.scene, "PlayerInputManager");
    pointer._main_camera = garden.camera;
    pointer._ground_layer = kGroundLayer;
    pointer._targets = tap_targets;
    pointer._multi_hit = true;
    pointer._drag_threshold = 0.15f;  // a fiftieth of the screen's height
    // The ray ends where the camera's sight ends, so nothing too far away to be drawn can be hit.
    pointer._max_raycast_distance = garden.camera.farthest;

    auto& router = Put<InputInteractionManager>(garden.scene, "InputInteractionManager");
    router._shared_game_object_list = tap_targets;
    // Two listeners for one event, in this order: PressAll comes before the router's own handling
    // of the press.
    When(input_game_objects_selected_down, router, &InputInteractionManager::PressAll)
        .Then(router, &InputInteractionManager::InputReceivedMouseButtonDown);
    When(input_game_objects_selected_up, router, &InputInteractionManager::InputReceivedMouseButtonUp);
    When(deselect_all, router, &InputInteractionManager::Deselect);
    When(deselect_all_dont_alert, router, &InputInteractionManager::Deselect);
}

void AddRing(Garden& garden) {
    Rectangle& middle = garden.hud.over_garden().New("Which one").At(Spot::kCenter, {0, 0});
    auto& ring = middle.Add<InputContextualRingPanel>();
    ring._canvas_group_controller = Pieces::Panel(middle);
    middle.object().Get<CanvasGroup>()->asks = true;  // at the screen's edge a button may lie where he has tapped
    Put<ExclusiveCanvasGroup>(middle.object());
    ring._object_pooler_ui = middle.Add<ObjectPoolerUI>();
    ring._object_pooler_ui->Setup(&kRingSlot, &middle.New("Slots").object());
    ring._camera = garden.camera;
    ring._rect_transform = middle;
    ring._bounds = garden.hud.around_garden();
    // Slots are 152 wide. Spread evenly on this radius, seven have their centres about 156 apart
    // and do not overlap; eight would come to about 138 and would.
    ring._radius = 180;
    When(show_interaction_menu, ring, &InputContextualRingPanel::Show);
    When(show_world_arrow, ring, &InputContextualRingPanel::MakeWayFor);
}

// Until a section is open it has the bounds of the first, which lies in the middle of each map.
void AddRig(Garden& garden) {
    SceneObject& axis = SceneObject::New("Camera axis", &garden.scene);
    auto& view = Put<PanZoom>(axis, "View");
    // The camera hangs below the view and the view below the axis, so whatever moves the axis
    // carries the camera along.
    garden.camera.object().SetParent(&view.object());
    view._camera_axis_transform = axis;
    view._exeuction_state_required = es_sections;
    view._default_rotation = {0, 45, 0};
    view._default_position = {0, 28, 0};
    view.zoomOutMin = 14;
    view.zoomOutMax = 34;
    view._min_x_rotation = 48;
    view._max_x_rotation = 64;
    view._zoom_out_rotation_max = 46;
    // From -4 to 4 both ways. Later bounds come through update_camera_bounds to this same method.
    view.UpdateBounds({{-4, 4}, {-4, 4}});
    view._save_position = view._save_zoom = true;

    When(mouse_button_down, view, &PanZoom::RecordCameraPosition);
    When(input_drag_data, view, &PanZoom::UpdateCameraAxisPosition);
    When(input_zoom_data, view, &PanZoom::Zoom);
    When(move_camera_to_position, view, &PanZoom::MoveCameraToPosition);
    When(update_camera_bounds, view, &PanZoom::UpdateBounds);
    When(update_camera_zoom, view, &PanZoom::SetZoomBounds);
    When(save_notification, view, &PanZoom::Save);
}

void AddSight(Garden& garden) {
    auto& culling = garden.camera.object().Add<CameraCullingController>();
    culling._camera = garden.camera;
    culling._default = culling_default;
    culling._restricted_display = culling_restricted;
    culling.Reset();
    When(camera_set_culling_default, culling, &CameraCullingController::SetModeDefault);
    When(camera_set_culling_restricted, culling, &CameraCullingController::SetModeRestricted);

    auto& holes = garden.camera.object().Add<CutoutObjectController>();
    holes._mask_to_apply_cutout_to = {kBasesLayer, kNodesLayer};
    When(object_to_monitor_for_transparency, holes, &CutoutObjectController::AddObjectToMonitor);
}

// Their place on the screen is beside the shopkeeper's words.
void AddPortraits(Garden& garden) {
    auto& portraits = Put<HeadshotCameraManager>(garden.scene, "Portraits");
    // Far below the garden, so that the sitter does not stand among its things.
    portraits.object().SetPosition({0, -100, 0});
    portraits._parent_transform = SceneObject::New("Sitter", &portraits.object());
    portraits._layer_mask = Layers::Name(kPortraitLayer);
    Camera& camera = SceneObject::New("Portrait camera", &portraits.object()).Add<Camera>();
    camera.is_overlay = true;
    camera.layers = kPortraitLayer;
    camera.field_of_view = 32;
    camera.object().SetLocalPosition({-3, 2, -3});
    // Has to follow SetLocalPosition, as the direction depends on where the camera stands. It
    // looks at a point 1.25 above the sitter's foot, from 2 above it, so about 10 degrees
    // downwards.
    camera.object().LookAt(portraits.object().position() + Vec3(0, 1.25f, 0));
    portraits._camera = camera;
    auto& ground = SceneObject::New("Ground", &camera.object()).Add<WorldSprite>();  // or he is lost among the flowers
    ground.object().SetLayer(kPortraitLayer);
    ground.object().SetLocalPosition({0, 0, 7});
    ground.SetSprite(Sprites::Find("round"));
    // The disc hangs 7 in front of the camera, behind the sitter, who is about 4.3 away. At 7, a
    // view of 32 degrees spans 2 * 7 * tan(16), about 4.01, so a disc of 3.95 just fits.
    ground.SetSize(Vec2(3.95f));
    ground.SetColor(Look::kStraw);
    When(show_headshot_camera, portraits, &HeadshotCameraManager::Show);
    When(hide_headshot_camera, portraits, &HeadshotCameraManager::SetActive, false);
}

}  // namespace

void ShowOnlyIn(InteractionMode* mode, CanvasGroupController& panel) {
    // Put on the panel's own object, so the rule lives as long as the panel does.
    auto& shown = Put<SetActiveOnInteractionModes>(panel.object());
    shown._active_modes = {mode};
    shown._canvas_group_controller = panel;
}

void AddInput(Garden& garden) {
    Put<InteractionModeManager>(garden.scene, "InteractionModeManager");
    for (CanvasGroupController* controls : garden.hud.controls())
        ShowOnlyIn(mode_default, *controls);
    AddPointer(garden);
    AddRing(garden);
    AddRig(garden);
    AddSight(garden);
    AddPortraits(garden);
}
