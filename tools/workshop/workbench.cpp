#include "workshop/workbench.h"

#include "engine/core/content.h"
#include "engine/data/asset.h"
#include "engine/device/files.h"
#include "game.h"

Workbench::Desk::Desk(Call& call) : usual_content(ContentFolder()) {
    if (call.Has(kContentOption.name))
        SetContentFolder(call.Text(kContentOption.name) + "/");
    Log::SetConsole(false);
    reading_log = Log::Written().Add([this, &call](const LogLine& line) {
        const bool is_complaint = line.level != LogLevel::kMessage;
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

Workbench::Workbench(Call& call) : call_(call), desk_(call) {
    Game::LoadContent();
    if (const std::string own = ContentFolder() + "workshop"; Files::FolderExists(own))
        Assets::Load(own);
}

void Workbench::KeepChanges() {
    if (call_.Has(kWriteOption.name))
        Assets::SaveChanges();
}
