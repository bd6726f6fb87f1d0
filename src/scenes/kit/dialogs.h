// Dialogs that come up over a screen. There is one of each, for all who need it; see ui/panels/input_dialogs.h.
#pragma once

#include "engine/canvas/rectangle.h"

class AmountSelectorPanel;
class SharedFloat;
class TextInputPanel;
class TierUpInfoPanel;

namespace Dialogs {

// Wire the channels with the requests to SetActive, Show and ShowPanel.
AmountSelectorPanel& AddAmountSelector(Rectangle& screen, SharedFloat* amount);
TextInputPanel& AddTextInput(Rectangle& screen);
TierUpInfoPanel& AddTierUp(Rectangle& screen);

}  // namespace Dialogs
