/*
 * Keeps a console hidden until the player's server-side data has loaded and its admin_user flag is
 * set, then lets the derived class wire its buttons and shows it. The test mode signal repeats
 * that check. The debug console writes typed or fixed amounts into two currencies.
 */
#include "devtools/admin_console.h"

#include "economy/currency.h"
#include "engine/core/text.h"
#include "input/external_data.h"
#include "persistence/save_containers.h"
#include "ui/panels/panels.h"
#include "ui/widgets/buttons.h"

namespace {

void SetToTyped(Currency& currency, const TextInput& field) {
    // Text that doesn't parse as an int64_t leaves the currency as it was.
    if (int64_t amount; ParseNumber(field.text(), amount))
        currency.Set(double(amount));
}

}  // namespace

void AdminConsole::Started() {
    _canvas_group_controller->SetActive(false, true);
    _user_data_server_side->data->IsLoaded({this, &AdminConsole::CheckIfConsoleIsActive});
    _external_data->on_test_mode_toggled.Add(this, &AdminConsole::CheckIfConsoleIsActive);
}

void AdminConsole::Destroyed() {
    _external_data->on_test_mode_toggled.Remove(this, &AdminConsole::CheckIfConsoleIsActive);
}

bool AdminConsole::ConsoleIsEnabled() const {
    return _user_data_server_side->data->bools.Get("admin_user");
}

void AdminConsole::CheckIfConsoleIsActive() {
    if (!ConsoleIsEnabled())
        return _canvas_group_controller->SetActive(false, true);
    // This runs again at every check that passes, so an override must bear repeated calls.
    SetupConsole();
    _canvas_group_controller->SetActive(true);
}

void AdminConsole::SetActive(bool status) {
    // Hiding is gated as well: without the flag, even a call with false does nothing.
    if (ConsoleIsEnabled())
        _canvas_group_controller->SetActive(status);
}

void DebugConsole::SetupConsole() {
    SetClick(*_set_gold_button, this, &DebugConsole::SetGold);
    SetClick(*_set_gems_button, this, &DebugConsole::SetGems);
    SetClick(*_boost_button, this, &DebugConsole::Boost);
}

void DebugConsole::SetGold() {
    SetToTyped(*_gold, *_gold_input_field);
}

void DebugConsole::SetGems() {
    SetToTyped(*_gems, *_gems_input_field);
}

void DebugConsole::Boost() {
    _gold->Set(99999999);
}

void TestModeToggler::Started() {
    _canvas_group_controller = object().Get<CanvasGroupController>();
    _canvas_group_controller->SetActive(false);
}

void TestModeToggler::SetTestMode(bool on) {
    // The value is stored first, so that listeners run by the signal read the new mode.
    _external_data->test_mode = on;
    _external_data->on_test_mode_toggled.Run();
}
