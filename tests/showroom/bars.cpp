/*
 * Builds the bars and cards that frame the showroom's screens, out of the shared pieces in Look.
 * The functions are independent of each other: each hangs named rectangles under the screen it is
 * given and leaves them to the canvas. The amounts shown are fixed samples tied to no economy, so
 * a text and the bar beside it have to be changed together. Only the boost's ring moves, by an
 * endless tween.
 */
#include "showroom/bars.h"

#include "engine/canvas/canvas_tweens.h"
#include "scenes/kit/look.h"

void AddTopBar(Rectangle& screen) {
    Rectangle& bar = screen.New("Top bar").AlongTop(88, {20, 72, 28, 0});
    // The three pills stand 16 apart: 389 + 16 gives 405 for the gold, and 405 + 254 + 16 gives
    // 675 for the gems. A new width shifts all that follow.
    Rectangle& lumen = bar.New("Lumen").At(Spot::kLeft, {389, 88});
    Label& amount = Look::Pill(lumen, "icon_lumen", "12.4K<color=#705A79><size=34> / 20K</size></color>");
    amount.rectangle().Fill({112, 0, 20, 18});
    // 12.4K of 20K is 0.62.
    Look::Bar(lumen.New("Bar").AlongBottom(16, {112, 0, 28, 14})).SetFill(0.62f);
    Look::Pill(bar.New("Gold").At(Spot::kLeft, {254, 88}, {405, 0}), "icon_gold", "860");
    Look::Pill(bar.New("Gems").At(Spot::kLeft, {230, 88}, {675, 0}), "icon_gempile", "45");
    Look::Disc(bar.New("Settings").At(Spot::kRight, {104, 104}), "icon_settings");
}

void AddTasks(Rectangle& screen) {
    Rectangle& quest = Look::Card(screen.New("Quest").At(Spot::kTopLeft, {640, 136}, {28, 196}));
    Look::Picture(quest.New("Picture").At(Spot::kLeft, {100, 100}, {18, 0}), "tulip_1", Look::kSand);
    Look::Text(quest.New("Name").AlongTop(60, {138, 20, 28, 0}), "Grow ripe tulips", Look::kBody);
    // Lies on the same strip as the name and is set to the right, so a long name would run into
    // it.
    Look::Text(quest.New("Count").AlongTop(60, {138, 20, 28, 0}), "3/5", Look::kBody, Spot::kRight);
    Look::Bar(quest.New("Progress").AlongBottom(28, {138, 0, 28, 26})).SetFill(0.6f);

    Rectangle& boost = screen.New("Boost").At(Spot::kTopRight, {132, 132}, {28, 196});
    Look::Icon(boost.New("Ground"), "pill");
    Look::Icon(boost.New("Track"), "round_line", Look::kEdge);
    Image& left = Look::Icon(boost.New("Left"), "round_line", Look::kAmber);
    left.SetFillsAround(true);
    // Empties the ring evenly within a minute and then starts over.
    Tweens::Fill(left, 0, 60).Eased(Ease::kLinear).Loops(kEndless);
    Look::Icon(boost.New("Icon").Fill(26), "icon_boost");
    // Half its height of 52 hangs below the boost, by the offset of -26.
    Rectangle& factor = boost.New("Factor").At(Spot::kBottom, {112, 52}, {0, -26});
    Look::Icon(factor, "round", Look::kText);
    Look::Text(factor.New("Text"), "x2", Look::kSmall, Spot::kCenter).SetColor(Look::kCream);
}

Rectangle& AddBottomBar(Rectangle& screen, std::string_view open) {
    Rectangle& bar = Look::Card(screen.New("Menu").AlongBottom(200, {28, 0, 28, 56})).AsRow(4, {14, 10, 14, 20});
    struct {
        const char *name, *icon, *count;
    } fields[] = {{"Bag", "icon_bag", nullptr},
                  {"Build", "icon_build", "2"},
                  {"Journal", "icon_journal", nullptr},
                  {"Quests", "icon_quests", "1"},
                  {"Worlds", "icon_worlds", nullptr}};
    for (auto [name, icon, count] : fields) {
        Rectangle& field = bar.New(name);
        Look::MenuButton(field, name, icon).SetSelected(name == open);
        // The open field goes without its count, as does one with none to show. With the default,
        // an empty name, no field is selected and both counts appear.
        if (count && name != open)
            Look::Count(field.New("Count").At(Spot::kTop, {44, 44}, {50, 4}), count);
    }
    return bar;
}
