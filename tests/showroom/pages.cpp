#include "showroom/pages.h"

#include "engine/canvas/canvas.h"
#include "engine/canvas/canvas_tweens.h"
#include "scenes/kit/look.h"
#include "showroom/bars.h"
#include "ui/panels/panels.h"

Pages& Pages::New(SceneObject& scene, const std::string& open) {
    Rectangle& screen = ScreenCanvas::New("Screen", &scene);
    auto& pages = screen.Add<Pages>();
    Rectangle& tasks = screen.New("Tasks");
    pages.tasks_ = tasks.Add<CanvasGroup>();
    AddTasks(tasks);
    Rectangle& room = screen.New("Pages");
    AddTopBar(screen);
    Rectangle& bar = AddBottomBar(screen, open);
    struct {
        const char* name;
        Button& (*build)(Rectangle& page);
    } contents[] = {{"Bag", ShowManyRows},
                    {"Build", ShowWidgets},
                    {"Journal", ShowTexts},
                    {"Quests", ShowCards},
                    {"Worlds", ShowDevice}};
    for (auto [name, build] : contents) {
        Rectangle& page = room.New(name);
        page.Add<CanvasGroup>();
        auto& panel = page.Add<CanvasGroupController>();
        panel._start_active = name == open;
        panel._use_instant_on_awake = true;
        Look::Scrim(page.New("Scrim"));
        build(page.New("Panel").Fill({28, 212, 28, 288})).on_click.Wire(&pages, &Pages::Open, std::string());
        auto& button = *bar.object().FindBelow(name)->Get<Button>();
        button.on_click.Wire(&pages, &Pages::Toggle, std::string(name));
        pages.pages_[name] = {panel, button};
    }
    pages.open_ = open;
    pages.tasks_->SetAlpha(open.empty());
    return pages;
}

void Pages::Open(const std::string& name) {
    if (auto open = pages_.find(std::exchange(open_, name)); open != pages_.end()) {
        open->second.panel->SetActive(false);
        open->second.button->SetSelected(false);
    }
    Tweens::Alpha(*tasks_, name.empty(), 0.25);
    auto next = pages_.find(name);
    if (next == pages_.end())
        return;
    next->second.panel->SetActive(true);
    next->second.button->SetSelected(true);
    Rectangle& card = *next->second.panel->object().FindBelow("Panel")->Get<Rectangle>();
    Tweens::KillAllOf(card.object());
    card.Fill({28, 272, 28, 228});
    Tweens::AnchoredPosition(card, card.anchored_position() + Vec2(0, 60), 0.25).Eased(Ease::kOutCubic);
}
