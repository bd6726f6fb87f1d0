// Currencies, levels and experience.
#pragma once

#include "scenes/shared_assets.h"

CHANNEL(GameEvent, gold_changed);
NOTICE(GameEvent, currency_almost_full);
CHANNEL(GameEventData, show_currency_animation_ui);  // CurrencyPair
NOTICE(GameEventString, currency_tier_reached);
// Levelling up has three notices: this plain one, one with text and one with data. Code that
// announces it has to raise each form that its listeners use.
NOTICE(GameEvent, attributed_leveled_up);
NOTICE(GameEventString, attributed_leveled_up_string);
NOTICE(GameEventData, attributed_leveled_up_data);
ASSET(Currency, lumen);
ASSET(Currency, gold);
ASSET(Currency, boost_gems);
ASSET(Currency, talent_tokens);
ASSET(Currency, prestige_gems);
// A Currency. The RestedXP asset is rested_bonus in boosts.h.
ASSET(Currency, rested_xp);
ASSET(XPSystemPersistent, xp_player);
ASSET(IdleAttributeLoader, idle_attribute_loader);
