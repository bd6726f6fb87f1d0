/*
 * Checks how a style is chosen, saved and painted. All parts meet in one shared style:
 * StyleManager fills it from the saved key and writes the key back when it changes, the
 * controllers paint images and texts from it, and the option panel sets it when a picture is
 * tapped. Start makes two styles, a light and a dark one, and a manager with the light one as
 * default. Each test calls Load first, so that the shared style has a value before anything reads
 * it.
 */
#include "ui/settings/styles.h"

#include "economy/panels/price_label.h"
#include "engine/canvas/canvas.h"
#include "persistence/execution_states.h"
#include "scenes/kit/look.h"
#include "support/player_test.h"

namespace {

struct StylesTest : PlayerTest {
    void Start() override {
        paper = NewStyle("paper", Color::Hex(0xFFFFFF), Color::Hex(0x111111));
        slate = NewStyle("slate", Color::Hex(0x222222), Color::Hex(0xEEEEEE));
        shared = Assets::Create<SharedStyleType>("shared_style_type");
        shared->execution_state_to_load = Assets::Create<ExecutionState>("loaded");
        saves = Assets::Create<UserDataPersistentContainer>("saves");
        auto& object = SceneObject::New("StyleManager");
        manager = object.Add<StyleManager>();
        manager->_default_style_type = paper;
        manager->_shared_style_type = shared;
        manager->_style_types = {paper, slate};
        manager->_user_data_persistent = saves;
        saves->data->OnLoaded();
    }
    // The inside and coloured colours are the same in each style, so only image_color and
    // text_color can tell two styles apart.
    StyleType* NewStyle(const char* key, const Color& image, const Color& text) {
        auto* style = Assets::Create<StyleType>(key);
        style->key = key;
        style->image_color = image;
        style->inside_image_color = Color::Hex(0x0000FF);
        style->colored_image_color = Color::Hex(0x00FF00);
        style->text_color = text;
        return style;
    }
    // The style that this saved key leads to, and what is saved afterwards.
    std::string Load(const char* key) {
        if (key)
            saves->data->strings.Set("style_type", key);
        manager->Load();
        return shared->Value()->key + " " + saves->data->strings.Get("style_type", "nothing");
    }

    StyleType *paper, *slate;
    SharedStyleType* shared;
    UserDataPersistentContainer* saves;
    Ref<StyleManager> manager;
};

TEST_F(StylesTest, KeepThePlayersChoice) {
    EXPECT_EQ(Load(nullptr), "paper nothing") << "the player has chosen nothing";
    EXPECT_EQ(Load("slate"), "slate slate");
    // The default is shown, but the unknown key stays in the data instead of being overwritten by
    // "paper".
    EXPECT_EQ(Load("gone"), "paper gone");
    EXPECT_EQ(Complaints(), "StyleTypeManager: No StyleType found for key 'gone', using default style type.");
    // The manager listens to the shared style, so a choice is saved without a call to it.
    shared->SetValue(slate);
    EXPECT_EQ(saves->data->strings.Get("style_type"), "slate");
}

TEST_F(StylesTest, PaintWhatFollowsThem) {
    Load(nullptr);
    Rectangle& screen = ScreenCanvas::New("Screen");
    Image& card = screen.New("Card").Add<Image>();
    Label& text = screen.New("Text").Add<Label>();
    // Keeps the controllers inactive until each has its shared style.
    screen.object().SetActive(false);
    auto& ground = card.object().Add<BackgroundStyleController>();
    ground._image = card;
    auto& ink = text.object().Add<TextStyleController>();
    ground._shared_style_type = ink._shared_style_type = shared;
    screen.object().SetActive(true);
    EXPECT_EQ(text.color(), Color()) << "the style is not there yet";
    // The shared style has held paper since Load, but the controllers wait for this state before
    // they paint for the first time.
    shared->execution_state_to_load->Complete("test");
    EXPECT_EQ(card.color(), paper->image_color);
    shared->SetValue(slate);
    EXPECT_EQ(text.color(), slate->text_color);

    // A changed flag shows only after UpdateColor. With both flags set, the coloured one wins over
    // the inside one.
    ground._is_inside = true;
    ground.UpdateColor();
    EXPECT_EQ(card.color(), slate->inside_image_color);
    ground._is_colored = true;
    ground.UpdateColor();
    EXPECT_EQ(card.color(), slate->colored_image_color);

    // Text that got its colour from elsewhere no longer follows the style, or a warning in red
    // would be painted over at the next change.
    text.SetColor(Look::kRed);
    shared->SetValue(paper);
    EXPECT_EQ(text.color(), Color(Look::kRed)) << "that is somebody else's affair";
}

TEST_F(StylesTest, APriceThatWasRedBeforeIsRedInTheNewOne) {
    Load(nullptr);
    Rectangle& screen = ScreenCanvas::New("Screen");
    auto& price = screen.Add<CurrencyCostPairingUI>();
    price._icon = screen.New("Icon").Add<Image>();
    price._rich_text = screen.New("Amount").Add<Label>();
    price._insufficient_cost_color = Look::kRedText;
    // The same label goes through both styles. It is already red when the second one comes, yet
    // UpdateColor has to choose the red again: on_light for paper, on_dark for slate.
    for (StyleType* style : {paper, slate}) {
        shared->SetValue(style);
        // False means that the price can't be paid, which asks for the insufficient colour.
        price.UpdateColor(false);
        EXPECT_EQ(price._rich_text->color(), style == paper ? Look::kRedText.on_light : Look::kRedText.on_dark);
    }
}

TEST_F(StylesTest, AreChosenFromPictures) {
    // The template is static and made once, so a captured pointer would stay that of the first
    // run. Its function reads this static pointer instead, which is set anew each time.
    static SharedStyleType* style;
    style = shared;
    static const Template kOption("Option", [](SceneObject& object) {
        auto& option = object.Add<StyleTypeOptionPanel>();
        Rectangle& place = object.Add<Button>().rectangle().SetSize({200, 200});
        option._button = object.Get<Button>();
        option._image = place.New("Card").Add<Image>();
        option._image_button = place.New("Button").Add<Image>();
        option._text_main = place.New("Text").Add<Label>();
        option._highlight = place.New("Chosen").object();
        option._shared_style_type = style;
    });
    Load(nullptr);
    Rectangle& screen = ScreenCanvas::New("Screen").AsRow();
    auto& styles = screen.Add<StyleTypePanel>();
    styles._pooler_ui = screen.Add<ObjectPoolerUI>();
    // The pool needs its template and the parent for new options before the panel asks for them in
    // the next frame.
    styles._pooler_ui->Setup(&kOption, &screen.object());
    styles._style_types = {paper, slate};
    RunFrame();
    const auto& options = styles._pooler_ui->GetActive();
    // Stops the test here if an option is absent, since options[1] is used below. The options
    // stand in the order of _style_types, so that one is slate.
    ASSERT_EQ(options.size(), 2u);
    Tap(*options[1]);
    EXPECT_EQ(shared->Value(), slate);
    EXPECT_EQ(saves->data->strings.Get("style_type"), "slate");
    EXPECT_FALSE(options[0]->FindBelow("Chosen")->active());
    EXPECT_TRUE(options[1]->FindBelow("Chosen")->active());
}

}  // namespace
