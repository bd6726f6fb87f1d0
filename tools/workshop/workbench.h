// The game's content, laid out for one run of a command. No scene is loaded, and no window opened.
//
//     const Command prices("prices", "raises all prices", {kContentOption, kWriteOption}, [](Call& call) {
//         Workbench bench(call);
//         for (Item* item : Assets::All<Item>())
//             ...
//         bench.KeepChanges();
//         return bench.is_in_order();
//     });
//
// Beside the game's assets it has those of content/workshop/, which may name the game's but can't be "like" them.
// While it stands, the log's messages go to the call's results, and its warnings and errors to the call's messages.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/log.h"
#include "workshop/command.h"

class Asset;

inline const Command::Option kContentOption{"--content", "FOLDER", "works on another folder than the game's content/"};
inline const Command::Option kWriteOption{"--write", "", "changes the files; without it, only tells what would change"};
inline const Command::Option kCsvOption{"--csv", "", "leaves tables as they are, with semicolons, for a spreadsheet"};

class Workbench {
public:
    // Throws when the content is wrong, with all that is wrong in it.
    explicit Workbench(Call& call);

    // No warning and no error so far, also none from loading.
    bool is_in_order() const { return desk_.complaints == 0; }
    // Whether the log's plain messages are among the results, as they are at first.
    void ShowMessages(bool shown) { desk_.shows_messages = shown; }
    // Without the workshop's own.
    const std::vector<Asset*>& game_assets() const { return game_assets_; }
    // All that it logs is a result, also as a warning. Lines with ";" or "|" between their cells are set in columns.
    void ShowTables(const std::function<void()>& logging);
    // Tells how the assets differ from their files, and with --write puts that into the files. Those that were made
    // since the loading are kept only if a folder of content/assets/ is named for them.
    // What is written is loaded anew, so no asset from before is left. If that finds fault, all files are put back.
    void KeepChanges(const std::string& folder_for_new = {});

private:
    // Puts all back as it was, also when the loading fails.
    struct Desk {
        explicit Desk(Call& call);
        Desk(const Desk&) = delete;
        ~Desk();

        std::string usual_content;
        Callback<const LogLine&> reading_log;
        int complaints = 0;
        bool shows_messages = true;
        std::optional<std::string> held_back;
    };

    void Load();
    void Write(const std::vector<Asset*>& made, const std::string& folder_for_new);
    // These lines go nowhere else.
    std::string Logged(const std::function<void()>& logging);

    Call& call_;
    Desk desk_;
    std::vector<Asset*> game_assets_, loaded_;
};
