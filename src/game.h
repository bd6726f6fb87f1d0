// The program: the designer's content, the platform, and the first scene.
#pragma once

#include <string>

namespace Game {

// The sounds, texts and assets. Throws when they are wrong, with all that is wrong in them.
void LoadContent();
// Reads all content and loads the scene. Throws when the content is wrong, with all that is wrong in it, and when
// another copy of the game is using the same saves.
void Start(const std::string& scene = "App");
// From the first frame on, until the loading screen leaves a world to the player. A scene without one never is.
bool IsLoading();
// As if it had never been started.
void End();

}  // namespace Game
