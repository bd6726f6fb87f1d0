/*
 * Loads the content for a command, leads the log into the command's output and writes changed
 * assets back to their files. Desk borrows what is global (content folder, console, log listener)
 * and returns it when destroyed. Load notes which assets there are, so that KeepChanges can tell
 * the ones made later. Around a write, the texts of the files are read first and the result is
 * loaded anew; an exception or a new complaint puts the texts back.
 */
#include "workshop/workbench.h"

#include <filesystem>
#include <map>
#include <sstream>

#include "engine/core/content.h"
#include "engine/data/asset_changes.h"
#include "engine/device/files.h"
#include "game.h"

namespace {

// Splits at ";" or "|" and drops one space before a cell: "a; b|c" gives "a", "b" and "c". A
// separator at the end adds no empty cell, so "a;" is a single cell and no table row for
// ShowTables.
Table::Row CellsOf(std::string_view line) {
    Table::Row cells;
    while (!line.empty()) {
        line.remove_prefix(line.starts_with(' '));
        const size_t end = std::min(line.find_first_of(";|"), line.size());
        cells.emplace_back(line.substr(0, end));
        line.remove_prefix(std::min(end + 1, line.size()));
    }
    return cells;
}

using FileTexts = std::map<std::string, std::string>;  // by their paths

FileTexts AssetFileTexts() {
    FileTexts texts;
    for (const char* folder : {"assets", "workshop"})
        if (Files::FolderExists(ContentFolder() + folder))
            for (const auto& file : std::filesystem::recursive_directory_iterator(ContentFolder() + folder))
                if (file.path().extension() == ".json")
                    texts[file.path()] = Files::Read(file.path());
    return texts;
}

void PutBack(const FileTexts& before) {
    for (const auto& [file, text] : AssetFileTexts())
        if (!before.contains(file))
            Files::Delete(file);
        else if (before.at(file) != text)
            Files::Write(file, before.at(file));
}

}  // namespace

Workbench::Desk::Desk(Call& call) : usual_content(ContentFolder()) {
    if (call.Has(kContentOption.name))
        SetContentFolder(call.Text(kContentOption.name) + "/");
    Log::SetConsole(false);
    reading_log = Log::Written().Add([this, &call](const LogLine& line) {
        // Lines held back for Logged end here, before the counting, so they can't make
        // is_in_order() false.
        if (held_back) {
            *held_back += line.text + "\n";
            return;
        }
        const bool is_complaint = line.level != LogLevel::kMessage;
        if (!is_complaint && !shows_messages)
            return;
        complaints += is_complaint;
        const char* mark = !is_complaint ? "" : line.level == LogLevel::kWarning ? "warning: " : "error: ";
        (is_complaint ? call.messages : call.out) << mark << line.text << "\n";
    });
}

Workbench::Desk::~Desk() {
    Game::End();
    Log::Written().Remove(reading_log);
    Log::SetConsole(true);
    SetContentFolder(usual_content);
}

// desk_ is complete before Load runs. If that throws, the destructor of desk_ still runs, though
// the workbench's own wouldn't.
Workbench::Workbench(Call& call) : call_(call), desk_(call) {
    Load();
}

void Workbench::Load() {
    Game::LoadContent();
    // Taken before the workshop's assets are added, which keeps them out of game_assets().
    game_assets_ = Assets::All<Asset>();
    if (const std::string own = ContentFolder() + "workshop"; Files::FolderExists(own))
        Assets::Load(own);
    loaded_ = Assets::All<Asset>();
}

std::string Workbench::Logged(const std::function<void()>& logging) {
    desk_.held_back.emplace();
    logging();
    return *std::exchange(desk_.held_back, std::nullopt);
}

void Workbench::ShowTables(const std::function<void()>& logging) {
    std::istringstream lines(Logged(logging));
    Table table;
    for (std::string line; std::getline(lines, line);) {
        // Rows gather until a line with fewer than two cells comes, which first prints the table
        // so far: "a;1", "b;2", "total" give a table of two rows and a line below it. With --csv
        // no row is gathered.
        if (Table::Row cells = CellsOf(line); cells.size() > 1 && !call_.Has(kCsvOption.name))
            table.Add(std::move(cells));
        else
            call_.out << std::exchange(table, Table()) << line << "\n";
    }
    call_.out << table;
}

void Workbench::KeepChanges(const std::string& folder_for_new) {
    std::vector<Asset*> made = Assets::All<Asset>();
    // Leaves the assets made since Load. Without a folder for them none are left, and they aren't
    // reported either.
    std::erase_if(made, [&](Asset* asset) { return folder_for_new.empty() || std::ranges::count(loaded_, asset) > 0; });
    const std::vector<AssetChanges::Change> changes = AssetChanges::All();
    if (changes.empty() && made.empty()) {
        call_.messages << "Nothing has changed\n";
        return;
    }
    for (const auto& [asset, field, before, now] : changes)
        call_.out << asset << "." << field << ": " << before << " → " << now << "\n";
    for (const Asset* asset : made) {
        // Names are checked before --write is looked at, so a run that changes nothing refuses
        // them too.
        if (!Files::IsPlainName(asset->name()) || asset->name().find(' ') != std::string::npos)
            throw WrongCall("\"" + asset->name() + "\" is no name for an asset");
        call_.out << asset->name() << ": a new " << ClassNameOf(*asset) << "\n";
    }
    if (!call_.Has(kWriteOption.name)) {
        call_.messages << "No file is changed: --write does that\n";
        return;
    }
    const FileTexts before = AssetFileTexts();
    try {
        Write(made, folder_for_new);
    } catch (const std::exception& failure) {
        PutBack(before);
        throw std::runtime_error(Format("{0}\nNo file is changed", failure.what()));
    }
    call_.messages << "The files are changed\n";
}

void Workbench::Write(const std::vector<Asset*>& made, const std::string& folder_for_new) {
    // The writer tries what it can leave out. That this names a text which isn't there is no fault.
    Logged([&] {
        Assets::SaveChanges();  // first: a list of "every Class" would differ once the new ones have their files
        for (Asset* asset : made)
            Assets::Save(*asset, ContentFolder() + "assets/" + folder_for_new);
    });
    const int complaints = desk_.complaints;
    Game::End();
    Load();
    // Only complaints since the writing count: with 2 before, 2 now is fine and 3 throws, upon
    // which KeepChanges puts the files back.
    if (desk_.complaints > complaints)
        throw std::runtime_error("The game would start with these warnings");
}
