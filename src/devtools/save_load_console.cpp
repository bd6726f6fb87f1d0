/*
 * Turns a tester's clicks into save and load requests, each raised on an event channel with a
 * folder name; here the folders are only listed and looked up. SetupConsole must set the base path
 * before any of that works. Quick saves take their number from the highest one found on disk, and
 * the dropdown remembers its last choice in the preferences.
 */
#include "devtools/save_load_console.h"

#include <algorithm>

#include "engine/core/format.h"
#include "engine/core/text.h"
#include "engine/device/files.h"
#include "engine/device/preferences.h"
#include "framework/event_channels.h"
#include "ui/widgets/buttons.h"

void SaveLoadConsole::SetupConsole() {
    _base_file_path = Files::DataFolder() + "/";
    SetClick(*_quick_save, this, &SaveLoadConsole::QuickSave);
    SetClick(*_quick_load, this, &SaveLoadConsole::QuickLoad);
    SetClick(*_save, this, [this] { Save(false); });
    SetClick(*_load, this, &SaveLoadConsole::Load);
    // Setup can run more than once, and without this each run would add another SelectOption call
    // per change.
    _load_drop_down->on_change.RemoveAll();
    _load_drop_down->on_change.Add(this, &SaveLoadConsole::SelectOption);
    _save_input_field->SetText(NextQuickSaveName());
    FillDropdown();

    // Confirming calls Save again, which reads the input field anew, so the name used is the one
    // typed at that moment.
    const Callback<> overwrite(this, [this] { Save(true); });
    const Callback<> leave_it(this, [] {});  // without an action the window shows no button
    _modal_setup_for_save_overwrite = ModalWindowOptions(ModalWindowOptions::Message, "Save Already Exists.", nullptr,
                                                         overwrite, "Overwrite Save", false, leave_it, "Cancel");
}

void SaveLoadConsole::Save(bool bypass_checks) {
    const std::string typed = _save_input_field->text();
    // An invalid name counts as not existing, so it skips the question and reaches Accepts, which
    // raises the alert.
    if (!bypass_checks && DoesSaveExist(typed))
        _show_modal_window->Raise(name(), _modal_setup_for_save_overwrite);
    else
        SaveSpecificFileName(typed);
}

void SaveLoadConsole::SaveSpecificFileName(const std::string& file_name) {
    if (!Accepts(file_name))
        return;
    _save_specific->Raise(name(), file_name);
    FillDropdown();
    // A quick save name moves on to the next number, while a custom name stays. The number is read
    // from the folders, so it advances only if the raise above has already created one.
    if (IsQuickSaveName(_save_input_field->text()))
        _save_input_field->SetText(NextQuickSaveName());
}

void SaveLoadConsole::QuickLoad() {
    _load_specific->Raise(name(), QuickSaveName(std::to_string(LatestQuickSaveNumber())));
}

void SaveLoadConsole::Load() {
    const int index = _load_drop_down->index();
    const std::string chosen = index < 0 ? "" : _load_drop_down->options()[size_t(index)];
    if (Accepts(chosen))
        _load_specific->Raise(name(), chosen);
}

void SaveLoadConsole::SelectOption(int option) {
    const auto& options = _load_drop_down->options();
    // FillDropdown passes the current index unchecked, so a negative one must be ignored here.
    if (option >= 0 && option < int(options.size()))
        Preferences::Set(_last_selected_for_load_key, options[size_t(option)]);
}

bool SaveLoadConsole::DoesSaveExist(const std::string& name) const {
    return IsValidSaveName(name) && Files::FolderExists(_base_file_path + name);
}

bool SaveLoadConsole::IsValidSaveName(const std::string& name) {
    return Files::IsPlainName(name);
}

bool SaveLoadConsole::Accepts(const std::string& save_name) {
    if (IsValidSaveName(save_name))
        return true;
    _show_alert->Raise(name(), Format("\"{0}\" can't be the name of a save", save_name));
    return false;
}

void SaveLoadConsole::FillDropdown() {
    _load_drop_down->SetOptions(Files::FoldersIn(_base_file_path));
    if (!Preferences::Has(_last_selected_for_load_key))
        return SelectOption(_load_drop_down->index());
    // The choice is stored as a name because positions shift when folders come and go. If its
    // folder is gone, the selection is left alone.
    const auto& options = _load_drop_down->options();
    const auto last = std::ranges::find(options, Preferences::GetText(_last_selected_for_load_key));
    if (last != options.end())
        _load_drop_down->SetIndex(int(last - options.begin()));
}

bool SaveLoadConsole::IsQuickSaveName(const std::string& name) const {
    // The fixed part may stand anywhere in the name: with the default format, "my_quicksave_3"
    // counts too.
    return name.find(QuickSaveName("")) != std::string::npos;
}

int SaveLoadConsole::LatestQuickSaveNumber() const {
    int latest = 0;
    for (const std::string& folder : Files::FoldersIn(_base_file_path)) {
        // Takes the digits at the end: in "quicksave_12" the last other character is at 9, so the
        // cut starts at 10 and gives "12". For a name of digits only, npos + 1 wraps to 0 and the
        // whole name is kept.
        const std::string last_digits = folder.substr(folder.find_last_not_of("0123456789") + 1);
        if (int number; IsQuickSaveName(folder) && ParseNumber(last_digits, number))
            latest = std::max(latest, number);
    }
    return latest;
}

std::string SaveLoadConsole::QuickSaveName(const std::string& number) const {
    std::string name;
    for (const char letter : _quick_save_format)
        name += letter == '#' ? number : std::string(1, letter);
    return name;
}

std::string SaveLoadConsole::NextQuickSaveName() const {
    // The sum is made in long long, so a folder numbered 2147483647 leads to 2147483648 and not to
    // an int overflow.
    return QuickSaveName(std::to_string(LatestQuickSaveNumber() + 1LL));
}
