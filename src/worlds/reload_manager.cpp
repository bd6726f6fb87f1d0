/*
 * Raises the alert event with a fixed text for the player.
 */
#include "worlds/reload_manager.h"

void ReloadManager::HandleReload() {
    _show_alert->Raise(name(), std::string("Back to checkpoint. Farm more gold and try again!"));
}
