// Boosts, offers, gifts, and what time away brings.
#pragma once

#include "scenes/shared_assets.h"

CHANNEL(GameEvent, out_of_premium_gems);
// The field says boost gems and the event premium gems, so a search for one name misses the other.
FIELD(_out_of_boost_gems, out_of_premium_gems);
CHANNEL(GameEventData, offer_creature_tapped);           // the creature
// This channel and the next two carry the same payload type, so just the channel tells showing,
// buying and expiry apart.
CHANNEL(GameEventData, show_boost_special_offer_panel);  // BoostSpecialOffer
CHANNEL(GameEventData, purchase_special_offer);          // BoostSpecialOffer
CHANNEL(GameEventData, special_offer_expired);           // BoostSpecialOffer
NOTICE(GameEvent, show_rested_xp_panel);
NOTICE(GameEventString, boost_interaction);
NOTICE(GameEventString, daily_reward_interaction);
NOTICE(GameEventString, idle_income_interaction);
NOTICE(GameEvent, boost_free_gems_available);
NOTICE(GameEvent, boost_free_gems_received);
ASSET(BoostLoader, boost_loader);
ASSET(SharedBoosts, valid_boosts);
ASSET(SharedBoostSpecialOffers, boost_special_offers);
ASSET(BoostDailyRewardCalendarManager, bdr_calendar_manager);
ASSET(SharedBool, daily_reward_is_available);
ASSET(FreeCurrencyData, free_gems);
FIELD(_free_currency_data, free_gems);
ASSET(IdleIncomeBankManager, lumen_bank);
// The field's name speaks of idle income, but the asset is called lumen_bank.
FIELD(_idle_income_manager, lumen_bank);
// Not to be confused with rested_xp, which is a Currency in economy.h.
ASSET(RestedXP, rested_bonus);
FIELD(_rested_xp, rested_bonus);
ASSET(SharedBool, rested_xp_status);
ASSET(SharedFloat, early_game_boost_rate);
