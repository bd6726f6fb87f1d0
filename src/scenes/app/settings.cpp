/*
 * Keeps the player's settings in the base scene and builds the panel in the garden where he
 * changes them. The two halves don't call each other: they meet in shared values such as
 * darkmode_enabled, quality_general and fps, which the rows are given and the base scene loads or
 * follows. AddPlayerSettings ties the loading to user_loaded and app_loaded, and holds the link
 * between style and dark mode still while both are loaded. AddSettings fills the list from top to
 * bottom, and most of the larger subjects get a dialog of their own that a row opens.
 */
#include "scenes/app/settings.h"

#include "audio/sound.h"
#include "audio/volume_slider.h"
#include "engine/canvas/layout.h"
#include "engine/canvas/scroll_view.h"
#include "engine/core/format.h"
#include "input/external_data.h"
#include "persistence/execution_states.h"
#include "persistence/save_containers.h"
#include "scenes/garden/garden.h"
#include "scenes/garden/hud.h"
#include "scenes/kit/captions.h"
#include "scenes/kit/pieces.h"
#include "scenes/kit/sounds.h"
#include "scenes/services/account.h"
#include "scenes/services/ads.h"
#include "scenes/shared/flora_screens.h"
#include "scenes/shared/gridmap.h"
#include "scenes/shared/screens.h"
#include "scenes/wiring.h"
#include "services/consent.h"
#include "texts/ads.h"
#include "texts/common.h"
#include "texts/flora_screens.h"
#include "texts/sections.h"
#include "texts/settings.h"
#include "ui/lists/flexible_grid.h"
#include "ui/lists/grid_resizers.h"
#include "ui/settings/quality_settings.h"
#include "ui/settings/save_panels.h"
#include "ui/texts/language_menu.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/indicators.h"
#include "ui/widgets/options.h"

namespace {

constexpr const char* kHelpPage = "https://garden.example/help";
constexpr const char* kOurAddress = "hello@garden.example";
constexpr const char* kByDayKey = "style_type_by_day";  // what the player gets back when the dark mode ends

// The one list of styles: the style manager, the row of options and the way back from the dark
// mode all use it. A style added here is known to all three.
std::vector<StyleType*> Styles() {
    return {style_cream, style_meadow_green, style_blossom, style_night};
}

// The dark style is one of the styles, and also has a switch of its own. Where they differ, the style counts.
class NightSwitch : public Component {
public:
    SharedStyleType* _shared_style_type = nullptr;
    StyleType* _default_style_type = nullptr;
    StyleType* _dark_style_type = nullptr;
    SharedBool* _darkmode_enabled = nullptr;
    UserDataPersistentContainer* _user_data_persistent = nullptr;

    // Not while either is being loaded.
    void Start() {
        _darkmode_enabled->OnValueChanged.Add(this, &NightSwitch::FollowSwitch);
        _shared_style_type->OnValueChanged.Add(this, &NightSwitch::FollowStyle);
        // Loading may have left the two at odds, and this settles it in favour of the style: with
        // the night style and the switch off, the switch is turned on.
        FollowStyle();
    }
    // Runs before each loading, so also before the first Start, and again when the object is
    // destroyed. It has to bear being called while nothing is listened to.
    void Stop() {
        _darkmode_enabled->OnValueChanged.Remove(this, &NightSwitch::FollowSwitch);
        _shared_style_type->OnValueChanged.Remove(this, &NightSwitch::FollowStyle);
    }

protected:
    void Destroyed() override { Stop(); }

private:
    bool IsNight() const { return _shared_style_type->Value() == _dark_style_type; }
    void FollowSwitch() {
        // The comparison is what ends the exchange between the two. Say the style is a day style
        // and the switch goes on: true differs from false, so the dark style is set; FollowStyle
        // then finds both alike and leaves the switch alone. When the switch goes off during the
        // night style, ByDay() picks the style to return to.
        if (_darkmode_enabled->Value() != IsNight())
            _shared_style_type->SetValue(IsNight() ? ByDay() : _dark_style_type);
    }
    void FollowStyle() {
        // The night style is never written here, or it would replace the very style the player
        // should get back.
        if (!IsNight())
            _user_data_persistent->data->strings.Set(kByDayKey, _shared_style_type->Value()->key);
        // Picking the night style among the options turns the switch on, and picking another turns
        // it off. Setting it calls FollowSwitch, which by then sees no difference.
        if (_darkmode_enabled->Value() != IsNight())
            _darkmode_enabled->SetValue(IsNight());
    }
    // The stored key may fit none of the day styles, for instance when its style is no longer in
    // the list. Then the default style is used.
    StyleType* ByDay() const {
        for (StyleType* style : Styles())
            if (style != _dark_style_type && style->key == _user_data_persistent->data->strings.Get(kByDayKey))
                return style;
        return _default_style_type;
    }
};

// It comes some seconds after the start, and a player may be quicker.
class FirstGuess : public QualitySettingsAutoChecker {
public:
    void MakeUnlessChosen() {
        // What counts is whether a key is stored, not its value, as a default looks the same as a
        // choice. One of the two is enough: who has set just the frame rate keeps his quality as
        // well.
        const auto& chosen = _user_data_persistent->data->strings.Value();
        if (!chosen.Contains(quality_general_loader->_key) && !chosen.Contains(fps_loader->_key))
            AutoSetQuality();
    }
};

// --- Language

const Template kLanguage("Language", [](SceneObject& object) {
    auto& option = Put<LanguageSelectionPanel>(object);
    option._button = Look::Option(object.Add<Rectangle>().SetHeight(120), "");
    option._name = Look::LabelOf(*option._button);
});

CanvasGroupController& AddLanguages(Hud& hud) {
    Hud::Dialog dialog = hud.AddDialog(td_language, 1060);
    Rectangle& list = dialog.card.New("Languages").Fill({48, 160, 48, 48});
    // The options go into the content and not into the list itself, so that they scroll.
    Rectangle& content = list.Add<ScrollView>().content();
    auto& grid = content.Add<FlexibleGridLayout>();
    grid.fit_type = FlexibleGridLayout::FixedColumns;
    // The width of 0 is left to fit_x, which stretches the single column over the list. The height
    // is the same 120 as in the kLanguage template.
    grid.cell_size = {0, 120};
    grid.spacing = {0, 24};
    grid.fit_x = true;

    auto& menu = Put<LanguageSettingsMenuPanel>(dialog.card.object());
    menu._object_pooler_ui = list.Add<ObjectPoolerUI>();
    menu._object_pooler_ui->Setup(&kLanguage, &content.object());
    // It works from the same grid, so that the scrolled area follows the number of languages.
    menu._content_resizer = content.Add<FlexibleGridContentResizer>();
    menu._content_resizer->_layout_group = grid;
    menu._canvas_group_controller = dialog.controller;
    When(world_started, menu, &LanguageSettingsMenuPanel::Setup);  // so many scripts would hold up the first show
    return dialog.controller;
}

// --- Style

const Template kStyle("Style", [](SceneObject& object) {
    auto& option = Put<StyleTypeOptionPanel>(object);
    Rectangle& place = object.Add<Rectangle>().SetSize({200, 148});
    // The negative margin lets the frame stand out by 10 on each side, while the card is 8 smaller
    // on each. With a place of 200 by 148 the frame is 220 by 168 and the card 184 by 132, which
    // leaves a border of 18. The frame is created first and so lies behind the card.
    option._highlight = Look::Icon(place.New("Chosen").Fill(-10), "picture_picked").object();
    option._button = place.Add<Button>();
    Rectangle& card = place.New("Card").Fill(8);
    option._image = Look::Icon(card, "picture");
    option._text_main = Look::Text(card.New("Text").AlongTop(64, {0, 8, 0, 0}), "Aa", Look::kName, Spot::kCenter);
    option._image_button = Look::Icon(card.New("Button").AlongBottom(32, {36, 0, 36, 18}), "round");
});

void AddStyles(Rectangle& rows) {
    Rectangle& row = Look::Row(rows.New("Style").SetHeight(300));
    Rectangle& head = row.New("Head").AlongTop(112, {32, 0}).AsRow(24);
    Look::Icon(head.New("Icon").SetSize({68, 68}), "icon_style");
    Look::Text(head.New("Name"), td_style, Look::kName);
    // The head takes 112 of the row's 300, the options 148 and the margin below them 32; 8 remain
    // between. The 148 is the height of the kStyle template, so a change there has to be made here
    // and in the row.
    Rectangle& options = row.New("Styles").AlongBottom(148, {32, 0, 32, 32}).AsRow(32, 0, Spot::kCenter);
    auto& styles = row.Add<StyleTypePanel>();
    styles._pooler_ui = options.Add<ObjectPoolerUI>();
    styles._pooler_ui->Setup(&kStyle, &options.object());
    styles._style_types = Styles();
}

// --- Saves

CanvasGroupController& AddSaves(Hud& hud) {
    // The test mode needs room for one more text, which reaches from 350 to 520. The button with
    // its margin takes the lowest 176, so it begins at 544 in a card of 720, but at 384 in one of
    // 560, where it would cover that text.
    Hud::Dialog dialog = hud.AddDialog(td_saves, external_data->test_mode ? 720 : 560);
    Rectangle& card = dialog.card;
    // These labels start empty and are filled later from plain strings, so their reading direction
    // is set here.
    auto text = [&](const char* name, float height, float y) -> Label& {
        Label& label = Look::Text(card.New(name).AlongTop(height, {48, y, 48, 0}), "", Look::kBody);
        label.SetRightToLeft(td_saves->is_right_to_left);
        return label;
    };
    auto& saves = Put<OptionalSavePanel>(card.object());
    saves._text = text("Times", 120, 156);
    saves._curr_time_text = text("Clock", 60, 276);
    saves._debug_string =
        Look::DimText(card.New("Last time").AlongTop(170, {48, 350, 48, 0}), "", Look::kSmall, Spot::kTopLeft);
    // Outside the test mode the label still exists, so the panel can write to it, but it isn't
    // shown.
    saves._debug_string->object().SetActive(external_data->test_mode);
    saves._save_button = Look::Button(card.New("Save").AlongBottom(120, {48, 0, 48, 56}), "");
    saves._button_text = Look::LabelOf(*saves._save_button);
    // The condition is asked again later, long after this function has returned. It may hold on to
    // the panel because the panel sits on the card that also carries the button.
    Captions::Over(*saves._save_button, td_save_rests, [&saves] { return !saves._save_button->interactable(); });
    saves._loading_text = td_save_loading->text;
    saves._button_ready_text = td_save_now->text;
    saves._times_text = td_save_times->text;
    saves._clock_text = td_save_clock->text;
    // The click goes out as an event; the save manager in the base scene listens for it.
    Pieces::Raise(*saves._save_button, request_cloud_save);

    auto& menu = card.Add<SaveMenuPanel>();
    menu._canvas_group_controller = dialog.controller;
    menu._optional_save_panel = saves;
    return dialog.controller;
}

// The row's button is handed in, since here the ResetSavePanel takes charge of it, and not the
// plain click that opens the other dialogs.
void AddReset(Hud& hud, Button& opens) {
    Hud::Dialog dialog = hud.AddDialog(td_start_anew, 860);
    Rectangle& card = dialog.card;
    Look::Text(card.New("Warning").AlongTop(230, {48, 150, 48, 0}), td_start_anew_warning, Look::kBody, Spot::kTopLeft);
    // The word the player reads in the instructions and the word his input is compared with come
    // from this one text. So they agree in each language, and a translator can change the word
    // freely.
    const std::string& word = td_start_anew_word->text;
    Label& how =
        Look::Text(card.New("How").AlongTop(110, {48, 390, 48, 0}), Format(td_start_anew_how->text, word), Look::kBody);
    how.SetRightToLeft(td_start_anew_how->is_right_to_left);

    auto& confirm = card.Add<ConfirmResetPanel>();
    confirm._target_string = word;
    confirm._input_field = Look::Field(card.New("Word").AlongTop(112, {48, 510, 48, 0}));
    confirm._confirm_button =
        Look::Button(card.New("Reset").AlongBottom(120, {48, 0, 48, 56}), td_start_anew, Look::kWarning);
    auto& reset = Put<ResetSavePanel>(card.object());
    reset._button = opens;
    // Both panels hold the same button: one together with the field and the word, the other as the
    // button that confirms the reset.
    reset._button_confirm_reset = confirm._confirm_button;
    reset._confirm_reset_canvas = dialog.controller;
}

// --- The offer of a simpler picture

void AddQualityOffer(Hud& hud) {
    Hud::Dialog dialog = hud.AddDialog(td_slow_title, 620);
    Rectangle& card = dialog.card;
    Look::Text(card.New("Why").AlongTop(120, {48, 150, 48, 0}), td_slow_text, Look::kBody);
    auto& offer = Put<QualitySettingsAutoCheckerPanel>(card.object());
    offer._canvas_group_controller = dialog.controller;
    offer._text_quality = Look::Text(card.New("Offer").AlongTop(80, {48, 290, 48, 0}), "", Look::kName);
    offer._td_quality_setting = td_quality;
    Rectangle& answers = card.New("Answers").AlongBottom(120, {48, 0, 48, 56}).AsRow(24);
    offer._button_no = Look::Button(answers.New("No"), td_no, Look::kSecond);
    offer._button_yes = Look::Button(answers.New("Yes"), td_yes);
    When(show_quality_settings_auto_checker_panel, offer, &QualitySettingsAutoCheckerPanel::Show);

    // Once for each level of graphics: who has declined means it.
    const auto key = [] { return "less_was_offered_than_" + quality_general->Value(); };
    auto& checker = Put<QualitySettingsAutoChecker>(card.object());
    // The offer is noted as it appears, not when it is answered, so closing it without an answer
    // counts too. The key is put together at that moment from the current quality. After a change
    // to another level it is a new key, and the offer may come once more.
    dialog.controller.OnBeforeShow.Add(&checker, [key] { save_persistent->data->bools.Set(key(), true); });
    // Sampling waits until es_final has completed, so that the load of the start isn't taken for a
    // slow device. Who has already had the offer for his present level isn't measured at all.
    es_final->HasCompleted(checker.name(), {&checker, [key, &checker] {
                                                if (!save_persistent->data->bools.Get(key()))
                                                    checker.StartSampling();
                                            }});
}

// --- The list

void AddVolume(Rectangle& rows, const Look::Words& name, std::string_view icon, SoundType* type) {
    // So high that the panel's edge cuts a row below, and the player sees that the list goes on.
    Rectangle& row = Look::Row(rows.New(name.Name()).SetHeight(168));
    Rectangle& head = row.New("Head").AlongTop(92, {32, 0}).AsRow(24);
    Look::Icon(head.New("Icon").SetSize({68, 68}), icon);
    Look::Text(head.New("Name"), name, Look::kName);
    // The slider hangs 8 below the row. In a row of 168 it reaches from 72 to 176, and so shares
    // 20 with the head, which ends at 92.
    GameSounds::AddVolume(row.New("Volume").AlongBottom(104, {32, 0, 32, -8}), *type);
}

}  // namespace

void AddPlayerSettings(SceneObject& app) {
    auto& night_switch = Put<NightSwitch>(app, "NightSwitch");
    auto& darkmode = Put<DarkmodeController>(app, "DarkmodeController");
    auto& styles = Put<StyleManager>(app, "StyleManager");
    styles._style_types = Styles();
    // Stop has to come first and Start last. Otherwise loading the dark mode would already change
    // the style, and a style set on the way would be noted as the one to return to. es_style is
    // completed after Start, so whoever waits for it finds the switch and the style in agreement.
    When(user_loaded, night_switch, &NightSwitch::Stop)
        .Then(darkmode, &DarkmodeController::Load)
        .Then(styles, &StyleManager::Load)
        .Then(night_switch, &NightSwitch::Start)
        .Then(es_style, &ExecutionState::Complete, styles.name());

    auto& quality = Put<QualitySettingsGeneral>(app, "QualitySettingsGeneral");
    quality._string_options = quality_options;
    quality._quality_settings_templates = {quality_template_low, quality_template_medium, quality_template_high};
    auto& frame_rate = Put<QualitySettingsFPS>(app, "QualitySettingsFPS");
    frame_rate._string_options = fps_options;
    auto& first_guess = Put<FirstGuess>(app, "QualitySettingsAutoChecker");
    // The frame rate is loaded after the quality, so that its own setting is the last to be
    // applied.
    When(app_loaded, quality, &QualitySettingsGeneral::Load).Then(frame_rate, &QualitySettingsFPS::Load);
    When(app_loaded_first, first_guess, &FirstGuess::MakeUnlessChosen);
    When(set_quality, quality, &QualitySettingsGeneral::SetQuality);
}

// The rows stand in the order of the calls below. Where a row and its dialog are made in one
// statement, it doesn't matter which comes first, as they have different parents.
void AddSettings(Garden& garden) {
    Hud& hud = garden.hud;
    Hud::Panel panel = hud.AddPanel(td_settings);
    hud.SetSettings(panel.controller);
    Rectangle& rows = panel.list.rows;
    auto opens = [](Button& button, CanvasGroupController& dialog) {
        button.on_click.Wire(&dialog, &CanvasGroupController::SetActiveFromInspector, true);
    };
    auto choice = [&](const Look::Words& name, std::string_view icon, StringOptions* options, SharedString* key) {
        LabelDropdownPanel& choice = Pieces::Choice(rows, name, options, key, icon);
        // Read anew each time the panel is about to show, because the values also change
        // elsewhere, for instance through the first guess.
        panel.controller.OnBeforeShow.Add(&choice, &LabelDropdownPanel::Load);
        When(refresh_settings_menu_debug, choice, &LabelDropdownPanel::Load);  // one can change another
    };

    opens(Pieces::Link(rows, td_language, td_language_name, "icon_language"), AddLanguages(hud));
    AddVolume(rows, td_sounds, "icon_sound", sound_type_effects);
    AddVolume(rows, td_music, "icon_music", sound_type_music);
    // The tunes are shared assets and get their names in the player's language here, ahead of the
    // choice that offers them.
    music_garden->display_name = td_music_garden->text;
    music_night->display_name = td_music_night->text;
    GameSounds::AddMusicChoice(Pieces::Setting(rows, td_tune, "icon_tune").SetSize({400, 104}));
    choice(td_quality, "icon_picture", quality_options, quality_general);
    choice(td_frame_rate, "icon_frames", fps_options, fps);
    choice(td_fog, "icon_fog", fog_options, fog_look);
    AddStyles(rows);
    // The row knows nothing of styles: it changes the shared value, and the NightSwitch in the
    // base scene picks the style.
    Pieces::Switch(rows, td_dark_mode, darkmode_enabled, false, "icon_night");
    Pieces::Switch(rows, td_screensaver, away_screen_enabled, false, "icon_florasimple");
    Pieces::Switch(rows, td_phone_sleep, player_phone_sleep_enabled, false, "icon_phone");
    opens(Pieces::Link(rows, td_saves, "", "icon_save"), AddSaves(hud));
    AddAccount(hud, rows, panel.controller);
    // The consent manager is looked up in the garden, so it has to be there before the settings
    // are added.
    opens(Pieces::Link(rows, td_privacy, "", "icon_locked"), AddPrivacyDialog(hud, garden.Find<ConsentPanelManager>()));
    AddReset(hud, Pieces::Link(rows, td_start_anew, "", "icon_anew"));

    Rectangle& links = rows.New("Links").SetHeight(128).AsRow(24, {0, 0, 0, 8});
    auto& help = links.Add<URLButton>();
    help._url = kHelpPage;
    help._button = Look::Button(links.New("Help"), td_help, Look::kSecond, "icon_help");
    auto& letter = links.Add<EmailButton>();
    letter._email = kOurAddress;
    letter._subject = td_letter_subject->text;
    letter._button = Look::Button(links.New("Letter"), td_write_to_us, Look::kSecond, "icon_letter");
    Rectangle& version = rows.New("Version").SetHeight(60);
    version.Add<VersionNumberText>()._text = Look::DimText(version, "", Look::kSmall, Spot::kCenter);

    // It has no row in the list: it comes up by itself when its event is raised.
    AddQualityOffer(hud);
}
