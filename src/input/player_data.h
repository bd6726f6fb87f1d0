// The player as an asset. All that he has is kept by the features, so it has nothing to do when a world is loaded.
#pragma once

#include "economy/currency.h"
#include "framework/shared_collections.h"

class SharedCurrencyQueue : public SharedQueue<CurrencyPairing> {};

class PlayerData : public Asset {
public:
    int level = 0;
    std::vector<Currency*> currencies;
    SharedCurrencyQueue* currency_gained_from_enemies = nullptr;

    void Setup() {}
    void SetupDictionary() {}
    void ResetDictionary() {}

    void Fields(FieldList& field) override;
};
