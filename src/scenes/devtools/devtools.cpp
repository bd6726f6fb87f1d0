// What only developers and testers see. A plain player's garden has nothing of it but one hidden, empty rectangle.
#include "devtools/admin_console.h"
#include "devtools/debug_currency_button.h"
#include "devtools/debug_settings_panel.h"
#include "devtools/save_load_console.h"
#include "engine/canvas/layout.h"
#include "engine/render/sprite.h"
#include "framework/game_speed.h"
#include "input/external_data.h"
#include "persistence/save_containers.h"
#include "scenes/devtools/commands.h"
#include "scenes/garden/garden.h"
#include "scenes/garden/hud.h"
#include "scenes/kit/pieces.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/gridmap.h"
#include "scenes/wiring.h"
#include "ui/settings/quality_settings.h"
#include "ui/widgets/options.h"

namespace {

// Three buttons and two gaps take 3 * 300 + 2 * 24 = 948, which fits the 1024 of a card. A wider
// button or a fourth in the line would not.
constexpr float kLine = 104, kGap = 24, kButtonWidth = 300;
constexpr size_t kButtonsInLine = 3;

// Builds all the others, when it first meets an admin.
class ConsoleEntrance : public AdminConsole {
public:
    // Set by AddDeveloperTools once the entrance exists, and empty again after its one run.
    std::function<void()> build;

protected:
    void SetupConsole() override {
        // The exchange empties the field before the function is called, so a further setup, even
        // one during the building, does not build a second console.
        if (build)
            std::exchange(build, {})();
    }
};

// --- Pieces

template <class Console>
Console& PutConsole(Rectangle& place) {
    // Fills the fields that the consoles have in common; what is special to one is set by the
    // caller. Console must have all three.
    auto& console = Put<Console>(place.object());
    console._canvas_group_controller = Pieces::Panel(place);
    console._user_data_server_side = Assets::Get<UserDataServerSideContainer>("save_server_side");
    console._logger = general_logger;
    return console;
}

Rectangle& AddLine(Rectangle& rows) {
    return rows.New("Line").SetHeight(kLine).AsRow(kGap);
}

// The text is the object's name as well as its label.
Button& AddButton(Rectangle& line, const char* text, std::string_view icon = {}) {
    Button& button = Look::Button(line.New(text).SetWidth(kButtonWidth), text, Look::kSecond, icon);
    Look::LabelOf(button).SetOneLine(true);
    return button;
}

Rectangle& AddGroup(Rectangle& rows, const char* title) {
    // The height follows the content, so callers can go on adding lines to the group after this
    // returns.
    Rectangle& group = rows.New(title).AsColumn(kGap, {0, 0, 0, 8}).FitHeight();
    Look::Text(group.New("Title").SetHeight(56), title, Look::kName);
    return group;
}

// Where the game's panels are, and like them closed by any other.
Rectangle& AddCard(Rectangle& screen, const char* name) {
    Rectangle& card = screen.New(name).Fill({0, 212, 0, 288}).SetWidth(1024);
    Pieces::Panel(card);
    Put<ExclusiveCanvasGroup>(card.object());
    return card;
}

// Only for a rectangle that has a controller, such as one from AddCard, since the result is used
// without a test.
CanvasGroupController& ControllerOf(Rectangle& card) {
    return *card.object().Get<CanvasGroupController>();
}

// With shown false the same wiring makes a button that closes the card.
void ShowBy(Button& button, Rectangle& card, bool shown = true) {
    button.on_click.Wire(&ControllerOf(card), &CanvasGroupController::SetActiveFromInspector, shown);
}

// Wires the list's close button on the way, so a card filled through here can be closed without
// more work by the caller.
Rectangle& AddRows(Rectangle& card) {
    Look::Panel list = Look::ListPanel(card, card.name());
    ShowBy(list.close, card, false);
    return list.rows;
}

// --- What the console has

void AddCommands(Rectangle& rows, const ConsoleCommands& all, CanvasGroupController& console) {
    Rectangle& group = AddGroup(rows, all.title);
    // Commands without an argument get an empty text, so that all can be called alike below.
    std::function<std::string()> argument = [] { return ""; };
    if (all.hint) {
        // The field is captured, not its text, so each click reads what stands there at that
        // moment.
        argument = [&field = Look::Field(AddLine(group).New("Argument"), all.hint)] { return field.text(); };
    } else if (!all.choices.empty()) {
        Dropdown& choice = Look::Choice(AddLine(group).New("Argument"));
        choice.SetOptions(all.choices);
        // Turns the index back into the name, which is what the commands look assets up by. This
        // branch is taken only with at least one choice.
        argument = [&choice] { return choice.options()[size_t(choice.index())]; };
    }
    Rectangle* line = nullptr;
    for (size_t i = 0; i < all.commands.size(); ++i) {
        // True for the first command too, so line is set before it is used. Eight commands make
        // lines of 3, 3 and 2.
        if (i % kButtonsInLine == 0)
            line = &AddLine(group);
        const ConsoleCommand& command = all.commands[i];
        // Command and argument are copied, because the table they come from is a temporary that is
        // gone when BuildConsole ends. The console is captured by reference and outlives its own
        // buttons.
        AddButton(*line, command.text).on_click.Wire(&console, [command, argument, &console] {
            // After a failure the console stays open, even for a command that would otherwise
            // close it.
            if (!command.run(argument()))
                show_alert->Raise(console.name(), std::string("Nothing to do that with"));
            else if (command.closes_console)
                console.SetActive(false);
        });
    }
}

void AddClock(Rectangle& rows) {
    Rectangle& line = AddLine(AddGroup(rows, "Clock"));
    auto& pause = Put<Pause>(line.object());
    Button& stop = AddButton(line, "Pause");
    stop.on_click.Wire(&pause, [&pause, &stop] {
        pause.TogglePause();
        // Read after the toggle, so the label names what the next tap will do.
        Look::LabelOf(stop).SetText(pause.paused ? "Resume" : "Pause");
    });

    Button& faster = AddButton(line, "Speed", "icon_walk");
    auto& speed = Put<SpeedUpButton>(faster.object());
    speed._button = faster;
    speed._button_image = faster;
    speed._image = Look::Part<Image>(faster, "Picture");
    speed._alt_sprite = Sprites::Find("icon_boost");
    // The other look of the button is given its present sprite and states, so only the picture
    // inside differs between the two speeds.
    speed._alt_button_image = faster.sprite();
    speed._alt_sprite_state = faster.sprites();
    faster.on_click.Wire(&speed, &SpeedUpButton::UpdateTimeScale);
}

void AddCurrencies(Rectangle& rows) {
    Rectangle& group = AddGroup(rows, "Gold and gems");
    // Gold and gems share one console, while lumen below has a component of its own that is told
    // its currency and also handles a limit.
    auto& console = PutConsole<DebugConsole>(group);
    console._gold = gold;
    console._gems = boost_gems;
    Rectangle& first = AddLine(group);
    console._gold_input_field = Look::Field(first.New("Gold amount"), "Gold");
    console._set_gold_button = AddButton(first, "Set gold");
    console._boost_button = AddButton(first, "Much gold");
    Rectangle& second = AddLine(group);
    console._gems_input_field = Look::Field(second.New("Gems amount"), "Gems");
    console._set_gems_button = AddButton(second, "Set gems");

    Rectangle& light = AddGroup(rows, "Lumen");
    auto& buttons = light.Add<DebugCurrencyButton>();
    buttons._currency = lumen;
    Rectangle& amount = AddLine(light);
    // One amount serves both setting and adding; the limit has a field of its own further down.
    buttons._input_field = Look::Field(amount.New("Lumen amount"));
    buttons._set = AddButton(amount, "Set lumen");
    buttons._adjust = AddButton(amount, "Add lumen");
    Rectangle& most = AddLine(light);
    buttons._input_field_max = Look::Field(most.New("Lumen limit"));
    buttons._set_max = AddButton(most, "Set limit");
    buttons._boost = AddButton(most, "Much lumen");
}

void AddSnapshots(Rectangle& rows) {
    Rectangle& group = AddGroup(rows, "Snapshots");
    // The group itself becomes the console's panel, and the buttons and fields made below are
    // handed to it one by one.
    auto& console = PutConsole<SaveLoadConsole>(group);
    Rectangle& quick = AddLine(group);
    console._quick_save = AddButton(quick, "Quicksave");
    console._quick_load = AddButton(quick, "Quickload");
    Rectangle& saving = AddLine(group);
    console._save_input_field = Look::Field(saving.New("Save name"), "Name");
    console._save = AddButton(saving, "Save");
    Rectangle& loading = AddLine(group);
    console._load_drop_down = Look::Choice(loading.New("Snapshot"));
    console._load = AddButton(loading, "Load");
    Look::DimText(group.New("Hint").SetHeight(56), "Loading uses a snapshot up.");
}

Rectangle& AddPerformance(Rectangle& screen, SceneObject& garden) {
    Rectangle& card = AddCard(screen, "Performance");
    Rectangle& rows = AddRows(card);
    auto& panel = card.Add<DebugSettingsMenuPanel>();
    // The panel shares the card's controller, so opening the card by its button and by the panel
    // are the same thing.
    panel._canvas_group_controller = ControllerOf(card);
    panel._text_fps = Look::Text(rows.New("Frames").SetHeight(110), "");
    panel._text = Look::Text(rows.New("Machine").SetHeight(280), "");
    panel._quality_general_dropdown = Pieces::Choice(rows, "Quality", quality_options, quality_general);
    panel._fps_dropdown = Pieces::Choice(rows, "Frame rate", fps_options, fps);
    panel._fog_dropdown = Pieces::Choice(rows, "Fog", fog_options, fog_look);
    panel._auto_checker_panel = garden.GetBelow<QualitySettingsAutoCheckerPanel>(true);
    AddButton(AddLine(rows), "Offer less").on_click.Wire(&panel, &DebugSettingsMenuPanel::ShowAutoCheckerPanel);
    When(refresh_settings_menu_debug, panel, &DebugSettingsMenuPanel::Refresh);
    return card;
}

Rectangle& AddTestMode(Rectangle& screen) {
    Rectangle& card = AddCard(screen, "Test mode");
    auto& toggler = Put<TestModeToggler>(card.object());
    Toggle& toggle = Look::Switch(Pieces::Setting(AddRows(card), "Testing").SetSize({148, 84}));
    // Set before the handler is wired, so that showing the present state does not count as a
    // change by the tester.
    toggle.SetOn(external_data->test_mode);
    toggle.on_change.Wire(&toggler, &TestModeToggler::SetTestMode);
    return card;
}

// For pictures of the garden. The way back is a button that can't be seen, on a canvas of its own.
void AddHiding(Rectangle& rows, ConsoleEntrance& entrance, SceneObject& garden) {
    Rectangle& group = AddGroup(rows, "Pictures");
    Rectangle& line = AddLine(group);
    Look::DimText(group.New("Hint").SetHeight(56), "A tap on the top edge brings the interface back.");
    AddButton(line, "Hide console").on_click.Wire(&entrance, &AdminConsole::SetActive, false);  // until the next world

    // On a separate canvas because the button back must stay when the entrance's canvas, with the
    // console in it, is hidden.
    Rectangle& canvas = ScreenCanvas::New("Over the hidden interface", &garden, 1);
    auto& interface = canvas.Add<HideUIManager>();
    interface._canvases_to_hide = {entrance.object().GetAbove<CanvasController>()};
    Button& back = canvas.New("Show interface").AlongTop(212).Add<Button>();
    // Off at first, as the interface is visible and the button would only catch taps on the top
    // edge.
    back.object().SetActive(false);
    // Both buttons share one handler, and hides is fixed for each when it is wired: true for the
    // one in the console, false for the one on top. So exactly one of interface and way back is
    // switched on after a tap.
    for (Button* button : {&AddButton(line, "Hide interface"), &back})
        button->on_click.Wire(&interface, [&interface, &back, hides = button != &back] {
            interface.SetStatusOfUI(!hides);
            back.object().SetActive(hides);
        });
}

// Into the entrance's rectangle, which is the whole screen.
void BuildConsole(ConsoleEntrance& entrance, SceneObject& garden) {
    Rectangle& screen = entrance.object().Get<Rectangle>()->New("Tools");
    // Off until the last line, so that nothing below becomes active before its fields are filled
    // and its buttons wired.
    screen.object().SetActive(false);
    Button& opens = Look::DiscButton(screen.New("Open console").At(Spot::kLeft, {104, 104}, {28, 0}), "icon_work");
    Rectangle& card = AddCard(screen, "Console");
    ShowBy(opens, card);

    Hud::Tabs tabs{ControllerOf(card), Menus::AddTabs(card, ControllerOf(card))};
    // Maps a tab's name to the rows that groups are added to; the names are the ones used in the
    // table of commands.
    std::map<std::string, Rectangle*> rows;
    for (auto [tab, icon] : {std::pair("Garden", "icon_garden"), std::pair("Quests", "icon_quests"),
                             std::pair("Money", "icon_gold"), std::pair("More", "icon_settings")})
        rows[tab] = &tabs.AddList(tab, icon).list.rows;

    // These groups are made by hand since they need more than buttons and one argument. Added
    // before the table's, they stand first in their tabs.
    AddClock(*rows["Garden"]);
    AddCurrencies(*rows["Money"]);
    AddSnapshots(*rows["More"]);
    Rectangle& panels = AddLine(AddGroup(*rows["More"], "Testing"));
    // Both cards lie on the screen beside the console's card, not in it, because opening one
    // closes the console.
    ShowBy(AddButton(panels, "Performance"), AddPerformance(screen, garden));
    ShowBy(AddButton(panels, "Test mode"), AddTestMode(screen));
    AddHiding(*rows["More"], entrance, garden);
    // A command with a tab that was not created above makes at() throw, rather than vanish unseen.
    for (const ConsoleCommands& commands : AllConsoleCommands(garden))
        AddCommands(*rows.at(commands.tab), commands, ControllerOf(card));
    screen.object().SetActive(true);
}

}  // namespace

void AddDeveloperTools(Garden& garden) {
    auto& entrance = PutConsole<ConsoleEntrance>(garden.hud.below_panels().New("Developer tools"));
    // Only stores the work. The function keeps the scene and not the Garden, so the scene and the
    // entrance are what must still exist when it runs.
    entrance.build = [&entrance, &scene = garden.scene] { BuildConsole(entrance, scene); };
}
