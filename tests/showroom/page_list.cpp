// As many rows as a journal ever gets.
#include "engine/core/format.h"
#include "engine/render/models.h"
#include "scenes/kit/look.h"
#include "showroom/pages.h"

// Builds a list panel of 500 rows in one go. Each row gets a picture, a numbered name, a dim line
// and a price button that is wired to hide that row. The caller gets the panel's close button and
// decides what it does.
Button& ShowManyRows(Rectangle& page) {
    const char* models[] = {"tulip_1", "tulip_2", "tulip_3", "tulip_4",    "tulip_5", "daisy_1",  "daisy_2", "daisy_3",
                            "daisy_4", "daisy_5", "spire_1", "spire_2",    "spire_3", "spire_4",  "spire_5", "weed",
                            "rock",    "gift",    "bower",   "greenhouse", "compost", "lumen_jar"};
    Look::Panel panel = Look::ListPanel(page, "500 things");
    for (int i = 0; i < 500; ++i) {
        // 22 models go round: i = 22 is tulip_1 again, named "23. tulip_1".
        const char* model = models[size_t(i) % std::size(models)];
        Rectangle& row = Look::Row(panel.rows.New("Row").SetHeight(228)).AsRow(24, 22);
        Look::Picture(row.New("Picture").SetWidth(184), model);
        Rectangle& texts = row.New("Texts");
        Look::Text(texts.New("Name").AlongTop(56, {0, 38, 0, 0}), Format("{0}. {1}", i + 1, model), Look::kName)
            .SetOneLine(true);
        Look::DimText(texts.New("Use").AlongTop(50, {0, 96, 0, 0}), "Taps put it aside", 36).SetOneLine(true);
        auto& button = Look::Button(row.New("Take").SetSize({236, 112}), Format("{0:N0}", (i + 1) * 250), Look::kPrice,
                                    "icon_lumen");
        // i = 2, 5, 8 and so on: from the third row on, every third button can't be pressed.
        button.SetInteractable(i % 3 != 2);
        button.on_click.Wire(&row.object(), &SceneObject::SetActive, false);
    }
    return panel.close;
}
