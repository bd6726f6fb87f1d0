// What lies over the garden in every world: the counters, the menu bar, and the panels between them.
//
//     Hud::Panel quests = hud.AddPanel(td_quests);
//     AddQuest(quests.list.rows, …);
//     hud.AddField(Hud::kQuests, td_quests, "icon_quests", quests.controller);
//     hud.AppearAt("t_gift", gifts_button);
#pragma once

#include <functional>
#include <map>
#include <vector>

#include "scenes/kit/menus.h"

class Camera;

class Hud {
public:
    explicit Hud(SceneObject& world);

    // A list that comes up over the darkened garden. Another panel, its button or a tap beside it close it again.
    struct Panel {
        CanvasGroupController& controller;
        Look::Panel list;
    };
    Panel AddPanel(const Look::Words& title);

    // A card over all else, which has to be closed first. Its title is 140 high.
    struct Dialog {
        CanvasGroupController& controller;
        Rectangle& card;
        Label& title;
        Button& close;
    };
    // One whose content comes and goes hangs at the bottom, so that the buttons at its foot keep their place.
    Dialog AddDialog(const Look::Words& title, float height, Vec2 spot = Spot::kCenter);
    // For a dialog that asks for gems: over its scrim, where they also stand in the garden. A new player has never seen
    // them before.
    Rectangle& AddGemsTo(CanvasGroupController& dialog);

    // A card in the place of the menu bar, about something that was tapped. The garden stays bright and within reach;
    // another panel or a tap on nothing closes it. Its button is in the upper right corner, and wired to nothing.
    struct Sheet {
        CanvasGroupController& controller;
        Rectangle& card;
        Button& close;
    };
    Sheet AddSheet(std::string name, float height);

    // The menu bar is there as soon as it has a field. They stand in this order, whoever adds them first.
    enum Field { kBag, kBuild, kJournal, kQuests, kWorlds };
    MenuBarButton& AddField(Field field, const Look::Words& name, std::string_view icon, CanvasGroupController& panel);
    // The panel of a field that has tabs. Whoever asks first makes both.
    struct Tabs {
        CanvasGroupController& controller;
        Menus::Tabs tabs;
        Rectangle* field = nullptr;  // in the menu bar
        // Its controller is that of the tab; its button closes the whole panel.
        Panel AddList(const Look::Words& title, std::string_view icon);
    };
    Tabs AddTabs(const Look::Words& name);  // without a field
    Tabs& TabsOf(Field field, const Look::Words& name, std::string_view icon);
    // In the drawer over the left end of the menu bar. It comes with the drawer, or with a later step of the tutorial.
    Button& AddToMore(const Look::Words& name, std::string_view icon, std::string_view step = {});
    // At the right edge, from the top down: a place of 132 x 132 for something round.
    Rectangle& AddToRightColumn(std::string name, std::string_view step = {});
    // For entries that come and go: it takes no room while they sleep.
    Rectangle& AddGroupToRightColumn(std::string name);
    // Turns a rectangle in such a group into an entry, and gives the place in it.
    static Rectangle& MakeEntry(Rectangle& entry);
    Rectangle& lumen_counter() const;
    Rectangle& gem_counter() const;
    // The wheel in the upper corner.
    void SetSettings(CanvasGroupController& panel);

    // A new player gets the entry when this step of the tutorial comes; until then it takes no room among others. In a
    // world without the step it is always there. Counters, fields and the drawer have their steps already.
    static void AppearAt(std::string_view step, Rectangle& entry);
    // The step's arrow points at it: "<step>_arrow" in the designer's data.
    static void PointAt(std::string_view step, Rectangle& entry);
    // But not while what the entry opens is open, or the arrow would lie over it.
    static void PointUntilOpen(std::string_view step, Rectangle& entry, CanvasGroupController& opened);

    // Gives a question for later: is a panel, a sheet or a dialog open?
    std::function<bool()> IsAnythingOpen() const;

    // What is earned in the garden flies to the counter of lumen.
    void AddCurrencyFlights(Camera& camera);

    // The whole screen, over the buttons around the garden: for what points at things in it.
    Rectangle& over_garden() const { return over_garden_; }
    // The room between the counters and the menu bar, below the panels: for buttons and signs at its edges.
    Rectangle& around_garden() const { return around_garden_; }
    // The same room, for what stands so low that it would peep over a sheet: it goes while one is open.
    Rectangle& in_place_of_sheets() const { return in_place_of_sheets_; }
    // A column at the left: the quest card, and small pills below it. Rings of tools lie over it.
    Rectangle& under_counters() const { return under_counters_; }
    // The whole screen, above the panels.
    Rectangle& dialogs() const { return dialogs_; }
    // The whole screen, just below the panels: for the tutorial, which never gets in their way.
    Rectangle& below_panels() const { return below_panels_; }
    // The menu bar and all around the garden, which make way while the player picks or places something.
    const std::vector<CanvasGroupController*>& controls() const { return controls_; }

private:
    void AddCounters();
    Rectangle& AddControls(std::string name);
    Rectangle& AddBehindPanels(std::string name);
    std::pair<CanvasGroupController&, Rectangle&> AddPanelCard(std::string name);

    std::vector<CanvasGroupController*> controls_;
    std::vector<CanvasGroup*> behind_panels_;
    Rectangle &screen_, &under_counters_, &around_garden_, &in_place_of_sheets_, &over_garden_, &below_panels_,
        &panels_, &bottom_, &sheets_, &top_, &dialogs_;
    Rectangle *menu_ = nullptr, *more_ = nullptr, *right_column_ = nullptr;
    std::vector<Field> fields_;
    std::map<Field, Tabs> tabs_;
};
