// The texts of the translation sheets by their names: td_ok is "OK" in the player's language. A text needs no
// file besides its row. Each subject has a sheet, which gives a header with its names when the game is built, so a
// mistyped one doesn't compile.
//
//     #include "texts/settings.h"
//     Look::Text(card.New("Title"), td_settings);
//     panel._td_quality_setting = td_quality;
#pragma once

#include "ui/texts/translations.h"

struct TextName {
    const char* id;

    // What the sheet has lost shows its name, and the log tells.
    operator TranslationData*() const;
    TranslationData* operator->() const { return *this; }
};
