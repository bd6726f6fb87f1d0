// One price with its picture, red while the player can't pay it.
#pragma once

#include <string_view>

#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "ui/settings/styles.h"

class CurrencyCostPairingUI : public Component {
public:
    Ref<Image> _icon;
    Ref<Label> _rich_text;
    StyleColor _default_text_color = Color{0, 0, 0, 1};
    StyleColor _insufficient_cost_color = Color{1, 0, 0, 1};
    NEEDS(_icon, _rich_text);

    // Leaves the text colour as the last UpdateColor call set it.
    void Setup(const Sprite* icon, std::string_view text);
    void Setup(const Sprite* icon, std::string_view text, bool enough);
    // Nothing is remembered or watched here: the caller has to call this again when the balance or
    // the price changes.
    void UpdateColor(bool enough) {
        _rich_text->SetColor(Color(enough ? _default_text_color : _insufficient_cost_color));
    }
    // Acts on the whole object, so icon and text go together.
    void SetActive(bool active) { object().SetActive(active); }
};
