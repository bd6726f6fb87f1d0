/*
 * Builds the showroom's pages and bottom bar, and keeps at most one page open. New makes a page
 * and a bar button from each line of a table and stores both under the page's name. The bar
 * buttons call Toggle, the close buttons call Open with an empty name, and Open does the
 * switching, with open_ as the record of what stands open.
 */
#include "showroom/pages.h"

#include "engine/canvas/canvas.h"
#include "engine/canvas/canvas_tweens.h"
#include "scenes/kit/look.h"
#include "ui/panels/panels.h"

Pages& Pages::New(SceneObject& scene, const std::string& open) {
    Rectangle& screen = ScreenCanvas::New("Screen", &scene);
    auto& pages = screen.Add<Pages>();
    Rectangle& room = screen.New("Pages");
    Rectangle& bar = Look::Card(screen.New("Menu").AlongBottom(200, {28, 0, 28, 56})).AsRow(4, {14, 10, 14, 20});
    struct {
        const char *name, *icon;
        Button& (*build)(Rectangle& page);
    } contents[] = {{"Rows", "icon_quests", ShowManyRows},
                    {"Widgets", "icon_build", ShowWidgets},
                    {"Texts", "icon_language", ShowTexts},
                    {"Cards", "icon_gift", ShowCards},
                    {"Device", "icon_phone", ShowDevice}};
    for (auto [name, icon, build] : contents) {
        Rectangle& page = room.New(name);
        page.Add<CanvasGroup>();
        auto& panel = page.Add<CanvasGroupController>();
        panel._start_active = name == open;
        panel._use_instant_on_awake = true;
        Look::Scrim(page.New("Scrim"));
        build(page.New("Panel").Fill({28, 212, 28, 288})).on_click.Wire(&pages, &Pages::Open, std::string());
        Button& button = Look::MenuButton(bar.New(name), name, icon);
        button.SetSelected(name == open);
        button.on_click.Wire(&pages, &Pages::Toggle, std::string(name));
        pages.pages_[name] = {panel, button};
    }
    // Set by hand, since the first page starts active through _start_active and not through Open.
    pages.open_ = open;
    return pages;
}

void Pages::Open(const std::string& name) {
    // open_ takes the new name while the old one is looked up. An empty name is no key in the map,
    // so then nothing closes.
    if (auto open = pages_.find(std::exchange(open_, name)); open != pages_.end()) {
        open->second.panel->SetActive(false);
        open->second.button->SetSelected(false);
    }
    auto next = pages_.find(name);
    if (next == pages_.end())
        return;
    next->second.panel->SetActive(true);
    next->second.button->SetSelected(true);
    Rectangle& card = *next->second.panel->object().FindBelow("Panel")->Get<Rectangle>();
    Tweens::KillAllOf(card.object());
    // 60 lower than New placed it (212 + 60 from the top, 288 - 60 from the bottom), so the slide
    // up by 60 ends where it belongs.
    card.Fill({28, 272, 28, 228});
    Tweens::AnchoredPosition(card, card.anchored_position() + Vec2(0, 60), 0.25).Eased(Ease::kOutCubic);
}
