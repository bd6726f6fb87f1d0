/*
 * Shows the chosen option and, when opened, builds a list on a screen canvas of its own with a
 * high order. A button that fills this canvas closes the list; a tap on an option goes through
 * Choose(), which closes it and then sets the index. list_ is both the handle of that canvas and
 * the sign that it is open, so Open() and Close() can be called at any time.
 */
#include "engine/canvas/dropdown.h"

#include <algorithm>

#include "engine/canvas/button.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/label.h"
#include "engine/canvas/layout.h"
#include "engine/canvas/scroll_view.h"

namespace {

constexpr int kOverAll = 1000;
constexpr float kOptionHeight = 104, kGap = 8, kPadding = 20, kDistance = 16;
constexpr int kMostInView = 7;

}  // namespace

Dropdown::Dropdown() {
    label_ = rectangle().New("Chosen").Fill({36, 0, 100, 0}).Add<Label>();
    label_->SetOneLine(true);
}

void Dropdown::SetOptions(std::vector<std::string> options) {
    // The options of an open list carry indices into the old vector, so it has to go first. The
    // first new option is chosen without on_change.
    Close();
    options_ = std::move(options);
    index_ = options_.empty() ? -1 : 0;
    Show();
}

void Dropdown::SetIndex(int index) {
    // Anything out of range means that nothing is chosen: the label is empty and listeners get -1.
    if (index < 0 || index >= int(options_.size()))
        index = -1;
    if (index == index_)
        return;
    index_ = index;
    Show();
    on_change(index);
}

void Dropdown::Show() {
    label_->SetText(index_ >= 0 ? options_[size_t(index_)] : "");
}

void Dropdown::Open() {
    if (list_ || options_.empty())
        return;
    Rectangle& screen = ScreenCanvas::New("Options", nullptr, kOverAll);
    list_ = screen.object();
    // The new canvas has no parent from which it could learn the direction of writing.
    if (auto* canvas = object().GetAbove<ScreenCanvas>())
        screen.object().Get<ScreenCanvas>()->SetMirrored(canvas->mirrored());
    SetSelected(true);
    screen.Add<Button>().on_click.Add(this, &Dropdown::Close);  // whatever else is touched

    auto on_screen = [&](Vec2 corner) { return screen.FromPointer(rectangle().ToPointer(corner)) - screen.rect().min; };
    const Vec2 low = on_screen(rectangle().rect().min), high = on_screen(rectangle().rect().max);
    const float in_view = float(std::min(int(options_.size()), kMostInView));
    // Ten options still make a list for seven: 7 * 112 - 8 + 40 = 816 units high.
    const Vec2 size(high.x - low.x, in_view * (kOptionHeight + kGap) - kGap + 2 * kPadding);
    float bottom = low.y - kDistance - size.y;
    // No room below: it goes above, but not past the upper edge. With low.y = 500 and a height of
    // 816, the bottom would be at -332.
    if (bottom < kDistance)
        bottom = std::min(high.y + kDistance, screen.height() - kDistance - size.y);
    Rectangle& list = screen.New("List").At(Spot::kBottomLeft, size, {low.x, bottom});
    list.Add<Image>().SetSprite(list_sprite);

    auto& view = list.New("View").Fill(kPadding).Add<ScrollView>();
    view.content().AsColumn(kGap);
    for (int i = 0; i < int(options_.size()); ++i) {
        const std::string& text = options_[size_t(i)];
        auto& option = view.content().New(text).SetHeight(kOptionHeight).Add<Button>();
        option.SetSprite(i == index_ ? chosen_sprite : option_sprite);
        option.on_click.Add(this, [this, i] { Choose(i); });
        auto& label = option.rectangle().New("Text").Fill({16, 0}).Add<Label>();
        label.SetText(text, label_->right_to_left());
        label.SetFontSize(label_->font_size());
        label.SetFont(label_->font());
        label.SetColor(label_->color());
        label.SetOneLine(true);
    }
    on_open(list);
    // The heights below are right only once the new rows are laid out.
    Layout::UpdateAll();
    const float hidden = view.content().height() - view.viewport().height();
    // 1 is the top. Of ten options, 1112 units high in a view of 776, 336 are hidden; index 1
    // gives 1 - 112 / 336, which puts that option at the upper edge.
    if (hidden > 0)
        view.SetVerticalPosition(1 - float(std::max(index_, 0)) * (kOptionHeight + kGap) / hidden);
}

void Dropdown::Choose(int index) {
    // Closed first, so listeners of on_change find no open list. Choosing the same option again
    // only closes it.
    Close();
    SetIndex(index);
}

void Dropdown::Close() {
    if (!list_)
        return;
    Destroy(list_);
    list_ = nullptr;
    SetSelected(false);
}

void Dropdown::Disabled() {
    Widget::Disabled();
    Close();
}
