// Texts with every tag, in many languages.
#include "engine/canvas/canvas_tweens.h"
#include "engine/render/font.h"
#include "scenes/kit/look.h"
#include "showroom/pages.h"

namespace {

// Builds a list of sample texts that puts the label's tags, scripts and fonts to use. AddText
// makes a row as tall as its words and gives back the label, so ShowTexts can go on to animate it
// or change its font. The close button goes back to the caller.
Label& AddText(Rectangle& rows, std::string_view text, bool right_to_left = false) {
    Rectangle& row = Look::Row(rows.New("Text")).AsColumn(0, {30, 20}, Spot::kTopLeft).FitHeight();
    Label& label = Look::Text(row.New("Words").FitHeight(), text);
    label.SetRightToLeft(right_to_left);
    return label;
}

}  // namespace

Button& ShowTexts(Rectangle& page) {
    Look::Panel panel = Look::ListPanel(page, "Texts");
    AddText(panel.rows,
            "<b>Bold</b>, <color=#D85F4B>red</color>, <color=\"purple\">purple</color>, <size=56>large</size>, "
            "<size=\"28\">small</size>, <sprite name=\"icon_lumen\">, <b><color=#467D7D>all <size=52>of</size> "
            "it</color> <sprite name=icon_gempile></b> and <u>no tag</u>: ∑ ½ € → ♥");
    // Starts empty, since the tween below writes the words.
    Label& typed = AddText(panel.rows, "");
    Tweens::Type(typed, "This one is typed out, <b>letter by letter</b> <sprite name=\"icon_florasimple\">", 3)
        .Loops(kEndless);
    Label& counted = AddText(panel.rows, "0");
    Tweens::Count(counted, 0, 1234567, 5).Loops(kEndless, Loop::kBackAndForth);
    // AddText doesn't look at the script: without the flag a text is set left to right.
    AddText(panel.rows,
            "ازرع 3 زهور <b>توليب</b> في الحديقة <sprite name=icon_tulips> ثم اجمع <color=#D85F4B>+24</color> لومن.",
            true);
    AddText(panel.rows,
            "שתלו 3 <b>צבעונים</b> בגינה <sprite name=icon_tulips> ואספו <color=#D85F4B>+24</color> לומן (Lumen).",
            true);
    AddText(panel.rows,
            "庭に<b>チューリップ</b>を3本植えて<sprite "
            "name=icon_tulips>、ルーメンを<color=#D85F4B>24</color>集めましょう。");
    // This row and the Korean one name a font of their own; the others stay with what Look::Text
    // gave them.
    AddText(panel.rows, "在花园里种三株<b>郁金香</b><sprite name=icon_tulips>，收集<color=#D85F4B>24</color>点流明。")
        .SetFont(Fonts::Find("Chinese"));
    AddText(panel.rows, "정원에 <b>튤립</b> 세 송이를 심으세요.").SetFont(Fonts::Find("Korean"));
    AddText(panel.rows, "Посадите три тюльпана. Φύτεψε τρεις τουλίπες. ปลูกทิวลิปสามต้น तीन ट्यूलिप लगाओ।");
    return panel.close;
}
