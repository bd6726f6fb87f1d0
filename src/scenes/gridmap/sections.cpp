// The land that is for sale: its sign, the question that a tap on the sign asks, and the list of all sections.
#include "gridmap/sections.h"

#include "economy/currency.h"
#include "engine/canvas/layout.h"
#include "engine/canvas/scroll_view.h"
#include "engine/physics/collider.h"
#include "engine/render/mesh_renderer.h"
#include "framework/garden_layers.h"
#include "framework/number_display.h"
#include "gridmap/panels/section_panels.h"
#include "scenes/garden/hud.h"
#include "scenes/gridmap/fog.h"
#include "scenes/input/input.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/gridmap.h"
#include "texts/sections.h"
#include "texts/worlds.h"

namespace {

// Builds what is needed to sell land: a sign that rises out of the clouds, a sheet that asks
// whether to buy, a list of sections, and the managers behind them. AddSections ties these
// together with shared events. A tap on the sign raises section_sign_tapped, which opens the
// sheet; the section manager answers grid_section_paid by unlocking, and the sale manager answers
// finalize_unlock_grid_section, which the list holds. AddInput has to run before AddSections,
// since the sign's tap handler joins the router that AddInput makes.
constexpr float kSignHeight = 3.1f;

// A board on two posts, with the price on it.
WorldLabel& AddBoard(SceneObject& object) {
    object.SetLocalEuler({0, 225, 0});
    SceneObject& plate = Look::Part(AddModelParts(object, "sale_sign_on_posts"), "text");
    auto write = [&](const std::string& text, float size, float down) -> WorldLabel& {
        auto& label = SceneObject::New("Line", &plate).Add<WorldLabel>();
        label.object().SetLocalPosition({0, 0, down});
        label.object().SetLocalEuler({90, 180, 0});
        label.SetFontSize(size);
        label.SetColor(Look::kPlum);
        label.SetText(text);
        return label;
    };
    // Left to right, the two lines stand at -0.28 and 0.16, 0.44 apart; right to left at -0.42 and
    // 0.30, 0.72 apart.
    const float apart = td_for_sale->is_right_to_left ? 0.14f : 0;  // Arabic letters reach far up and down
    write(td_for_sale->text, 0.34f, -0.28f - apart);
    // The price line starts empty and is handed back, as AddSign fills it in whenever the sign is
    // shown.
    return write("", 0.52f, 0.16f + apart);
}

// The sign rises from deep below. All the way up, this board grows out of the clouds in its place, and can be asked for
// the price.
class RisingBoard : public Component {
public:
    Ref<SceneObject> _board;
    Ref<SceneObject> _writing;  // of the sign itself: nothing hides it, not even the clouds that the sign sinks into

protected:
    void Created() override { WatchObject(); }
    void ObjectChanged() override {
        using Manager = GridSectionUnlockManager;
        const Vec3 place = object().position();
        // 0 with the sign at kSunk and 1 at kRisen. It is not clamped: a sign that overshoots
        // kRisen also carries this board past its final height and size.
        const float risen = (place.y - Manager::kSunk) / (Manager::kRisen - Manager::kSunk);
        // The board is a child of the sign, so its height is set in the world, or it would come up
        // with the sign. At risen 0.5 it stands at -0.35 with a scale of 0.785, at 1 it reaches 0
        // and 0.85. Up to 0.001 it has no size at all.
        _board->SetPosition({place.x, risen > 0.001f ? (risen - 1) * 0.7f : place.y, place.z});
        _board->SetLocalScale(risen > 0.001f ? glm::mix(0.72f, 0.85f, risen) : 0);
        _writing->SetActive(place.y > -0.9f);
    }
};

GridSectionForSaleSection& AddSign(SceneObject& parent) {
    auto& sign = Put<GridSectionForSaleSection>(parent, "Sign");
    sign.object().SetPosition({0, GridSectionUnlockManager::kSunk, 0});
    auto add_reach = [](SceneObject& board) {
        auto& reach = board.Add<BoxCollider>();  // within the board: fingers meet the board itself
        reach.SetSize(Vec3(0.7f));
        // With kSignHeight at 3.1 the box is centred 2.2 above the foot and reaches from 1.85 to
        // 2.55.
        reach.SetCenter({0, kSignHeight - 0.9f, 0});
    };
    add_reach(sign.object());
    sign._sign_object = SceneObject::New("Board", &sign.object());
    sign._default_scale = 1;
    WorldLabel& price = AddBoard(*sign._sign_object);

    SceneObject& rising = SceneObject::New("Rising board", &sign.object());
    rising.SetLayer(kForSaleSignLayer);
    add_reach(rising);
    rising.SetLocalScale(0);
    rising.SetActive(false);
    // Sits on the sign, not on the rising board: the sign's position is what it reads, and the
    // rising board may be inactive.
    auto& follower = sign.object().Add<RisingBoard>();
    follower._board = rising;
    follower._writing = price.object().parent();
    // AddBoard(rising) stands in the capture list, so it runs once, when this listener is made,
    // and not at each showing. The cost is read at each showing, so grid_section must be set
    // before on_shown is raised.
    sign.on_shown.Add(&sign, [&sign, &rising, &price, &early_price = AddBoard(rising)](bool has_popped) {
        rising.SetActive(!has_popped);
        const CurrencyCostPairing& cost = sign.grid_section->cost_to_unlock;
        // Put together before the cost is tested, so even land that costs 0 and shows td_land_free
        // needs a currency with a type.
        const std::string amount =
            cost.currency->type->sprite_string() + " " + DisplayNumberConverter::ConvertNumber(cost.cost, 10);
        price.SetText(cost.cost > 0 ? amount : td_land_free->text);
        early_price.SetText(price.text());
    });
    return sign;
}

struct Price {
    Button& button;
    Label& text;
    Image& icon;
};
Price AddPrice(Rectangle& place) {
    Button& button = Look::Button(place, "0", Look::kPrice, "icon_lumen");
    return {button, Look::LabelOf(button), Look::Part<Image>(place, "Picture")};
}

GridSectionUnlockPanel& AddQuestion(Hud& hud) {
    Hud::Sheet sheet = hud.AddSheet("New ground", 440);
    sheet.close.on_click.Wire(&sheet.controller, &CanvasGroupController::SetActiveFromInspector, false);
    auto& panel = Put<GridSectionUnlockPanel>(sheet.card.object());
    panel._canvas_group_controller = sheet.controller;
    Look::Picture(sheet.card.New("Land").At(Spot::kTopLeft, {200, 200}, {32, 32}), "icon_land", Look::kLeaf);
    panel._name = Look::Text(sheet.card.New("Name").AlongTop(76, {260, 40, 150, 0}), "", Look::kTitle);
    panel._name->SetOneLine(true);
    panel._description =
        Look::DimText(sheet.card.New("About").AlongTop(120, {260, 130, 40, 0}), "", Look::kSmall, Spot::kTopLeft);
    // The right margin of 460 keeps the question clear of the buy button, which takes up 390 + 36
    // = 426 from that edge.
    Look::Text(sheet.card.New("Question").AlongBottom(120, {48, 0, 460, 44}), td_land_question, Look::kName);
    const Price price = AddPrice(sheet.card.New("Buy").At(Spot::kBottomRight, {390, 120}, {36, 44}));
    panel._button = price.button;
    panel._cost_text = price.text;
    panel._cost_image = price.icon;
    panel._cost_section = Look::Part(price.button, "Face");
    return panel;
}

const Template kSectionRow("Section", [](SceneObject& object) {
    Rectangle& row = Look::Row(object.Add<Rectangle>().SetHeight(148));
    auto& entry = object.Add<GridSectionEntry>();
    entry._rect_transform = row;
    // The height decides whether the description shows. Its frame keeps 140 free above and 8
    // below, which leaves nothing of a row of 148 and 100 of a row of 248, just the height of the
    // text.
    entry._locked_height = 148;
    entry._unlocked_height = 248;
    entry._td_grid_section_plant_more = td_land;
    entry._icon = Look::Picture(row.New("Icon").At(Spot::kTopLeft, {108, 108}, {20, 20}), "icon_land");
    Rectangle& words = row.New("Words").AlongTop(108, {152, 20, 300, 0}).AsColumn(0, 0, Spot::kLeft);
    entry._name = Look::Text(words.New("Name").SetHeight(60), "", Look::kName);
    entry._name->SetOneLine(true);
    entry._locked_overlay_text = Look::DimText(words.New("Condition").FitHeight(), "");

    entry._discovered_section =
        Look::Icon(row.New("Open").At(Spot::kTopRight, {64, 64}, {44, 42}), "tick", Look::kGreen).object();
    Rectangle& closed = row.New("Closed");
    // The lock, the description and the buy button hang below this object and go away with it. The
    // tick stands outside it, on the very spot of the lock.
    entry._unlock_button_section = closed.object();
    Rectangle& locked = closed.New("Locked");
    entry._locked_section = locked.object();
    Look::Icon(locked.New("Lock").At(Spot::kTopRight, {64, 64}, {44, 42}), "icon_locked");
    // Only the row of the next section is high enough to show this.
    Rectangle& below = closed.New("Below").Fill({32, 140, 32, 8});
    below.Add<Mask>();
    entry._description = Look::DimText(below.New("About").AlongTop(100), "");

    const Price price = AddPrice(closed.New("Buy").At(Spot::kTopRight, {264, 104}, {20, 20}));
    // Both fields name the same object, so switching either of them switches the buy button.
    entry._button_section = entry._flora_info_section = price.button.object();
    entry._unlock_button = price.button;
    entry._unlock_cost = price.text;
    entry._currency_icon = price.icon;
});

void AddList(Hud& hud) {
    Hud::Tabs& tabs = hud.TabsOf(Hud::kWorlds, td_worlds, "icon_worlds");
    Hud::Panel tab = tabs.AddList(td_land, "icon_land");
    auto& list = Put<GridSectionsPanel>(tab.list.card.object());
    list._canvas_group_controller = tabs.controller;
    list._grid_section_entry_model = &kSectionRow;
    list._entry_holder = tab.list.rows;
    list._execution_state = es_sections;
    list._unlock_grid_section = finalize_unlock_grid_section;
    list._td_discovered = td_land_discovered;
    list._color = list._loading_color = Look::kAmber;
    list._active_color = Look::kGreen;

    // Far down the list, the next section would be out of sight.
    auto& view = *tab.list.rows.object().GetAbove<ScrollView>();
    // Position 1 is the top of the list and 0 its end. With 20 sections, 9 of them unlocked,
    // passed is 5 and out_of_sight 14, so the view goes to 1 - 5 / 14, about 0.64. With up to 4
    // unlocked it stays where it is.
    tabs.controller.OnAfterShow.Add(&view, [&view] {
        constexpr int kInSight = 4;
        const int passed = grid_sections->count_unlocked() - kInSight;
        // At least 1, or a list of six sections would lead to a division by 0. When all of 20
        // sections are unlocked, passed is 16 against 14 here, which is why the position is also
        // kept from falling below 0.
        const int out_of_sight = std::max(int(grid_sections->Value().size()) - kInSight - 2, 1);
        if (passed > 0)
            view.SetVerticalPosition(std::max(0.f, 1 - float(passed) / float(out_of_sight)));
    });

    Rectangle& progress = tab.list.rows.New("Progress").SetHeight(104);
    list._currency_icon = Look::Icon(progress.New("Icon").At(Spot::kLeft, {80, 80}, {20, 0}), "icon_lumen");
    list._next_unlock_progress = Look::Text(progress.New("Amount").AlongTop(56, {124, 4, 24, 0}), "", Look::kName);
    list._fill_image = Look::Bar(progress.New("Bar").AlongBottom(28, {124, 0, 24, 10}));
    Rectangle& in_menu = tabs.field->New("Land bar").AlongBottom(10, {44, 0, 44, 0});
    list._menu_sliced_fill_image = Look::Bar(in_menu);
    list._progress = {progress.object(), in_menu.object()};
}

}  // namespace

void AddSections(Garden& garden) {
    auto& sections = Put<GridSectionManager>(garden.scene, "GridSectionManager");
    sections._current_grid_sections = grid_sections;
    sections._grid_unlocked_sound = sound_unlock;
    sections._execution_state = es_sections;
    sections._execution_state_tutorial = es_world_ready;
    sections._camera_position_offset = Vec3(0);  // the camera stands back by itself
    sections._camera_bounds_padding_min = sections._camera_bounds_padding_max = Vec2(1);
    // The same 14 and 34 as the zoom limits in AddRig; change them together.
    sections._camera_zoom_min_max_initial = {14, 34};
    When(grid_section_paid, sections, &GridSectionManager::UnlockPaidSection);
    When(save_notification, sections, &GridSectionManager::Save);

    auto& sale = Put<GridSectionUnlockManager>(garden.scene, "For sale");
    sale._for_sale_section = AddSign(sale.object());
    sale._active_shared_flora_controllers = active_flora_controllers;
    sale._unlock_grid_section = grid_section_paid;
    When(finalize_unlock_grid_section, sale, &GridSectionUnlockManager::FinalizeUnlockSection);

    auto& taps = AddTapHandler<ForSaleSectionInteractionManager>(garden, "Sign taps");
    taps.AddAction(mode_default, section_sign_tapped);
    // Unlike AddTapHandlerOverAll, this leaves the handler at its place in the router's list,
    // behind those added before it.
    taps._auto_interact = true;  // it stands high, before other things
    When(section_sign_tapped, AddQuestion(garden.hud), &GridSectionUnlockPanel::ShowPanel);

    auto& regrowth = Put<GridSectionRegrowthManager>(garden.scene, "Regrowth");
    regrowth._shared_flora_controllers = active_flora_controllers;
    regrowth._minimum_sections_unlocked_before_starting = 3;
    regrowth._spawn_frequency = 45;
    regrowth._per_tile_probability_to_spawn = 0.02f;
    regrowth._max_regrowth_total_per_check = 1;

    AddList(garden.hud);
    AddFog(garden);
}
