/*
 * Builds the account's row in the settings and the dialogs behind it: the account itself, the
 * choice between two saves, a second question before a grave step, and a cover for the time of
 * waiting. One AccountPanel holds them together and gets the backend's calls as callbacks, so the
 * buttons talk to the panel and not to the backend. An event makes the panel show the choice,
 * whose buttons ask again before a save is given up. The dialog for that second question also
 * serves the restart of a world.
 */
#include "scenes/services/account.h"

#include "app/app_manager.h"
#include "engine/canvas/layout.h"
#include "engine/scene/scenes.h"
#include "scenes/garden/hud.h"
#include "scenes/kit/pieces.h"
#include "scenes/shared/services.h"
#include "scenes/shared/worlds.h"
#include "scenes/wiring.h"
#include "services/account/account_panel.h"
#include "services/backend_manager.h"
#include "texts/account.h"
#include "texts/ads.h"
#include "texts/economy.h"
#include "texts/settings.h"
#include "texts/worlds.h"

namespace {

// The head and the rows share this width, as well as their gap and padding, so that the values
// stand under the right picture.
constexpr float kColumn = 236;

// As high as what is put into it.
Hud::Dialog AddGrowingDialog(Hud& hud, const TextName& title) {
    Hud::Dialog dialog = hud.AddDialog(title, 0);
    // Once the card is a column, it would stack the title and the close button like its other
    // children. Standing free, they keep to the 160 left open at the top.
    dialog.title.rectangle().StandFree();
    dialog.close.rectangle().StandFree();
    dialog.card.FitHeight().AsColumn(28, {48, 160, 48, 56});
    return dialog;
}

Button& AddButton(Rectangle& card, const char* name, const Look::Words& text, Look::ButtonKind kind) {
    return Look::Button(card.New(name).SetHeight(120), text, kind);
}

Label& AddRedText(Rectangle& card, const char* name) {
    return Look::InkedText(card.New(name).FitHeight(), "", Look::kRedText);
}

void AddComparison(Rectangle& table, AccountPanel& account) {
    auto add_cell = [](Rectangle& row, const char* name, const Look::Words& text, float size) {
        return &Look::Text(row.New(name).SetWidth(kColumn), text, size, Spot::kCenter);
    };
    Rectangle& head = table.New("Head").SetHeight(156).AsRow(8, {24, 0, 8, 0});
    // Stands where the rows below have their names, and so pushes the two pictures over the
    // columns of values.
    head.New("Corner");
    auto add_head = [&](const char* name, const TextName& text, std::string_view icon) {
        Rectangle& place = head.New(name).SetWidth(kColumn);
        Look::Picture(place.New("Icon").At(Spot::kTop, {96, 96}), icon, Look::kSky);
        Look::Text(place.New("Name").AlongBottom(64), text, Look::kSmall, Spot::kCenter).SetOneLine(true);
    };
    add_head("Device", td_account_device, "icon_phone");
    add_head("Cloud", td_account_cloud, "icon_cloud_save");

    using Column = AccountPanel::Column;
    // The pointer to a member picks the same field in both columns, so one call fills a pair:
    // &Column::gems sets _device_column.gems and _cloud_column.gems. Height and size are 84 and
    // kBody unless given.
    auto add_row = [&](const TextName& name, Ref<Label> Column::*line, float height = 84, float size = Look::kBody) {
        Rectangle& row = Look::Row(table.New(Look::Words(name).Name()).SetHeight(height)).AsRow(8, {24, 0, 8, 0});
        Look::DimText(row.New("Name"), name).SetOneLine(true);
        account._device_column.*line = add_cell(row, "Device", "", size);
        account._cloud_column.*line = add_cell(row, "Cloud", "", size);
    };
    add_row(td_account_saved, &Column::saved, 116, Look::kSmall);
    add_row(td_account_played, &Column::played);
    add_row(td_account_prestiges, &Column::prestiges);
    add_row(td_account_plants, &Column::plants);
    add_row(td_lumen, &Column::lumen);
    add_row(td_gems, &Column::gems);
}

void AddChoice(Hud& hud, AccountPanel& account) {
    // These names are bound by position, so their order has to follow the members of Hud::Dialog.
    const auto [controller, card, title, close] = AddGrowingDialog(hud, td_account_choice);
    account._choice = controller;
    Look::Text(card.New("Why").FitHeight(), td_account_choice_about);
    AddComparison(card.New("Saves").FitHeight().AsColumn(10), account);
    AddButton(card, "Keep device", td_account_keep_device, Look::kMain)
        .on_click.Wire(&account, &AccountPanel::AskToKeepDevice);
    // Only this one of the two buttons is kept by the panel, which can therefore change it later.
    // Like the other, it asks and does not act.
    account._keep_cloud_button = AddButton(card, "Keep cloud", td_account_keep_cloud, Look::kMain);
    account._keep_cloud_button->on_click.Wire(&account, &AccountPanel::AskToKeepCloud);
}

// The question, the warning and the Yes button are built without words, since one dialog serves
// several questions and whoever asks brings the words along.
SecondThought& AddSecondThought(Hud& hud) {
    const auto [controller, card, title, close] = AddGrowingDialog(hud, td_account_sure);
    auto& question = card.Add<SecondThought>();
    question._canvas_group_controller = controller;
    question._text = Look::Text(card.New("Question").FitHeight(), "");
    question._warning = AddRedText(card, "Warning");
    question._yes_button = AddButton(card, "Yes", "", Look::kWarning);
    question._yes_button->on_click.Wire(&question, &SecondThought::Confirm);
    AddButton(card, "No", td_consent_back, Look::kSecond)
        .on_click.Wire(&controller, &CanvasGroupController::SetActiveFromInspector, false);
    // The reset is raised in the callback handed to Ask and not by the event itself, so asking
    // alone restarts nothing.
    When(ask_to_restart_world, question, &SecondThought::Ask, td_start_anew_warning, td_world_restart, nullptr,
         Callback<>([] { reset_current_world->Raise("td_world_restart"); }));
    return question;
}

// Nothing on the cover closes it. Whoever holds the returned controller has to hide it again once
// the waiting is over.
CanvasGroupController& AddCover(Hud& hud) {
    Rectangle& place = Look::Scrim(hud.dialogs().New("Waiting for the server"));
    Rectangle& card = Look::Modal(place.New("Card").At(Spot::kCenter, {720, 200}));
    Look::Text(card.New("Text").Fill(32), td_account_wait, Look::kName, Spot::kCenter);
    return Pieces::Panel(place);
}

}  // namespace

void AddAccount(Hud& hud, Rectangle& rows, CanvasGroupController& settings) {
    const auto [controller, card, title, close] = AddGrowingDialog(hud, td_account);
    auto& account = Put<AccountPanel>(card.object());
    account._canvas_group_controller = controller;
    account._status = Look::Text(card.New("Status").FitHeight(), "");
    account._problem = AddRedText(card, "Problem");
    account._link_button = AddButton(card, "Link", td_account_link, Look::kMain);
    account._link_button->on_click.Wire(&account, &AccountPanel::Link);
    account._unlink_button = AddButton(card, "Unlink", td_account_unlink, Look::kSecond);
    account._unlink_button->on_click.Wire(&account, &AccountPanel::AskToUnlink);
    AddChoice(hud, account);
    account._second_thought = AddSecondThought(hud);
    account._cover = AddCover(hud);

    Button& entry = Pieces::Link(rows, td_account, "", "icon_account");
    entry.on_click.Wire(&controller, &CanvasGroupController::SetActiveFromInspector, true);
    account._entry = entry.object();
    // Runs before the settings are shown, so the row is brought up to date at each opening and not
    // only when it is built.
    settings.OnBeforeShow.Add(&account, &AccountPanel::UpdateEntry);

    // Both managers are looked up and not made here, so they have to exist before AddAccount runs.
    // The four callbacks below keep this pointer.
    auto* backend = Scenes::Find<BackendManager>();
    account._backend_manager = backend;
    account._app_manager = Scenes::Find<AppManager>();
    account.link = {backend, &BackendManager::LinkSocialAccount};
    account.unlink = {backend, &BackendManager::UnlinkSocialAccount};
    // To keep one save is to overwrite the other: keep_device replaces the cloud's data,
    // keep_cloud the local data. Swapped, these two would destroy the very save that the player
    // chose.
    account.keep_device = {backend, &BackendManager::LinkDeviceToExistingSocialAccountAndOverwriteCloudData};
    account.keep_cloud = {backend, &BackendManager::LinkDeviceToExistingSocialAccountAndOverwriteLocalData};
    When(show_cloud_save_overwrite_confirmation_panel, account, &AccountPanel::ShowChoice);
    When(world_started, account, &AccountPanel::ShowIfSaveIsAwaited);
}
