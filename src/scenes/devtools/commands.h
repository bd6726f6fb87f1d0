// What the buttons of the testers' console do to the running game.
#pragma once

#include <functional>
#include <string>
#include <vector>

class SceneObject;

struct ConsoleCommand {
    const char* text;
    // With what is typed or chosen in its group. False when there is nothing that it could be done to.
    std::function<bool(const std::string& argument)> run;
    bool closes_console = false;  // it shows something
};

struct ConsoleCommands {
    const char* tab;
    const char* title;
    std::vector<ConsoleCommand> commands;
    // Their argument is typed, or chosen, or there is none.
    const char* hint = nullptr;
    std::vector<std::string> choices;
};

std::vector<ConsoleCommands> AllConsoleCommands(SceneObject& garden);
