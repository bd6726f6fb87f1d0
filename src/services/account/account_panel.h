// The player links his garden to his social login. Where that has a garden already, he sees both and chooses one.
// Whatever gives something up is asked a second time, and nothing else can be tapped while the server is at work.
#pragma once

#include <optional>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/scene/routine.h"
#include "services/account/save_summary.h"

class AppManager;
class BackendManager;
class CanvasGroupController;
class ExternalData;
class GameEvent;
class SharedBool;
class TranslationData;

// A question whose yes comes too late for the second tap of a double one. There is one, for all who need it.
class SecondThought : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<Label> _text, _warning;
    Ref<Button> _yes_button;
    float _seconds_to_think = 1.5;
    NEEDS(_canvas_group_controller, _text, _warning, _yes_button);

    void Ask(const TranslationData* question, const TranslationData* yes, const TranslationData* warning,
             Callback<> then);
    void Confirm();

private:
    Callback<> _then;
    Routine _thinking;
};

class AccountPanel : public Component {
public:
    // One save's side of the comparison.
    struct Column {
        Ref<Label> saved, played, plants, prestiges, lumen, gems;
        void Show(const std::optional<SaveSummary>& save) const;
    };

    Ref<SceneObject> _entry;  // in the settings
    Ref<CanvasGroupController> _canvas_group_controller, _choice, _cover;
    Ref<Label> _status, _problem;
    Ref<Button> _link_button, _unlink_button, _keep_cloud_button;
    Column _device_column, _cloud_column;
    Ref<SecondThought> _second_thought;
    Ref<BackendManager> _backend_manager;
    Ref<AppManager> _app_manager;
    UserDataManager* _data_manager = nullptr;
    ExternalData* _external_data = nullptr;
    SharedBool* _social_account_is_linked = nullptr;
    GameEvent* _request_cloud_save = nullptr;
    NEEDS(_entry, _canvas_group_controller, _choice, _cover, _status, _problem, _link_button, _unlink_button,
          _keep_cloud_button, _second_thought, _backend_manager, _app_manager, _data_manager, _external_data,
          _social_account_is_linked, _request_cloud_save);

    // What the player has decided, for the backend.
    Callback<> link, unlink, keep_device, keep_cloud;

    // The entry is there only where the platform has a social login.
    void UpdateEntry();
    // Comes up by itself while the garden is one that the player has given up.
    void ShowIfSaveIsAwaited();
    // As soon as the cloud's save has been seen: nobody chooses blindly.
    void ShowChoice();

    void Link() { Send(link); }
    void AskToUnlink();
    void AskToKeepDevice();
    void AskToKeepCloud();

protected:
    void Started() override;

private:
    void Refresh() { ShowProblem(nullptr); }
    void ShowProblem(const TranslationData* problem);
    void Compare(const BackendRecords& records);
    void Send(Callback<> request);
    void HandleRequestEnded(bool has_succeeded);

    SaveSummary _device;
    std::optional<SaveSummary> _cloud;
};
