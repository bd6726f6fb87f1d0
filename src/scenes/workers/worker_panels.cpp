// The screens about characters: a worker's details, the offer to take one in, the shopkeeper's words, and the lists.
#include "audio/sound.h"
#include "economy/panels/experience_bars.h"
#include "economy/panels/upgrade_buttons.h"
#include "engine/canvas/canvas.h"
#include "engine/device/window.h"
#include "engine/render/camera.h"
#include "engine/scene/template.h"
#include "input/camera_tools.h"
#include "scenes/garden/garden.h"
#include "scenes/garden/hud.h"
#include "scenes/kit/pieces.h"
#include "scenes/kit/upgrades.h"
#include "scenes/shared/workers.h"
#include "scenes/wiring.h"
#include "scenes/workers/workers.h"
#include "texts/workers.h"
#include "ui/widgets/fill_bars.h"
#include "workers/panels/focus_panels.h"
#include "workers/panels/npc_lists.h"
#include "workers/panels/npc_panels.h"

namespace {

// Dim small print that starts empty; the panel that holds the label writes into it. It is kept to
// one line because the places below have fixed heights.
Label& Remark(Rectangle& place, float size = Look::kSmall, Vec2 align = Spot::kLeft) {
    Label& label = Look::DimText(place, "", size, align);
    label.SetOneLine(true);
    return label;
}

// The counterpart of Remark in the full text colour, also on one line.
Label& Heading(Rectangle& place, float size = Look::kTitle, const Look::Words& text = "") {
    Label& label = Look::Text(place, text, size);
    label.SetOneLine(true);
    return label;
}

// --- Details

// His three skills stand side by side: the sheet must leave him in sight.
CombinedIdleButton& AddTraining(Rectangle& place) {
    // The combined button is built as usual and then rearranged. Only the parents of its parts
    // change, so the fields of the component still point to the right things.
    CombinedIdleButton& training = Upgrades::Combined(place, 3);
    // Or it would be taken for the level of his experience.
    Rectangle& bar = *training._value_curr_level_text->rectangle().parent();
    Heading(bar.New("Name").AlongLeft(340, {24, 0, 0, 0}), Look::kSmall, td_npc_training);
    Rectangle& skills = place.New("Skills").SetHeight(76).AsRow(16);
    // Second among its siblings, or the new row would come after everything that was there before
    // it.
    skills.object().SetSiblingIndex(1);
    for (CombinedSubIdleButton* skill : training._sub_idle_buttons)
        skill->object().SetParent(&skills.object());
    return training;
}

// An icon and a name over a bar. Gives the place of the bar.
Rectangle& AddMeter(Rectangle& place, std::string_view icon, const Look::Words& name) {
    // Name and bar start at 84, which leaves 20 beside the icon of 64. The 200 kept free to the
    // right of the name is where the stamina's number goes. In a place 84 high, the name of 52 and
    // the bar of 28 leave a gap of 4.
    Look::Icon(place.New("Icon").At(Spot::kLeft, {64, 64}), icon);
    Heading(place.New("Name").AlongTop(52, {84, 0, 200, 0}), Look::kBody, name);
    return place.New("Bar").AlongBottom(28, {84, 0, 0, 0});
}

NPCFocusBoostTapPanel& AddFocus(Rectangle& place) {
    auto& focus = place.Add<NPCFocusBoostTapPanel>();
    // A panel of its own, so the focus can be shown or hidden apart from the sheet around it.
    focus._confirmation_panel = Pieces::Panel(place);
    // The place is 112 high, so 14 off the top and the bottom give 84, the height of the stamina
    // meter. The 324 on the right holds the button of 300 and a gap of 24.
    Rectangle& meter = place.New("Meter").Fill({0, 14, 324, 14});
    Rectangle& bar = AddMeter(meter, "icon_focus", td_npc_focus);
    focus._icon_image = Look::Part<Image>(meter, "Icon");
    focus._active_color = Look::kWhite;
    focus._inactive_color = {1, 1, 1, 0.45f};
    focus._fill_image = Look::Bar(bar);
    focus._boost_fill_image = bar.New("Boost").Add<Image>();  // covers it, and runs down
    // The same sprite as the bar below, so that both have one outline. Look::Bar must have made
    // that bar first.
    focus._boost_fill_image->SetSprite(focus._fill_image->sprite());
    focus._boost_fill_image->SetColor(Look::kRed);
    focus._button =
        Look::Button(place.New("Hurry").At(Spot::kRight, {300, 112}), td_npc_boost, Look::kMain, "icon_walk");
    return focus;
}

// --- Rows

template <class Kind>
Kind& AddRow(SceneObject& object, float top = 52, Look::ButtonKind button = Look::kMain) {
    // Kind must have the fields _icon, _name, _button and _button_text. Texts begin at 232, clear
    // of the picture, and keep 330 free on the right for the button of 290.
    Rectangle& place = Look::Row(object.Add<Rectangle>().SetHeight(228));
    auto& row = object.Add<Kind>();
    row._icon = Look::Picture(place.New("Picture").At(Spot::kLeft, {184, 184}, {22, 0}), "pim");
    row._name = Heading(place.New("Name").AlongTop(60, {232, top, 330, 0}), Look::kName);
    row._button = Look::Button(place.New("Button").At(Spot::kRight, {290, 112}, {24, 4}), "…", button);
    // The label belongs to the button just made, so this has to follow it.
    row._button_text = Look::LabelOf(*row._button);
    return row;
}

// The default of 118 lies just below a name at the default height, which ends at 112 (52 and 60).
Label& AddRowLine(NPCRow& row, float top = 118) {
    Rectangle& place = *Rectangle::Of(row.object());
    return Remark(place.New("Line").AlongTop(44, {232, top, 330, 0}));
}

const Template kUpgradeRow("Worker's level", [](SceneObject& object) {
    auto& row = AddRow<NPCUpgradePanel>(object);
    row._lvl_text = AddRowLine(row);
});

const Template kManageRow("Character", [](SceneObject& object) {
    auto& row = AddRow<NPCManagePanel>(object, 52, Look::kSecond);
    row._stat_2 = AddRowLine(row);
    row._button->object().SetActive(false);  // it does nothing
});

}  // namespace

// The name moves up to 16 to make room for three lines. It ends at 76, where the first line
// starts; the lines are 44 high each, so the last ends at 208 of the row's 228.
const Template kWorkerAssignRow("Worker to assign", [](SceneObject& object) {
    auto& row = AddRow<NPCAssignRow>(object, 16);
    row._stat_1 = AddRowLine(row, 76);
    row._stat_2 = AddRowLine(row, 120);
    row._stat_3 = AddRowLine(row, 164);
    Rectangle& badge = Rectangle::Of(object)->New("Level").At(Spot::kTopLeft, {60, 60}, {12, 12});
    row._level = Look::Count(badge, "");
    row._level->SetColor(Look::kPlum);
    row._level_image = badge.object().Get<Image>();
    // Who lives here already has a quiet dash, and no button that looks broken.
    Button& button = *row._button;
    // Only the image is switched, so the label stays in sight. The button is captured by
    // reference, which is fine as long as the call hangs on that same button and goes with it.
    button.on_look_change.Wire(&button, [&button] { button.object().Get<Image>()->SetEnabled(button.interactable()); });
});

// From the top: the picture ends at 260, the stamina takes 288 to 372 and the focus 392 to 504.
// The training is measured from the bottom edge, so a change of the sheet's height moves it
// against the others.
void AddWorkerDetails(Garden& garden) {
    auto [controller, card, close] = garden.hud.AddSheet("Worker details", 876);
    close.on_click.Wire(&controller, &CanvasGroupController::SetActiveFromInspector, false);
    auto& details = Put<NPCDetailsPanel>(controller.object());
    details._canvas_group_controller = controller;
    details._td_increase_level = td_npc_increase_level;
    // The listener sits on the sheet's own object. That must stay awake while the sheet is hidden,
    // or the channel could not open it.
    When(show_npc_details_panel, details, &NPCDetailsPanel::ShowWithStats);

    details._image = Look::Picture(card.New("Picture").At(Spot::kTopLeft, {228, 228}, {32, 32}), "pim", Look::kLeaf);
    details._name = Heading(card.New("Name").AlongTop(76, {288, 32, 150, 0}));
    details._state_display = Remark(card.New("Doing").AlongTop(56, {288, 108, 150, 0}), Look::kBody);
    details._xp_system_ui_bar = Upgrades::Experience(card.New("Experience").AlongTop(56, {288, 196, 40, 0}));

    // The labels are made although their row is switched off, so that the panel's three fields
    // have something to point to.
    Rectangle& stats = card.New("Stats").AlongBottom(40, {40, 0, 40, 18}).AsRow(32, 0, Spot::kCenter);
    details._stat_1 = Remark(stats.New("Speed").Fit(), 24);
    details._stat_2 = Remark(stats.New("Action speed").Fit(), 24);
    details._stat_3 = Remark(stats.New("Strength").Fit(), 24);
    stats.object().SetActive(false);  // the skills below say the same in large

    Rectangle& stamina = card.New("Stamina").AlongTop(84, {40, 288, 40, 0});
    details._fill_bar = Pieces::Progress(AddMeter(stamina, "icon_stamina", td_npc_stamina));
    // As wide as the 200 that AddMeter keeps free beside the name.
    details._fill_bar_label =
        Look::Text(stamina.New("Left").At(Spot::kTopRight, {200, 52}), "", Look::kBody, Spot::kRight);
    details._focus_boost_tap_panel = AddFocus(card.New("Focus").AlongTop(112, {40, 392, 40, 0}));

    // Height for a single row, since AddTraining puts the three skills side by side.
    Rectangle& training = card.New("Training").AlongBottom(Upgrades::CombinedHeight(1), {40, 0, 40, 44});
    details._upgrade_section = training.object();
    details._combined_idle_button = AddTraining(training);
}

void AddRecruiting(Garden& garden) {
    // The title is left empty because it becomes the description, which the panel fills in. That
    // is why the object gets its name separately.
    auto [controller, card, title, close] = garden.hud.AddDialog("", 620);
    controller.object().SetName("Lost worker");
    // Plain Add gives no shared assets, so whatever this panel uses has to be set here.
    auto& offer = controller.object().Add<LostNPCRecruitPanel>();
    offer._canvas_group_controller = controller;
    offer._td_recruit = td_npc_recruit;
    offer._description = title;
    offer._image = Look::Picture(card.New("Picture").At(Spot::kTopLeft, {260, 260}, {48, 156}), "hob", Look::kLeaf);
    offer._words = Look::Text(card.New("Words").AlongTop(260, {344, 156, 48, 0}), "", Look::kName);
    offer._recruit_button = Look::Button(card.New("Take in").AlongBottom(120, 48), "…");
    offer._name = Look::LabelOf(*offer._recruit_button);
    When(lost_npc_tapped, offer, &LostNPCRecruitPanel::ShowPanelForNPC);
    // A second call on the click, beside whatever the panel itself does with the button. It sounds
    // at each click.
    offer._recruit_button->on_click.Wire([] { sound_reward->Play(); });
}

// A portrait is drawn below the whole interface, so it needs a place that nothing covers, in any shape of window.
class PortraitPlace : public Component {
public:
    Ref<Camera> _camera;
    NEEDS(_camera);

private:
    // Done anew in every frame, so the picture follows when the window or the layout changes.
    // While the camera rests, its part stays as it was.
    void LateUpdate() override {
        if (!_camera->working())
            return;
        const Rectangle& place = *Rectangle::Of(object());
        const Vec2 window(Window::Size());
        const Vec2 a = place.ToPointer(place.rect().min) / window, b = place.ToPointer(place.rect().max) / window;
        // The corners may come in either order, as the vertical axis can be turned over on the
        // way; hence the smaller value and the absolute difference. In a window of 1000 by 2000,
        // corners at (380, 1600) and (620, 1360) give a start of (0.38, 0.68) and a size of (0.24,
        // 0.12).
        _camera->part = {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
    }
};

// Beside the portrait, between the quest card and the store. The store's dialogs lie over it.
void AddSpeech(Garden& garden) {
    Rectangle& screen = garden.hud.below_panels().New("Speech");
    // Counted from the middle, the portrait spans -260 to -24 and the card -12 to 512, so 12 lie
    // between them. Whoever moves or widens one must adjust the other.
    screen.New("Portrait").At(Spot::kTop, {236, 236}, {-142, 400}).Add<PortraitPlace>()._camera =
        garden.Find<HeadshotCameraManager>()._camera;
    Rectangle& card = Look::Card(screen.New("Words").At(Spot::kTop, {524, 0}, {250, 384}));
    // The width is fixed at 524; the height given as 0 grows with the text.
    card.FitHeight().AsColumn(0, {40, 12, 32, 28});
    auto& speech = card.Add<NPCTextDisplay>();
    speech._canvas_group_controller = Pieces::Panel(card);
    // The words only lie over the garden: taps on them go through to what is below.
    speech._canvas_group_controller->_can_block_raycasts = false;
    speech._name = Heading(card.New("Name").SetHeight(60), Look::kName);
    speech._content = Look::DimText(card.New("Line").FitHeight(), "", Look::kSmall, Spot::kTopLeft);
    When(show_npc_text_display_store, speech, &NPCTextDisplay::Show);
    When(hide_npc_text_display_store, speech, &NPCTextDisplay::Hide);
}

void AddWorkerLists(Garden& garden) {
    Hud::Tabs tabs = garden.hud.AddTabs(td_npc_workers);
    garden.hud.AddToMore(td_npc_workers, "icon_workers")
        .on_click.Wire(&tabs.controller, &CanvasGroupController::Toggle);

    Hud::Panel levels = tabs.AddList(td_npc_workers, "icon_workers");
    auto& upgrades = Put<NPCUpgradePanelManager>(levels.controller.object());
    upgrades._canvas_group_controller = levels.controller;
    upgrades._content_transform = levels.list.rows.object();
    // The panel gets the address of the template, which lasts as long as the program.
    upgrades._npc_upgrade_panel_template_object = &kUpgradeRow;
    tabs.controller.OnBeforeShow.Add(&upgrades, &NPCUpgradePanelManager::Refresh);  // its tab is open from the start

    Hud::Panel everybody = tabs.AddList(td_npc_everybody, "icon_everybody");
    auto& management = Put<NPCManagementPanel>(everybody.controller.object());
    management._canvas_group_controller = everybody.controller;
    management._content_transform = everybody.list.rows.object();
    management._npc_manage_panel_template_object = &kManageRow;
    // Made before there are any rows, so it stands at the head of the list and scrolls with it. It
    // shares their container: code that empties that must spare this line.
    management._discovered_text =
        Remark(everybody.list.rows.New("Discovered").SetHeight(60), Look::kBody, Spot::kCenter);
}
