/*
 * Fills the skins screen, which leads from a list of things to the skins of one thing and on to a
 * single skin with its price. Both lists take their entries from a pool, keep them in _slots and
 * rebuild them only when needed; otherwise the entries they have are just refreshed. A click on a
 * thing opens its skins by a direct call, while a click on a skin raises an event that carries it.
 * The panel for one skin doesn't know the lists, so after a purchase or a choice it raises
 * _refresh_skins_panel. Entries and panels read a stored pointer when they refresh, so Setup or
 * Show has to come first.
 */
#include "worlds/panels/skin_panels.h"

#include <climits>

#include "engine/render/sprite.h"
#include "flora/flora_rules.h"
#include "flora/kinds/catalogue.h"
#include "texts/rules.h"
#include "ui/lists/grid_resizers.h"
#include "ui/texts/translations.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/fill_bars.h"
#include "worlds/skins.h"
#include "worlds/worlds.h"

namespace {

// By category; within one, plants come last, by line and rank.
std::tuple<int, int, int> PlaceInList(const SkinManager* manager) {
    const Requirement* thing = manager->requirement;
    // A thing without a requirement, or whose requirement has no type, counts as category 0.
    const int order = thing && thing->type ? thing->type->order : 0;
    const FloraData* kind = FloraKindOf(thing);
    // Tuples compare from left to right, and INT_MIN sorts before any real line. In category 2, a
    // thing that is no plant gives (2, INT_MIN, INT_MIN) and precedes a plant at (2, 0, 3), which
    // precedes one at (2, 1, 0).
    return kind ? std::tuple(order, kind->line->display_order, kind->rank_value())
                : std::tuple(order, INT_MIN, INT_MIN);
}

// Of a plant that the player has yet to discover, only the shape.
void ShowPicture(Image& image, const SkinData& skin) {
    const FloraData* kind = FloraKindOf(skin._skin_manager->requirement);
    image.SetSprite(skin.GetIcon());
    // Black with full alpha keeps the outline visible. Things that are no plants have no kind and
    // keep the default colour.
    image.SetColor(kind && !kind->Discovered() ? Color{0, 0, 0, 1} : Color());
}

}  // namespace

void SkinEntry::Started() {
    SetClick(*_button, this, &SkinEntry::OnClick);
}

// The name is a parameter because the two lists differ: a skin's entry shows its own name, a
// thing's entry shows the name of the thing with the picture of its current skin.
void SkinEntry::ShowSkin(SkinData& skin, const std::string& name) {
    _display_name->SetText(name, skin.IsRightToLeft());
    ShowPicture(*_image, skin);
    _lock_panel->SetActive(!skin.IsUnlocked());
}

// Entry has to derive from SkinEntry and have a Setup that takes these values. The body stands in
// this .cpp, so code elsewhere can't instantiate it.
template <class Entry, class... Values>
void SkinList::AddSlot(Values... values) {
    Entry* slot = _object_pooler_ui->Get<Entry>();
    _slots.push_back(slot);
    // Setup comes before activation, so a pooled entry never appears with the contents of its last
    // use.
    slot->Setup(values...);
    slot->object().SetActive(true);
}

void SkinList::UpdateContent() {
    for (SkinEntry* slot : _slots)
        slot->UpdateContent();
}

void SkinList::ReturnSlots() {
    // Both steps belong together: an entry left in _slots would go on being refreshed after the
    // pool had taken it back.
    _object_pooler_ui->ReturnAll();
    _slots.clear();
}

void SkinSlotPanel::Setup(SkinData* skin_data) {
    _skin_data = skin_data;
    UpdateContent();
}

void SkinSlotPanel::UpdateContent() {
    ShowSkin(*_skin_data, _skin_data->GetName());
    _highlight_panel->SetActive(_skin_data->IsCurrent());
}

void SkinSlotPanel::OnClick() {
    _show_skin_info_panel->Raise(name(), _skin_data);
}

void SkinManagerPanel::Started() {
    // Hooked to the canvas group rather than to a button, so that _on_close runs whichever way the
    // group is hidden.
    _canvas_group_controller->OnBeforeHide.Add(this, &SkinManagerPanel::OnClose);
}

void SkinManagerPanel::Show(SkinManager* skin_manager, Callback<> on_close) {
    // The exchange stores the new thing and compares the old one in one step. Opening the same
    // thing again keeps its entries, and the UpdateContent below brings them up to date.
    if (std::exchange(_curr_skin_manager, skin_manager) != skin_manager) {
        ReturnSlots();
        for (SkinData* skin : skin_manager->valid_skins)
            AddSlot<SkinSlotPanel>(skin);
        _resizer->Do();
    }
    _title_text->SetText(_td_skins_title->text + ": " + skin_manager->GetName());
    UpdateContent();
    // Replaced on each call, so a Show without a callback also drops the one from the previous
    // opening.
    _on_close = std::move(on_close);
    _canvas_group_controller->SetActive(true);
}

void SkinManagerSlotPanel::Setup(SkinManager* skin_manager, Callback<SkinManager*> on_click) {
    _skin_manager = skin_manager;
    _on_click = std::move(on_click);
    UpdateContent();
}

void SkinManagerSlotPanel::UpdateContent() {
    ShowSkin(*_skin_manager->GetCurrentSkinData(), _skin_manager->GetName());
    _sliced_fill_image_ui->Setup(_skin_manager->NumUnlockedValidSkins(), _skin_manager->NumValidSkins(), 0);
}

void SkinsPanel::Show() {
    Load();
    UpdateContent();
    _canvas_group_controller->SetActive(true);
}

const std::vector<SkinManager*>& SkinsPanel::Managers() const {
    return _current_world->Value()->gameplay_data->skin_managers->Value();
}

void SkinsPanel::Load() {
    // A copy, because the sort below must not reorder the world's own list.
    std::vector<SkinManager*> managers = Managers();
    // With 12 things, the first call finds 0 entries and builds 12; the next finds 12 and leaves
    // them alone.
    if (managers.size() == _slots.size())
        return;
    ReturnSlots();
    // Stable, because things that are no plants share one place within their category and should
    // keep the order of the world's list.
    std::ranges::stable_sort(managers, {}, PlaceInList);
    for (SkinManager* manager : managers)
        AddSlot<SkinManagerSlotPanel>(manager, Callback<SkinManager*>(this, &SkinsPanel::OnClick));
    _resizer->Do();
}

void SkinsPanel::UpdateContent() {
    // The base class must be named here, or this method would call itself without end.
    SkinList::UpdateContent();
    // Sums over the things: 3 of 10 skins and 2 of 5 give "(5/15)" in the title.
    int unlocked = 0, total = 0;
    for (const SkinManager* manager : Managers()) {
        unlocked += manager->NumUnlockedValidSkins();
        total += manager->NumValidSkins();
    }
    _title_text->SetText(Format("{0} ({1:N0}/{2:N0})", _td_skins_title->text, unlocked, total));
}

void SkinsPanel::OnClick(SkinManager* skin_manager) {
    _curr_skin_manager = skin_manager;
    _skin_manager_panel->Show(skin_manager);
}

void SkinsPanel::ShowSkinManager(SkinManager& skin_manager) {
    Show();
    OnClick(&skin_manager);
}

void SkinInfoPanel::Started() {
    _unlock_button->SetAction({this, &SkinInfoPanel::ActionOnUnlock});
    _set_button->SetAction({this, &SkinInfoPanel::ActionOnSet});
}

void SkinInfoPanel::Show(SkinData& skin_data) {
    // Only the address is kept, and Terms, UpdateContent and both actions read through it, so the
    // skin has to outlive its time on this panel.
    _skin_data = &skin_data;
    UpdateContent();
    _canvas_group_controller->SetActive(true);
}

void SkinInfoPanel::Hide() {
    _canvas_group_controller->SetActive(false);
}

std::string SkinInfoPanel::Terms() const {
    const UnlockRequirement& terms = _skin_data->unlock_requirement;
    const std::string conditions = terms.GetUnlockConditionsTextString();
    // Conditions and a cost are alternatives, joined by the word for "or" and a new bullet; the
    // first bullet comes from UpdateContent. A cost alone stands by itself, conditions alone do
    // too, and with neither the skin is shown as free.
    if (terms.HasCost())
        return (terms.HasUnlockConditions() ? conditions + " \n" + td_skin_or->text + "\n- " : "") +
               terms.GetCostTextString();
    return conditions.empty() ? _td_free->text : conditions;
}

void SkinInfoPanel::UpdateContent() {
    const UnlockRequirement& terms = _skin_data->unlock_requirement;
    const bool unlocked = _skin_data->IsUnlocked(), current = _skin_data->IsCurrent();
    const bool can_buy = terms.HasCost() && terms.CanPayCost();
    ShowPicture(*_image, *_skin_data);
    _display_name->SetText(_skin_data->GetName(), _skin_data->IsRightToLeft());
    _description->SetText("<b>" + _td_requirements->text + "</b>: \n- " + Terms(), _td_requirements->is_right_to_left);

    std::string price = terms.GetCostTextString();
    if (price.ends_with('\n'))  // a button has no room for an empty line
        price.pop_back();
    // A skin that has only conditions can't be bought, so its button is hidden; one that is merely
    // too expensive keeps a button that can't be pressed.
    _unlock_button->object().SetActive(!unlocked && terms.HasCost());
    _unlock_button->SetInteractable(can_buy);
    _unlock_button->SetBackgroundImageHighlight(can_buy);
    _unlock_button->SetText(_td_unlock->text, price, _td_unlock->is_right_to_left);

    // Three states: the current skin says so and can't be pressed, an unlocked one can be set, and
    // a locked one can't be pressed and lies under the overlay.
    _set_button->SetText((current ? _td_active : _td_set)->text, "", _td_set->is_right_to_left);
    _set_button->SetInteractable(unlocked && !current);
    _set_button->SetBackgroundImageHighlight(!current);
    _set_button->SetImageOverlayActive(!unlocked && !current);
}

void SkinInfoPanel::ActionOnUnlock() {
    // When the unlock fails, the skin that was current stays so and no refresh is raised.
    if (!_skin_data->Unlock(false))
        return Log::Warning(name() + " Failed to Unlock", this);
    ActionOnSet();
    _refresh_skins_panel->Raise(name());
}

void SkinInfoPanel::ActionOnSet() {
    // Set before the event is raised, so that listeners who read IsCurrent already find the new
    // choice.
    _skin_data->SetCurrent();
    _refresh_skins_panel->Raise(name());
    UpdateContent();
}

void SkinButtonPanel::Started() {
    SetClick(*_button, this, &SkinButtonPanel::OnClick);
}

void SkinButtonPanel::Setup(SkinManager* skin_manager) {
    _skin_manager = skin_manager;
    UpdateContent();
}

void SkinButtonPanel::UpdateContent() {
    // A refresh may arrive before Setup has given this button a thing.
    if (_skin_manager)
        _fillImageUI->Setup(_skin_manager->NumUnlockedValidSkins(), _skin_manager->NumValidSkins(), 10);
}

void SkinButtonPanel::OnClick() {
    _show_skins_panel->Raise(name(), _skin_manager);
}
