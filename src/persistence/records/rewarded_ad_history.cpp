/*
 * Hands an ad's strategy and time to the field list.
 */
#include "persistence/records/rewarded_ad_history.h"

void RewardedAdHistory::Fields(FieldList& field) {
    field("strategy", strategy);
    field("time", time);
}
