// Consoles for testers. They show only for a player whom the server calls an admin.
#pragma once

#include "engine/canvas/button.h"
#include "engine/canvas/text_input.h"

class CanvasGroupController;
class Currency;
class DebugLogger;
class ExternalData;
class UserDataServerSideContainer;

class AdminConsole : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    ExternalData* _external_data = nullptr;
    UserDataServerSideContainer* _user_data_server_side = nullptr;
    DebugLogger* _logger = nullptr;
    NEEDS(_canvas_group_controller, _external_data, _user_data_server_side);

    bool ConsoleIsEnabled() const;
    // The test mode opens no console: its switch only makes it ask again.
    void CheckIfConsoleIsActive();
    void SetActive(bool status);

protected:
    // Each time that it is found to be enabled.
    virtual void SetupConsole() = 0;

    void Started() override;
    void Destroyed() override;
};

// Sets two currencies to whole numbers.
class DebugConsole : public AdminConsole {
public:
    Ref<Button> _set_gold_button, _set_gems_button, _boost_button;
    Ref<TextInput> _gold_input_field, _gems_input_field;
    Currency* _gold = nullptr;
    Currency* _gems = nullptr;
    NEEDS(_set_gold_button, _set_gems_button, _boost_button, _gold_input_field, _gems_input_field, _gold, _gems);

    void SetGold();
    void SetGems();
    void Boost();

protected:
    void SetupConsole() override;
};

// The panel with the switch of the test mode. It is hidden at first.
class TestModeToggler : public Component {
public:
    ExternalData* _external_data = nullptr;
    NEEDS(_external_data);

    void SetTestMode(bool on);

protected:
    void Started() override;

private:
    Ref<CanvasGroupController> _canvas_group_controller;
};
