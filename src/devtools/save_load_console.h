// For testers: snapshots of the present world and of what all worlds share, each in a folder beside the saves. The
// other worlds are no part of them. The console only names them.
#pragma once

#include <string>

#include "devtools/admin_console.h"
#include "engine/canvas/dropdown.h"
#include "ui/panels/modal_window.h"

class GameEventData;
class GameEventString;

class SaveLoadConsole : public AdminConsole {
public:
    std::string _quick_save_format = "quicksave_#";  // "#" is a running number
    Ref<TextInput> _save_input_field;
    Ref<Dropdown> _load_drop_down;
    Ref<Button> _quick_save, _save, _quick_load, _load;
    GameEventData* _show_modal_window = nullptr;
    GameEventString* _save_specific = nullptr;
    GameEventString* _load_specific = nullptr;
    GameEventData* _show_alert = nullptr;
    std::string _last_selected_for_load_key = "last_custom_save_selected_for_load";
    NEEDS(_save_input_field, _load_drop_down, _quick_save, _save, _quick_load, _load, _show_modal_window,
          _save_specific, _load_specific, _show_alert);

    void QuickSave() { SaveSpecificFileName(NextQuickSaveName()); }
    // Under the typed name. It asks before it overwrites, unless the checks are bypassed.
    void Save(bool bypass_checks);
    void SaveSpecificFileName(const std::string& file_name);
    void QuickLoad();  // the one with the highest number
    void Load();       // the chosen one
    void SelectOption(int option);

    bool DoesSaveExist(const std::string& name) const;
    // One plain name, which can't lead out of the saves' folder.
    static bool IsValidSaveName(const std::string& name);

protected:
    void SetupConsole() override;

private:
    // If not, the tester is told.
    bool Accepts(const std::string& save_name);
    void FillDropdown();
    bool IsQuickSaveName(const std::string& name) const;
    int LatestQuickSaveNumber() const;  // 0 when there is none
    std::string QuickSaveName(const std::string& number) const;
    std::string NextQuickSaveName() const;

    ModalWindowOptions _modal_setup_for_save_overwrite;
    std::string _base_file_path;
};
