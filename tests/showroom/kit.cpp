// build/game/showroom --scene "Kit menus" --picture menus.png
#include "kit.h"

#include "engine/canvas/layout.h"
#include "engine/canvas/scroll_view.h"
#include "engine/core/format.h"
#include "engine/render/sprite.h"
#include "engine/scene/scenes.h"
#include "scenes/kit/dialogs.h"
#include "scenes/kit/menus.h"
#include "scenes/kit/pieces.h"
#include "ui/messages/chat_bubble.h"
#include "ui/panels/input_dialogs.h"
#include "ui/panels/small_panels.h"
#include "ui/panels/tier_up_panel.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/fill_bars.h"
#include "ui/widgets/indicators.h"
#include "ui/widgets/options.h"

namespace {

// Finds the asset by name and creates it only when there is none, so pages that ask for the same
// name share one value, and a scene built again meets what was chosen before.
template <class T>
T* Own(const std::string& name) {
    T* asset = Assets::Find<T>(name);
    return asset ? asset : Assets::Create<T>(name);
}

// Two tabs ask for these settings. The check keeps the second call from running OnLoaded again on
// data that is already in use.
UserDataPersistentContainer* Settings() {
    auto* settings = Own<UserDataPersistentContainer>("showroom_settings");
    if (!settings->data->is_loaded())
        settings->data->OnLoaded();
    return settings;
}

// Does something when it starts, and every few seconds.
class Again : public Component {
public:
    // Gets 0 on the first call, then 1, 2 and so on. It must be set before the component starts,
    // as Run calls it without a check.
    std::function<void(int time)> what;

private:
    void Started() override { StartRoutine(Run()); }
    Routine Run() {
        // No end condition: the calls go on until the routine ends with its object.
        for (int time = 0;; ++time) {
            what(time);
            co_await Wait::Seconds(2.5);
        }
    }
};
// The helper object hangs under the place it serves, so a callback that refers to pieces there
// goes away together with them. It stands free so that it takes no room in the column.
void Repeat(Rectangle& place, std::function<void(int time)> what) {
    place.New("Again").StandFree().Add<Again>().what = std::move(what);
}

// What is returned is the content of the scroll view, laid out as a column. Pieces added to a page
// therefore stack up and scroll, and they bring their own heights.
Rectangle& Page(Rectangle& content) {
    return content.Fill({0, 28, 0, 0}).Add<ScrollView>().content().AsColumn(24, {28, 0, 28, 28});
}
void Heading(Rectangle& page, const char* text) {
    Look::DimText(page.New("Heading").SetHeight(44), text);
}

// --- The tabs

void ShowSigns(Rectangle& page) {
    Heading(page, "Bars that fill, turn green and beat");
    FillBar& progress = Pieces::Progress(page.New("Progress").SetHeight(28));
    SlicedFillImageUI& amount = Pieces::Amount(page.New("Amount").SetHeight(56));
    Rectangle& row = page.New("Gauges").SetHeight(132).AsRow(24);
    FillImageUI& water = Pieces::Gauge(row.New("Water").SetSize({132, 132}), "icon_water");
    FillImageUI& seeds = Pieces::Gauge(row.New("Seeds").SetSize({132, 132}), "icon_tulips");
    std::vector<FilledUnfilledImage*> stars;
    for (int i = 0; i < 3; ++i)
        stars.push_back(&Pieces::Mark(row.New("Star").SetSize({96, 96}), "icon_star"));
    // The vector of stars is copied because it is local and gone when the callback runs. The other
    // names are references to pieces on the page, which outlive this function.
    Repeat(page, [&, stars](int time) {
        // Runs from 0 to 4, one round in 12.5 seconds. At 3 the progress is 3 of 4, the amount
        // 1440 of 2000, the water 3 of 4 and the seeds 2 of 3.
        const int part = time % 5;
        progress.SetFill(part, 4, true);
        amount.Setup(part * 480, 2000, 10);
        water.Setup(float(part), 4);
        seeds.Setup(float(part + 1) / 2, 3);
        // A star is filled once the part has passed its index: at part 2 the first two are, from
        // part 3 on all three.
        for (int i = 0; i < 3; ++i)
            stars[size_t(i)]->SetFilled(part > i, false);
    });

    Heading(page, "Something is new, goes on, takes time");
    Rectangle& signs = page.New("Signs").SetHeight(132).AsRow(36);
    Rectangle& bag = signs.New("Bag").SetSize({132, 120});
    Look::Button(bag, "", Look::kSecond, "icon_bag");
    NotificationDot& dot = Pieces::Dot(bag);
    LoadingEllipses& loading = Pieces::Loading(signs.New("Loading").SetSize({180, 60}));
    TimerIcon& clock = Pieces::Clock(signs.New("Clock").SetSize({96, 96}));
    Timer& countdown = Pieces::Countdown(signs.New("Countdown").SetSize({110, 110}));
    Repeat(page, [&](int time) {
        // Off in every third step, so that its coming and going can both be seen.
        dot.SetActive(time % 3 != 2);
        // Once is enough for these two, and by the first call the page has started.
        if (time == 0) {
            loading.AnimateEllipses();
            clock.SetActive(true);
        }
        // Every second step means every five seconds. The countdown lasts four, so it rests for
        // one before it begins again.
        if (time % 2 == 0)
            countdown.StartTimer(4);
    });

    Heading(page, "Costs and bonuses");
    Rectangle& pairings = page.New("Pairings").SetHeight(56).AsRow(16);
    // The first pair settles the type of the list, and the bare braces after it follow suit.
    for (auto [icon, text] : {std::pair("icon_gold", "250"), {"icon_water", "3 of 5"}, {"icon_gempile", "12"}})
        Pieces::Pairing(pairings.New("Pairing")).Setup(Sprites::Find(icon), text);
    StatDisplayPanel& stat = Pieces::Stat(page.New("Stat").SetHeight(104), "Each jar holds 5K more.");
    stat.Setup(Sprites::Find("icon_lumen"), "Lumen in jars", "12.4K");

    Heading(page, "Buttons");
    Rectangle& buttons = page.New("Buttons").SetHeight(144).AsRow(24);
    const char* names[] = {"Tulip", "Daisy", "Spire"};
    // One button for each look: the first plain, the second highlighted, the third under an
    // overlay.
    for (int i = 0; i < 3; ++i) {
        BasicButton& button = Pieces::TwoLines(buttons.New(names[i]).SetHeight(136));
        button.SetText(names[i], "Rank 3", false);
        button.SetBackgroundImageHighlight(i == 1);
        button.SetImageOverlayActive(i == 2);
    }
    Rectangle& more = page.New("More").SetHeight(120).AsRow(24);
    Pieces::Info(more.New("Info").SetSize({104, 104})).Setup([] {
        return std::pair(std::string("Water makes plants grow twice as fast."), false);
    });
    BasicOneButtonMenu& menu = Pieces::ButtonMenu(more.New("Visitor").SetSize({390, 112}), "A visitor");
    menu.UpdateTitle("A fairy");
    menu.UpdateDescription("She would like to see your tulips.");
    Look::LabelOf(*menu._action_button).SetText("Come in");

    Rectangle& bubbles = page.New("Bubbles").SetHeight(130).AsRow(24, {0, 0, 0, 36});
    ChatBubble& nap = Pieces::SpeechBubble(bubbles.New("Nap"));
    ChatBubble& work = Pieces::SpeechBubble(bubbles.New("Work"));
    // The nap bubble hides after two seconds and returns with the next step half a second later.
    // The work bubble is shown anew each time and is not told to hide.
    Repeat(page, [&](int) {
        nap.ShowAndHideAfterDelay(nullptr, "zZzZ", 2);
        work.Show(Sprites::Find("icon_water"), "");
    });
}

// The cell of the "Large" and "Small" layouts, which take its address. It and the row below are
// therefore constants of the file, not locals of ShowMenus.
const Template kSeed("Showroom seed", [](SceneObject& object) { Look::Cell(object.Add<Rectangle>(), "icon_tulips"); });
const Template kSeedRow("Showroom seed row", [](SceneObject& object) {
    Rectangle& place = Look::Row(object.Add<Rectangle>());
    Look::Picture(place.New("Picture").At(Spot::kLeft, {104, 104}, {16, 0}), "icon_tulips");
    Look::Text(place.New("Name").Fill({144, 0, 20, 0}), "Tulip", Look::kName);
});

void ShowMenus(Rectangle& page) {
    Heading(page, "Where one is");
    BreadcrumbsManager& crumbs = Menus::AddBreadcrumbs(page.New("Crumbs").SetHeight(56));
    Heading(page, "Sections that open");
    for (const char* name : {"Tulips", "Daisies"}) {
        Menus::Section section = Menus::AddSection(page, name, 120);
        Look::DimText(section.body.New("Text").Fill({32, 0, 32, 24}), "They like sun, water, and company.",
                      Look::kBody);
        // Goes by the first letter: "Daisies" starts open and "Tulips" closed, so both states can
        // be seen.
        section.button._start_opened = name[0] == 'D';
    }
    Heading(page, "A list with several layouts");
    using Grid = FlexibleGridLayout;
    // Three layouts over the same list: four or six columns of square cells, or one column of
    // rows. The shared number and the settings are handed over to hold the choice.
    Menus::SwitchableCells seeds =
        Menus::AddSwitchableCells(page.New("Seeds").SetHeight(620), Own<SharedInt>("showroom_layout"), Settings(),
                                  {{"Large", &kSeed, Grid::FixedColumns, 1, 4, {0, 228}, Vec2(18), true, false},
                                   {"Small", &kSeed, Grid::FixedColumns, 1, 6, {0, 148}, Vec2(18), true, false},
                                   {"Rows", &kSeedRow, Grid::FixedColumns, 1, 1, {0, 136}, Vec2(18), true, false}});
    // Takes the grid and the resizer by themselves instead of the local that names them, because
    // the event below keeps this function after ShowMenus has returned.
    auto fill = [&grid = seeds.grid, &resizer = seeds.resizer] {
        // Fourteen items make four rows in "Large", three in "Small" and fourteen in "Rows". The
        // resizer runs after them, when the content is complete.
        for (int i = 0; i < 14; ++i)
            grid.GetGridItem()->SetActive(true);
        resizer.Do();
    };
    // Items are given back under the previous setup before new ones are taken, since the two
    // layouts may use different templates. This event is the one place from which the list is
    // filled.
    seeds.grid.on_setup_changed.Add(&seeds.grid, [fill, &grid = seeds.grid](int previous) {
        grid.ReturnAllForGridSetup(previous);
        fill();
    });
    Heading(page, "A drawer");
    // The outer rectangle keeps a fixed height in the column, so the page does not move when the
    // drawer slides.
    Rectangle& drawer = page.New("Around").SetHeight(200).New("Showroom drawer").At(Spot::kLeft, {560, 180});
    Menus::AddDrawer(drawer, SlideOutPanel::Left)._start_hidden = false;
    Look::Text(drawer, "It goes to the left.", Look::kBody, Spot::kCenter);
    // Used for its first call alone: it runs once the page has started, and later calls would add
    // the same crumbs again.
    Repeat(page, [&crumbs](int time) {
        if (time > 0)
            return;
        crumbs.AddBreadcrumb("Journal", false, [] {});
        crumbs.AddBreadcrumb("Tulips", false, [] {});
        // The last crumb gets no action, as it names the place where one already is.
        crumbs.AddBreadcrumb("Tulip V", false);
    });
}

void ShowSettings(Rectangle& page) {
    auto* music = Own<SharedBool>("showroom_music");
    auto* volume = Own<SharedInt>("showroom_volume");
    auto* quality = Own<SharedString>("showroom_quality");
    auto* qualities = Own<StringOptions>("showroom_qualities");
    // An empty list of options marks the first visit. Later ones skip the block, so options are
    // not added twice and the chosen picture, music and volume are kept.
    if (qualities->value.Count() == 0) {
        for (const char* name : {"Low", "Medium", "High"}) {
            auto* option = Own<StringOption>(std::string("showroom_quality_") + name);
            option->_key = option->_display_name = name;
            qualities->value.Add(option);
        }
        quality->_value = "Medium";
        music->_value = true;
        volume->_value = 4;
    }
    Pieces::Switch(page, "Music", music);
    // Bound to the same value as the switch above but inverted: when one goes on, the other goes
    // off.
    Pieces::Switch(page, "Silence", music, true);
    Pieces::Number(page, "Volume", volume, 0, 10);
    LabelDropdownPanel& choice = Pieces::Choice(page, "Picture", qualities, quality);

    Rectangle& amounts = Pieces::Setting(page, "Louder or softer").SetSize({560, 112}).AsRow(16);
    // Four buttons on the volume that the number setting above shows too, so a press on one of
    // them can be followed there.
    for (int step : {-5, -1, 1, 5}) {
        Rectangle& place = amounts.New(Format("{0}", step)).SetHeight(104);
        auto& button = place.Add<SharedIntButton>();
        button._button = Look::Button(place, "");
        button._text = Look::LabelOf(*button._button);
        button._shared_int = volume;
        button._value = step;
        button.is_subtraction = step < 0;
        // The limit in the button's own direction: 0 for the two that lower, 10 for the two that
        // raise. It matches the range of the number setting.
        button._max_value = step < 0 ? 0 : 10;
    }

    Rectangle& texts = Look::Row(page.New("Texts").SetHeight(112)).AsRow(24, {32, 0});
    auto& text = texts.New("Volume").Add<SharedIntUIManager>();
    text.tmp = Look::Text(*text.object().Get<Rectangle>(), "");
    text.data = volume;
    // The number takes the place of the # sign: a volume of 4 reads "Volume: 4 of 10".
    text.text_template = "Volume: # of 10";
    // Ties the panel to the music value, so the words in it come and go with the two switches.
    auto& loud = texts.New("Music").Add<SharedBoolCanvasGroup>();
    loud._shared_bool = music;
    loud._canvas_group_controller = Pieces::Panel(*loud.object().Get<Rectangle>());
    Look::Text(*loud.object().Get<Rectangle>(), "There is music");

    Heading(page, "How a list is sorted");
    auto& sorting = page.New("Sorting").SetHeight(112);
    // Looks for a controller above the page and uses it unchecked, so this page must be built
    // inside something that has one, as the tabs do.
    OptionButton& options = Pieces::Options(sorting, *page.object().GetAbove<CanvasGroupController>());
    options._user_data_persistent_container = Settings();
    // Again a single call after the start. Loading the choice and setting up the sorting wait for
    // it because they act on pieces that must be ready.
    Repeat(page, [&](int time) {
        if (time > 0)
            return;
        choice.Load();
        options.Setup({"By name", "By rank", "By age"}, {}, "showroom");
    });
}

// The panels go on the screen and not on the page, so they neither scroll with it nor take room in
// its column. The page holds just the buttons that open them.
void ShowDialogs(Rectangle& page, Rectangle& screen) {
    AmountSelectorPanel& amounts = Dialogs::AddAmountSelector(screen, Own<SharedFloat>("showroom_amount"));
    TextInputPanel& texts = Dialogs::AddTextInput(screen);
    TierUpInfoPanel& tiers = Dialogs::AddTierUp(screen);
    tiers._dismiss_after_x_seconds = 5;
    FiltersSelectionPanel& filters = Menus::AddFilters(screen);

    Rectangle& amount = page.New("Amount").SetHeight(120);
    // The request is put together anew at each press, so nothing of the last one is left over. The
    // captured panel is a reference to a component on the screen.
    Look::Button(amount, "Ask for an amount", Look::kMain, "icon_water").on_click.Wire(&amounts, [&amounts] {
        AmountSelectorData request;
        request.title = "Water the tree";
        request.subtext = "It needs 40 to blossom.";
        request.button_text = "Pour";
        request.icon = Sprites::Find("icon_water");
        // Limits are functions, so they can be asked for while the panel is open. Here at most 25
        // can be chosen, and the button works above 2: 2 itself is not enough.
        request.max_available = [] { return 25.0f; };
        request.is_interactable = [](float chosen) { return chosen > 2; };
        request.confirm_amount_selected = [](float) {};
        amounts.SetActive(request);
    });
    Look::Button(page.New("Text").SetHeight(120), "Ask for a name", Look::kSecond).on_click.Wire(&texts, [&texts] {
        TextInputPanelData request;
        request.starting_text = "Sunny corner";
        // Keeps the first 16 bytes and leaves shorter text, or none, as it is: "Sunny corner" has
        // 12 and stays whole.
        request.validate_text = [](const std::string& text) { return text.substr(0, 16); };
        texts.Show(request);
    });
    Look::Button(page.New("Tier").SetHeight(120), "End a tier", Look::kSecond).on_click.Wire(&tiers, [&tiers] {
        tiers.ShowPanel(TierUpInfo{3, 1000, 200});
    });
    Rectangle& list = page.New("Filters").SetHeight(120);
    auto& controller = list.Add<FiltersController>();
    controller.title = "Show only";
    auto* style = Own<FilterStyle>("showroom_filter_style");
    style->section_template_for_style = &Menus::kFilterButtons;
    // Both groups use the one style, which must have its template before this call. "New" fills
    // two more fields of its option, while the ranks leave them empty.
    controller.Setup({{.display_name = "Rank", .filter_style = style, .options = {{"Rank 1"}, {"Rank 2"}}},
                      {.display_name = "Found", .filter_style = style, .options = {{"New", "", "Since yesterday"}}}});
    // Hands over the controller of this list, so the one panel on the screen can serve any list
    // that has its own.
    Look::Button(list, "Filters", Look::kSecond).on_click.Wire(&filters, [&] { filters.ShowPanel(&controller); });
}

// The index counts tabs in the order in which they are added below, 0 for "Signs" to 3 for "Ask".
// It is not checked, so it must stay within that range.
CanvasGroupController& Build(Rectangle& screen, int open) {
    Rectangle& place = screen.New("Kit").Fill({28, 72, 28, 56});
    Menus::Tabs tabs = Menus::AddTabs(place);
    ShowSigns(Page(tabs.Add("Signs", "icon_star")));
    ShowMenus(Page(tabs.Add("Lists", "icon_journal")));
    ShowSettings(Page(tabs.Add("Values", "icon_settings")));
    // Comes last, so that the dialogs it puts on the screen follow the kit's own rectangle among
    // the screen's children.
    ShowDialogs(Page(tabs.Add("Ask", "icon_gift")), screen);
    // Has to follow the four additions, because the list of tabs is filled by them.
    tabs.group._default_tab = tabs.group._tabs[size_t(open)];
    return *tabs.group._canvas_group_controller;
}

void BuildScene(SceneObject& scene, int open) {
    Rectangle& screen = ScreenCanvas::New("Screen", &scene);
    Look::Scrim(screen.New("Scrim"));
    // Nobody opens the kit in a scene of its own, so it starts active. The scrim was added before
    // it and thus lies behind.
    Build(screen, open)._start_active = true;
}

// Four scenes that differ in the tab they open, so each page can be called up by name without a
// tap.
const Scene kSigns("Kit signs", [](SceneObject& scene) { BuildScene(scene, 0); });
const Scene kMenus("Kit menus", [](SceneObject& scene) { BuildScene(scene, 1); });
const Scene kSettings("Kit settings", [](SceneObject& scene) { BuildScene(scene, 2); });
const Scene kDialogs("Kit dialogs", [](SceneObject& scene) { BuildScene(scene, 3); });

}  // namespace

// For use inside another screen: it opens on "Signs", adds no scrim, and leaves it to the caller
// to show the kit through the returned controller.
CanvasGroupController& BuildKit(Rectangle& screen) {
    return Build(screen, 0);
}
