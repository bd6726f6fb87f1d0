/*
 * Builds the widgets for levels, values and prices, and hands their parts to the components that
 * fill them in; that is why most texts start empty. Single and Line fill the same component,
 * IdleButton, and share AddUpgradeButton, whose result Line then alters for its lower button. Some
 * parts are looked up again by name, such as "Word" and "Icon", so these names must match the ones
 * they were made with.
 */
#include "scenes/kit/upgrades.h"

#include "scenes/kit/look.h"
#include "scenes/shared/screens.h"
#include "texts/rules.h"

namespace {

constexpr float kButtonHeight = 136;
constexpr Look::Ink kGain{Color::Hex(0x4E8A35), Color::Hex(0xA9DB8A)};

struct LevelBar {
    Image& fill;
    Label& text;
};
LevelBar AddLevelBar(Rectangle& place) {
    // A braced list is evaluated from left to right, so the bar is made before the text and lies
    // under it.
    return {Look::BarUnderText(place), Look::Text(place.New("Text").Fill({24, 0}), "", Look::kSmall, Spot::kCenter)};
}

// The dash at the top level is no gain, and is not green.
class GainInk : public Component {
public:
    Ref<Label> _label;

private:
    // Looks at the text and the style afresh each time, so a new gain or another style shows
    // without anyone telling it. The label is used unchecked, so it must be set as soon as the
    // component is added, as AddGain does.
    void LateUpdate() override {
        _label->SetColor((_label->text() == "--" ? Look::kPaleText : kGain).In(*shared_style_type->Value()));
    }
};

Label& AddGain(Rectangle& place) {
    Label& label = Look::InkedText(place, "", kGain);
    place.Add<GainInk>()._label = label;
    return label;
}

CombinedSubIdleButton& AddSkillRow(Rectangle& place) {
    auto& row = place.Add<CombinedSubIdleButton>();
    Look::Row(place).SetHeight(76).AsRow(16, {24, 0});
    row._tooltip_button = place.Add<HoldButton>();
    row._icon_image = Look::Icon(place.New("Icon").SetSize({52, 52}), "icon_star");
    row._value_label_text = Look::DimText(place.New("Name"), "", Look::kBody);
    row._value_label_text->SetOneLine(true);
    row._value_curr_text = Look::Text(place.New("Value").Fit(), "", Look::kName);
    row._value_diff_text = AddGain(place.New("Gain").Fit());
    return row;
}

// Sets the button, the price and both images of an IdleButton. The button must be stored before
// the ink is set, because the function that picks the ink reads it from there.
void AddUpgradeButton(IdleButton& single, Rectangle& place) {
    auto [button, price] = Upgrades::WordAndPrice(place, td_level_up, Look::kPrice);
    single._button = button;
    single._cost_text = price;
    StyleController& ink = Look::SetInkOf(button, [&single] {
        // Plum if it can be pressed; if not, red when there is a price, and the plain text colour
        // when there is none.
        return single._button->interactable() ? Look::kPlum : single.has_price() ? Look::kRedText : Look::kText;
    });
    // Whether there is a price can change while the style stays the same, so the colour is also
    // renewed with the details.
    single.on_details_updated.Add(&ink, &StyleController::UpdateColor);
    // The disc is put beside the price, on the face of the button, so it sinks along with it.
    Rectangle& disc = price.rectangle().parent()->New("Disc").At(Spot::kRight, {92, 92}, {24, 0});
    single._button_image = Look::Icon(disc, "round");
    Look::Icon(disc.New("Done").Fill(14), "tick");  // white on white, until the disc turns green
    single._currency_image = Look::Icon(disc.New("Currency").Fill(12), "icon_lumen");
}

}  // namespace

Upgrades::PriceButton Upgrades::WordAndPrice(Rectangle& place, const Look::Words& word, Look::ButtonKind kind) {
    Button& button = Look::Button(place, "", kind);
    // The button's own label, made empty, becomes the price. It has to be fetched before the word
    // is added, while it is the only label there.
    Label& price = Look::LabelOf(button);
    // In a button 136 high the price takes 52 to 128 from the top and the word 10 to 58; their
    // boxes overlap by 6.
    price.rectangle().Fill({20, 52, 20, 8});
    Label& above = Look::TextOn(button, price.rectangle().parent()->New("Word").AlongTop(48, {20, 10, 20, 0}), word,
                                [&button, kind]() -> Look::Ink {
                                    if (kind != Look::kSecond && button.interactable())
                                        return Look::kPlum;
                                    return Look::kText;
                                });
    above.SetOneLine(true);
    if (kind == Look::kMain) {  // on amber, the sparkle of lumen can't be seen
        Rectangle& place = price.rectangle().parent()->New("Ground").At(Spot::kBottom, {300, 60}, {0, 15});
        // Made last but moved to the front of the list, so that it lies behind the word and the
        // price.
        place.object().SetSiblingIndex(0);
        Look::Icon(place, "round", Look::kCard);
    }
    return {button, price};
}

SceneObject& Upgrades::Cover(Rectangle& place, Ref<Label>& reason) {
    Look::Row(place).AsRow(20, {32, 0}, Spot::kCenter);
    Look::Icon(place.New("Lock").SetSize({64, 64}), "icon_locked");
    reason = Look::Text(place.New("Reason"), "");
    place.object().SetActive(false);
    return place.object();
}

IdleButton& Upgrades::Single(Rectangle& place) {
    auto& single = place.Add<IdleButton>();
    Rectangle& values = Look::Row(place.New("Values").AlongTop(92)).AsRow(10, {28, 0});
    single._value_label_text = Look::DimText(values.New("Name"), "", Look::kBody);
    single._value_label_text->SetOneLine(true);
    single._value_curr_text = Look::Text(values.New("Value").Fit(), "", Look::kName);
    single._units_text = Look::Text(values.New("Unit").Fit(), "", Look::kName);
    single._value_diff_text = AddGain(values.New("Gain").Fit());
    single._bonus_text = AddGain(values.New("Bonus").Fit());

    // The values end at 92, so 124 leaves a gap of 32 above the bar. Of 324 in all, the bar ends
    // at 156 and the button starts at 188.
    auto [fill, level] = AddLevelBar(place.New("Level").AlongTop(32, {0, 124, 0, 0}));
    single._fill_image = fill;
    single._value_curr_level_text = level;
    level.object().SetActive(false);  // the bar says it without the tier's number

    AddUpgradeButton(single, place.New("Upgrade").AlongBottom(kButtonHeight));
    single._unlock_warning =
        Cover(place.New("Locked").AlongBottom(kButtonHeight + 8, {0, -8}), single._unlock_warning_text);
    return single;
}

IdleButton& Upgrades::Line(Rectangle& place) {
    auto& line = place.Add<IdleButton>();
    // Of 165, 12 stay free below and the row has 153. The values take 4 to 60, the description 56
    // to 133, and the bar 133 to 145. The 300 kept free on the right are the button's 264, its
    // margin of 16 and a gap of 20.
    Rectangle& row = Look::Row(place.New("Row").Fill({0, 0, 0, 12}));
    Rectangle& values = row.New("Values").AlongTop(56, {24, 4, 300, 0}).AsRow(8);
    line._value_label_text = Look::Text(values.New("Name"), "");
    line._value_label_text->SetOneLine(true);
    line._value_curr_text = Look::Text(values.New("Value").Fit(), "", Look::kSmall);
    line._units_text = Look::Text(values.New("Unit").Fit(), "", Look::kSmall);
    line._value_diff_text = AddGain(values.New("Gain").Fit());
    line._value_diff_text->SetFontSize(Look::kSmall);
    line._description_text = Look::DimText(row.New("About").Fill({24, 56, 300, 20}), "", 28, Spot::kTopLeft);
    line._fill_image = Look::Bar(row.New("Level").AlongBottom(12, {24, 0, 300, 8}));

    AddUpgradeButton(line, row.New("Upgrade").At(Spot::kTopRight, {264, 120}, {16, 12}));
    // This button is 120 high and shows the price alone, so the word goes and the price gets the
    // full height.
    Destroy(&Look::Part(*line._button, "Word"));
    line._currency_image->rectangle().Fill(16);
    // 116 is the disc's width of 92 and its margin of 24, so the price ends where the disc begins.
    line._cost_text->rectangle().Fill({12, 0, 116, 0});
    return line;
}

CombinedIdleButton& Upgrades::Combined(Rectangle& place, int rows) {
    auto& combined = place.Add<CombinedIdleButton>();
    // CombinedHeight counts on these sizes: the bar's 56, a gap of 16 and the buttons' 136 make
    // 208, and each skill adds 76 and a gap of 16, which is 92. Two skills give 392. Change one
    // and the other must follow.
    place.AsColumn(16).FitHeight();
    auto [fill, level] = AddLevelBar(place.New("Level").SetHeight(56));
    combined._fill_image = fill;
    combined._value_curr_level_text = level;

    for (int row = 0; row < rows; ++row)
        combined._sub_idle_buttons.push_back(AddSkillRow(place.New("Skill")));

    Rectangle& buttons = place.New("Buttons").SetHeight(kButtonHeight).AsRow(24);
    auto [all, price_of_all] = WordAndPrice(buttons.New("Upgrade all"), td_level_up_all, Look::kSecond);
    combined._button_max = all;
    combined._cost_max_text = price_of_all;
    auto [one, price] = WordAndPrice(buttons.New("Upgrade"), td_level_up, Look::kMain);
    combined._button = one;
    combined._cost_text = price;
    combined._insufficient_cost_color = Look::kRedText.on_light;
    // Standing free keeps the cover out of the row, so it lies over both buttons instead of
    // becoming a third one beside them.
    combined._overlay = Cover(buttons.New("Held back").StandFree().Fill({0, 0, 0, -8}), combined._overlay_text);
    return combined;
}

CurrencyCostPairingUI& Upgrades::Price(Rectangle& place) {
    auto& price = place.Add<CurrencyCostPairingUI>();
    price._rich_text = Look::Badge(place, "", Look::kSand, "icon_lumen");
    // Badge makes a part called "Icon" only if it is given an icon, as it is here.
    price._icon = Look::Part<Image>(place, "Icon");
    price._default_text_color = Look::kText;
    price._insufficient_cost_color = Look::kRedText;
    return price;
}

XPSystemUIBar& Upgrades::Experience(Rectangle& place) {
    auto& bar = place.Add<XPSystemUIBar>();
    bar._fill_image = Look::BarUnderText(place, Look::kGreen);
    bar._level_text = Look::Text(place.New("Level").Fill({24, 0}), "", Look::kSmall);
    bar._xp_text = Look::Text(place.New("Share").Fill({24, 0}), "", Look::kSmall, Spot::kRight);
    return bar;
}
