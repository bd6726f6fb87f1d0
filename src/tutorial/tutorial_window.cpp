/*
 * Draws the tutorial window with its terms and bounce, shows or hides other parts of the screen as
 * steps come, and lists the live steps for developers. The window only displays what its callers
 * hand it. The other two follow the tutorial by listening: one to the actions of its two steps,
 * the other to the manager's updates.
 */
#include "tutorial/tutorial_window.h"

#include "engine/canvas/canvas_tweens.h"
#include "input/external_data.h"
#include "persistence/execution_states.h"
#include "tutorial/tutorial_manager.h"
#include "ui/texts/translations.h"

// --- The window

void BounceImage::Swing(Rectangle& rect, Vec3 by) {
    _my_sequence.Complete();  // back to where it belongs
    // Read only once the old swing has ended. Taken in mid-swing, say 12 units out, it would leave
    // the rectangle 12 units off for good.
    const Vec3 home = rect.LocalPosition();
    Sequence swing;
    swing.Append(Tweens::LocalPosition(rect.object(), home + by, 1.0).Eased(Ease::kOutQuad));
    swing.Append(Tweens::LocalPosition(rect.object(), home, 1.0).Eased(Ease::kOutQuad));
    _my_sequence = swing.Loops(10);
}

void TutorialTermPanel::Setup(const TutorialTermData& term) {
    _image->SetSprite(term.icon);
    _text->SetText(term.td_text->text);
    _text->SetColor(term.color);
}

void TutorialTermsPanel::Show(const std::vector<TutorialTermData*>& terms) {
    // All rows go back first and are taken anew, so a shorter list leaves no old rows behind.
    _object_pooler->ReturnAll();
    for (const TutorialTermData* term : terms) {
        if (!term)
            continue;
        auto* row = _object_pooler->Get<TutorialTermPanel>();
        row->Setup(*term);
        // A pooled row may sit anywhere among its siblings; moving each to the end keeps the order
        // of the list.
        row->object().MoveToEnd();
        row->object().SetActive(true);
    }
}

void TutorialWindow::SetActive(bool shown, bool immediate) {
    // Input switches at once, even when the picture fades, so a window that is fading out no
    // longer takes clicks.
    _canvas_group->interactable = _canvas_group->takes_pointer = shown;
    // An earlier fade would otherwise go on writing its own alpha against the new one.
    _fade.Kill();
    if (immediate)
        _canvas_group->SetAlpha(shown);
    else
        _fade = Tweens::Alpha(*_canvas_group, shown, 0.25);
}

void TutorialWindow::UpdateTitle(std::string_view title) {
    _title->SetText(title);
    _title->object().SetActive(!title.empty());
}

void TutorialWindow::UpdateTitleImage(const Sprite* sprite) {
    if (sprite)
        _title_image->SetSprite(sprite);
    // Without a sprite the old one stays set on the image, but its panel is hidden.
    _image_panel->SetActive(sprite);
}

void TutorialWindow::SetTerms(const std::vector<TutorialTermData*>& terms) {
    _terms_panel->object().SetActive(!terms.empty());
    // Runs for an empty list too, which sends the old rows back to the pool.
    _terms_panel->Show(terms);
}

void TutorialWindow::Bounce(bool horizontal) {
    if (horizontal)
        _bounce_image.DoHorizontal(*_rect_transform);
    else
        _bounce_image.DoVertical(*_rect_transform);
}

// --- What comes with a step

void ShowOnTutorialState::Started() {
    // Check is handed over as a callback, so the first look at the steps waits for es_tutorial to
    // answer.
    _external_data->es_tutorial->HasCompleted(name(), {this, &ShowOnTutorialState::Check});
}

void ShowOnTutorialState::Check() {
    const TutorialStateData& last = _hide_comes_second ? *_state_to_hide_on : *_state_to_show_on;
    // The part waits while the later step is still to come. Completion is tested as well as the
    // start, because LoadComplete sets has_completed without has_started and without firing an
    // action.
    const bool waits = _state_to_hide_on->is_active_in_current_world && _state_to_show_on->is_active_in_current_world &&
                       !last.has_started && !last.has_completed;
    Listen(waits);
    // With the hiding second, waiting means shown (true == true); with the showing second, waiting
    // means hidden (true == false). Once the wait is over both turn round.
    if (const bool shows = waits == _hide_comes_second; shows != _canvas_group_controller->is_active())
        _canvas_group_controller->SetActive(shows);
}

void ShowOnTutorialState::Listen(bool listens) {
    // Check calls this each time it runs, so an unchanged wish must end here or the handlers would
    // be added twice. It also lets Destroyed call it when nothing was registered.
    if (std::exchange(_registered_actions, listens) == listens)
        return;
    for (TutorialStateData* step : {_state_to_hide_on, _state_to_show_on})
        for (Action<>* moment : {&step->OnStateStart, &step->OnStateExit}) {
            if (listens)
                moment->Add(this, &ShowOnTutorialState::Check);
            else
                moment->Remove(this, &ShowOnTutorialState::Check);
        }
}

// --- For developers

void TutorialDebugPanel::Started() {
    _expand_contract_button->on_click.Add(this, &TutorialDebugPanel::Toggle);
    _object_pooler = object().Add<ObjectPoolerUI>();
    // The pool must be ready before Refresh, which takes its lines from it.
    _object_pooler->Setup(_text_model, _parent);
    _tutorial_manager->on_states_updated.Add(this, &TutorialDebugPanel::Refresh);
    Refresh();
}

void TutorialDebugPanel::Destroyed() {
    if (_tutorial_manager)
        _tutorial_manager->on_states_updated.Remove(this, &TutorialDebugPanel::Refresh);
}

void TutorialDebugPanel::Refresh() {
    _object_pooler->ReturnAll();
    AddLine("<b>Currently Active States</b>");
    for (const TutorialStateData* step : _tutorial_manager->states_curr_active)
        AddLine(step->key);
    AddLine("<b>State   |    Status</b>");
}

void TutorialDebugPanel::AddLine(std::string_view text) {
    auto* line = _object_pooler->Get<Label>();
    line->SetText(text);
    line->object().MoveToEnd();
    line->object().SetActive(true);
}

void TutorialDebugPanel::Toggle() {
    // It begins as contracted and Started applies no layout, so the scene has to start out in that
    // shape; the first press expands it.
    _contracted = !_contracted;
    _expand_contract_icon->SetSprite(_contracted ? _plus_icon : _minus_icon);
    _transform->SetSizeDelta(_contracted ? _contracted_size : _expanded_size);
    _scroll_view->SetActive(!_contracted);
}
