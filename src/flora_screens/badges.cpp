/*
 * Fills the small signs on the plant screens from sprites, names and counts. The label overloads
 * of Set all end in the one with colours, which resets the whole label, so rank and count have to
 * be put on after it. The maturity badge looks up its colour and word in a table, and the line and
 * rank badges share one way to show themselves and raise the same journal event, each with its own
 * entry as the payload.
 */
#include "flora_screens/badges.h"

#include <algorithm>

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "flora/kinds/catalogue.h"
#include "flora_screens/showing.h"
#include "ui/texts/translations.h"
#include "ui/widgets/buttons.h"

// --- A picture with a name

void FloraLabelWithBackground::Set(const Sprite* icon, std::string_view name, const Callback<>& on_click) {
    // With zero alpha, a label that is used again loses the tint of the kind it showed before.
    constexpr Color kClear{0, 0, 0, 0};
    Set(icon, name, kClear, kClear, on_click);
}

void FloraLabelWithBackground::Set(const Sprite* icon, std::string_view name, std::string_view rank,
                                   const Callback<>& on_click) {
    // The rank has to come second, because Set clears it.
    Set(icon, name, on_click);
    SetRank(rank);
}

void FloraLabelWithBackground::Set(const Sprite* icon, std::string_view name, const Color& background_color,
                                   const Color& highlight_color, const Callback<>& on_click) {
    Showing::Picture(_icon, icon, _is_blackout);
    Showing::Only(_icon, icon != nullptr);
    Showing::Only(_background, !_use_background_fill);
    Showing::Only(_background_fill, _use_background_fill);
    SetHighlightColor(highlight_color);
    SetBackgroundColor(background_color);
    // Blackout is read here and in SetRank at the moment of the call, so switching it later leaves
    // the old text standing until the next Set.
    Showing::Text(_label, _is_blackout ? "???" : name, _td_flora);
    ClearRank();
    ClearCount();
    SetupButton(on_click);
}

void FloraLabelWithBackground::SetAsEmpty() {
    Set(nullptr, "", {});
    Showing::Text(_label, "");
}

void FloraLabelWithBackground::SetRank(std::string_view rank) {
    Showing::Text(_rank, _is_blackout ? "" : rank);
}

void FloraLabelWithBackground::SetCount(int count) {
    // Without a label for the number, the section around it stays hidden, too.
    Showing::Only(_count_section, _count != nullptr);
    Showing::Text(_count, Format("{0}", count));
}

void FloraLabelWithBackground::ClearCount() {
    Showing::Only(_count_section, false);
    Showing::Text(_count, "");
}

void FloraLabelWithBackground::SetupButton(const Callback<>& on_click) {
    if (!_button)
        return;
    // Without an action the button is disabled and its earlier click handler isn't replaced; the
    // next Set with an action does both again.
    _button->SetEnabled(bool(on_click));
    if (on_click)
        SetClick(*_button, on_click);
}

void FloraLabelWithBackground::SetBackgroundColor(const Color& color) {
    Showing::Tint(_background, color);
    Showing::Tint(_background_fill, color);
}

void FloraLabelWithBackground::SetBackgroundFill(float fill_amount) {
    if (_use_background_fill && _background_fill)
        _background_fill->SetFill(fill_amount);
}

bool FloraLabelWithBackground::IsSetupForFlora(const FloraData* flora_data) const {
    // The sprite is the only trace of the kind that a label keeps, so two kinds with the same icon
    // count as the same here. The icon must have been set from the kind's own type.
    return _icon->sprite() == flora_data->flora_type->icon();
}

// --- Ripe or growing

void FloraMaturityBadge::Created() {
    // Another component may have filled the badge before it was created, and the defaults must not
    // overwrite that.
    if (!_setup)
        SetToDefaults();
}

void FloraMaturityBadge::SetToDefaults() {
    // The type of the second argument picks the overload: 0 is a count and shows the number, false
    // hides it.
    if (_default_show_count)
        SetFloraMaturityBadge(_default_maturity, 0);
    else
        SetFloraMaturityBadge(_default_maturity, false);
}

void FloraMaturityBadge::SetFloraMaturityBadge(FloraMaturity flora_maturity, int count) {
    // This sets the colour and the word with its colon and shows the number's label; only the
    // number is left to write. A count of 3 gives "Ripe: " in one label and "3" in the other.
    SetFloraMaturityBadge(flora_maturity, true);
    _count_text->SetText(Format("{0}", count));
}

void FloraMaturityBadge::SetFloraMaturityBadge(FloraMaturity flora_maturity, bool use_count) {
    auto info = std::ranges::find(_flora_maturity_info, flora_maturity, &FloraMaturityInfo::flora_maturity);
    // A maturity missing from the table leaves the badge as it was, and _setup isn't set by this
    // call.
    if (info == _flora_maturity_info.end()) {
        Log::Error(name() + " has no look for this maturity", this);
        return;
    }
    _badge_image->SetColor(info->color);
    Showing::Text(_label_text, TextOr(info->label) + (use_count ? ": " : ""), info->label);
    Showing::Only(_count_text, use_count);
    _setup = true;
}

void FloraMaturityBadge::ShowCounts(FloraMaturityBadge* matured_badge, FloraMaturityBadge* juvenile_badge, int all,
                                    int matured) {
    if (matured_badge)
        matured_badge->SetFloraMaturityBadge(FloraMaturity::Matured, matured);
    // The rest is still growing: of 5 plants with 2 matured, this badge shows 3. So all must
    // include the matured ones.
    if (juvenile_badge)
        juvenile_badge->SetFloraMaturityBadge(FloraMaturity::Juvenile, all - matured);
}

// --- Lines and ranks

void FloraJournalBadge::Show(const Sprite* icon, std::string_view text, const Color& color,
                             const Callback<>& on_click) {
    // A disabled badge passes an empty callback on, whatever the caller wanted to happen on a
    // click.
    _content->Setup(icon, text, _disable_button ? Callback<>() : on_click);
    _background_image->SetColor(color);
}

void FloraLineBadge::Setup(FloraLine* flora_line) {
    // The click reads this member when it happens, not when the badge is set up, so it opens the
    // line shown last.
    _flora_line = flora_line;
    Show(flora_line->icon, _use_dynamic_line_label ? flora_line->translated_name() : TextOr(_td_line),
         _use_dynamic_line_colors ? flora_line->color : _default_color,
         {this, [this] { OpenFloraJournalToEntry(_flora_line); }});
}

void FloraLineBadge::Setup(const FloraData* flora_data) {
    Setup(flora_data->line);
}

void FloraLineBadge::OpenFloraJournalToEntry(FloraLine* flora_line) {
    _open_flora_journal_to_entry->Raise(name(), flora_line);
}

void FloraRankBadge::Setup(FloraRank* flora_rank) {
    _flora_rank = flora_rank;
    Show(flora_rank->icon(), Format("{0} {1}", _td_rank->text, flora_rank->value()), _default_color,
         {this, [this] { OpenFloraJournalToEntry(_flora_rank); }});
}

void FloraRankBadge::Setup(const FloraData* flora_data) {
    Setup(flora_data->rank);
}

void FloraRankBadge::OpenFloraJournalToEntry(FloraRank* flora_rank) {
    _open_flora_journal_to_entry->Raise(name(), flora_rank);
}
