/*
 * Fills in the icon and text; only the overload that takes enough also sets the text colour.
 */
#include "economy/panels/price_label.h"

void CurrencyCostPairingUI::Setup(const Sprite* icon, std::string_view text) {
    _icon->SetSprite(icon);
    _rich_text->SetText(text);
}

void CurrencyCostPairingUI::Setup(const Sprite* icon, std::string_view text, bool enough) {
    Setup(icon, text);
    UpdateColor(enough);
}
