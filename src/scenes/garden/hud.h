// What lies over the garden in every world: the counters, the menu bar, and the panels between them.
//
//     Hud::Panel quests = hud.AddPanel(td_quests);
//     AddQuest(quests.list.rows, …);
//     hud.AddField(td_quests, "icon_quests", quests.controller);
#pragma once

#include "scenes/kit/look.h"

class Camera;
class CanvasGroupController;
class SceneObject;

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
    };
    Dialog AddDialog(const Look::Words& title, float height);

    // In the menu bar, which is there as soon as it has one.
    void AddField(const Look::Words& name, std::string_view icon, CanvasGroupController& panel);
    // The wheel in the upper corner.
    void SetSettings(CanvasGroupController& panel);

    // What is earned in the garden flies to the counter of lumen.
    void AddCurrencyFlights(Camera& camera);

private:
    void AddCounters();

    Rectangle &screen_, &panels_, &top_, &dialogs_;
    Rectangle* menu_ = nullptr;
};
