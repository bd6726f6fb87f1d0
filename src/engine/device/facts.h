// What the game knows about itself, the machine it runs on, and its owner.
#pragma once

#include <string>

struct Facts {
    std::string app_version = "1.0.0";
    std::string system_name;  // "Linux 6.1.0-18-amd64 x86_64"
    std::string language;     // "pt"; empty when unknown
    std::string region;       // "BR"; empty when unknown
    int processors = 0;
    int system_memory = 0;    // MB
    int graphics_memory = 0;  // MB; 0 when unknown
    int shader_level = 300;   // OpenGL ES 3.0

    // Found out once. Tests may change them.
    static Facts& Get();
    // Asks the machine. The environment can say what it doesn't tell, or say it differently: GARDEN_LANGUAGE,
    // GARDEN_REGION, GARDEN_GRAPHICS_MEMORY.
    static Facts FindOut();
};
