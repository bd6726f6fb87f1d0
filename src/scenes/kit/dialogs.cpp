/*
 * Builds three dialogs, each a card on a scrim that covers the screen: one to choose an amount,
 * one to type a text and one that tells of a new tier. Ask makes the scrim, the dialog component
 * and the empty card, and each function then fills the card from top to bottom and hands the parts
 * to its dialog. The callers must connect the returned dialogs to whatever opens them.
 */
#include "scenes/kit/dialogs.h"

#include "engine/canvas/layout.h"
#include "scenes/kit/pieces.h"
#include "texts/common.h"
#include "ui/panels/input_dialogs.h"
#include "ui/panels/tier_up_panel.h"

namespace {

// A card in the middle of a darkened screen.
template <class Dialog>
Dialog& Ask(Rectangle& screen, const char* name, Rectangle*& card) {
    // Dialog and panel sit on the scrim and not on the card, so the darkness comes and goes with
    // the dialog.
    Rectangle& place = Look::Scrim(screen.New(name));
    auto& dialog = place.Add<Dialog>();
    dialog._canvas_group_controller = Pieces::Panel(place);
    // The height of 0 is only a start: FitHeight lets the card grow with the column inside it. The
    // card goes back through the reference, since the return value is the dialog.
    card = &Look::Modal(place.New("Card").At(Spot::kCenter, {900, 0})).FitHeight().AsColumn(28, 56);
    return dialog;
}

Button& AddClose(Rectangle& card) {
    // Standing free takes the button out of the card's column. Otherwise it would become a row of
    // its own and push the others down.
    return Look::RoundButton(card.New("Close").StandFree().At(Spot::kTopRight, {104, 104}, {28, 28}), "close");
}

}  // namespace

AmountSelectorPanel& Dialogs::AddAmountSelector(Rectangle& screen, SharedFloat* amount) {
    Rectangle* card;
    auto& dialog = Ask<AmountSelectorPanel>(screen, "Amount", card);
    dialog._amount_selected = amount;
    // Moved up by half its height of 232, the picture has its middle on the card's upper edge.
    dialog._icon = Look::Disc(card->New("Picture").StandFree().At(Spot::kTop, {232, 232}, {0, -116}), "icon_lumen");
    // The picture hangs 116 into the card, so a top padding of 140 leaves 24 between it and the
    // title.
    card->object().Get<Layout>()->SetPadding({56, 140, 56, 56});
    dialog._title_text = Look::Text(card->New("Title").FitHeight(), "", Look::kTitle, Spot::kCenter);
    dialog._subtext = Look::DimText(card->New("Subtext").FitHeight(), "", Look::kBody, Spot::kCenter);
    dialog._count_text = Look::Text(card->New("Count").SetHeight(100), "", 76, Spot::kCenter);
    dialog._count_text->object().SetActive(false);  // the field says it, as all other amounts are written

    Rectangle& ends = card->New("Ends").SetHeight(112).AsRow(24);
    dialog._min_button = Look::Button(ends.New("Min").SetSize({170, 104}), td_min, Look::kSecond);
    dialog._input_field = Look::Field(ends.New("Number").SetHeight(104));
    dialog._input_field->label().SetAlign(Spot::kCenter);
    dialog._max_button = Look::Button(ends.New("Max").SetSize({170, 104}), td_max, Look::kSecond);

    Rectangle& slide = card->New("Slide").SetHeight(104).New("Slider").Fill({40, 0});
    auto& slider = slide.Add<SharedFloatSlider>();
    slider._slider = Look::Slider(slide);
    // The shared value is a float, but the slider moves it in whole steps.
    slider._slider->SetWhole(true);
    // Dialog and slider work on the same shared amount, and that keeps them in step.
    slider._shared_float = amount;
    dialog._shared_float_slider = slider;

    dialog._confirm_button = Look::Button(card->New("Confirm").SetHeight(120), "");
    // The button starts without words; its label is handed over so that the dialog can write them.
    dialog._button_text = Look::LabelOf(*dialog._confirm_button);
    AddClose(*card).on_click.Wire(&dialog, &AmountSelectorPanel::Hide);
    return dialog;
}

TextInputPanel& Dialogs::AddTextInput(Rectangle& screen) {
    Rectangle* card;
    // This dialog gets no close button, only the one that confirms.
    auto& dialog = Ask<TextInputPanel>(screen, "Text", card);
    dialog._input_field = Look::Field(card->New("Field").SetHeight(112));
    dialog._confirm_button = Look::Button(card->New("Confirm").SetHeight(120), td_ok);
    return dialog;
}

TierUpInfoPanel& Dialogs::AddTierUp(Rectangle& screen) {
    Rectangle* card;
    auto& dialog = Ask<TierUpInfoPanel>(screen, "Tier", card);
    dialog._tier_text = Look::Text(card->New("Tier").FitHeight(), "", Look::kTitle, Spot::kCenter);
    // Adds a row with a fixed name and an empty value, and returns the value's label for the
    // dialog to fill. The value is as wide as its text.
    auto line = [&](const TextName& name) {
        Rectangle& row = Look::Row(card->New(Look::Words(name).Name()).SetHeight(104)).AsRow(18, {32, 0});
        Look::DimText(row.New("Name"), name, Look::kBody);
        return &Look::Text(row.New("Value").Fit(), "", Look::kName);
    };
    dialog._gold_earned_text = line(td_tier_earned);
    dialog._gold_bonus_text = line(td_tier_bonus);
    dialog._gold_cap_text = line(td_tier_together);
    // The whole card is the button, so a tap anywhere on it counts.
    dialog._button = card->Add<Button>();
    return dialog;
}
