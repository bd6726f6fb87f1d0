// What a count refers to: 400 lumen, 3 tulips, 60 seconds. A requirement only names and pictures the thing; conditions,
// costs and rewards say what is to happen with so many of it. The kinds that name another feature's things stand in
// that feature's `…_rules.h`.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "framework/shared_collections.h"

class Currency;
class GameEvent;
class GameEventData;
class GameEventString;
class IdleAttribute;
class Sprite;
class TranslationData;

// A category of requirements.
class RequirementType : public Asset {
public:
    std::string display_name;
    int order = 0;

    void Fields(FieldList& field) override;
};

class Requirement : public Asset {
public:
    RequirementType* type = nullptr;
    TranslationData* action_text = nullptr;
    Sprite* icon = nullptr;

    virtual std::string GetName() const = 0;
    virtual Sprite* Icon() const { return icon; }
    std::string GetOutputString() const;  // for the log

    void Fields(FieldList& field) override;
};

// So many of something. In a file: ["req_gold", 5]
struct RequirementCount {
    Requirement* requirement = nullptr;
    float count = 0;

    std::string DisplayName() const { return requirement->GetName(); }
    RequirementType* type() const { return requirement->type; }
    std::string GetOutputString() const;

    void Items(FieldList& item);
};

class RequirementDatas : public SharedAssetList<Requirement> {};
class Requirements : public SharedAssetList<Requirement> {};

// How one price or one gain is shown in a list.
struct IconAndLabel {
    Sprite* icon = nullptr;
    std::string label;
};

template <class Entry>
std::vector<IconAndLabel> DisplayOf(const std::vector<Entry>& entries) {
    std::vector<IconAndLabel> shown;
    for (const Entry& entry : entries)
        if (entry.ShouldDisplay())
            shown.push_back({entry.Icon(), entry.Label()});
    return shown;
}

template <class Entry, class TextOfEntry>
std::string JoinTexts(const std::vector<Entry>& entries, std::string_view between, TextOfEntry text_of) {
    std::string joined;
    for (const Entry& entry : entries)
        joined.append(&entry == entries.data() ? "" : between).append(std::invoke(text_of, entry));
    return joined;
}

// The amount that a count stands for: itself, or ten to its power. A whole number; halves go to the even neighbour.
float AmountOfCount(float count, bool is_exponent);

// --- Kinds

class RequirementCurrency : public Requirement {
public:
    Currency* _currency = nullptr;
    bool _use_exponential = false;  // a count of 6 is a million

    Currency* currency() const { return _currency; }
    bool use_exponential() const { return _use_exponential; }
    float GetValue(float count) const { return AmountOfCount(count, _use_exponential); }
    float GetValue(int count) const { return GetValue(float(count)); }

    std::string GetName() const override;
    Sprite* Icon() const override;
    void Fields(FieldList& field) override;
};

// None for a requirement of another kind.
Currency* CurrencyOf(Requirement* requirement);

// For things that have no name of their own.
class NamedRequirement : public Requirement {
public:
    std::string display_name;

    std::string GetName() const override { return display_name; }
    void Fields(FieldList& field) override;
};

class RequirementGameEvent : public NamedRequirement {
public:
    GameEvent* game_event = nullptr;
    void Fields(FieldList& field) override;
};

class RequirementGameEventData : public NamedRequirement {
public:
    GameEventData* game_event_data = nullptr;
    void Fields(FieldList& field) override;
};

class RequirementGameEventString : public NamedRequirement {
public:
    GameEventString* game_event_string = nullptr;
    void Fields(FieldList& field) override;
};

namespace GameEventListenerExtensions {

// Listens to the channel of one of these three. With a requirement of another kind there is nothing to end.
Callback<> SetupListener(const Requirement* requirement, Callback<> on_triggered);

}  // namespace GameEventListenerExtensions

class RequirementIdleAttribute : public NamedRequirement {
public:
    IdleAttribute* idle_attribute = nullptr;
    void Fields(FieldList& field) override;
};

class RequirementSeconds : public Requirement {
public:
    float seconds = 0;
    TranslationData* _td_seconds = nullptr;

    std::string GetName() const override;
    void Fields(FieldList& field) override;
};

// The sections of the map, by their number.
class RequirementGridIndex : public Requirement {
public:
    TranslationData* _td_map = nullptr;

    std::string GetName() const override;
    void Fields(FieldList& field) override;
};

class RequirementMisc : public Requirement {
public:
    TranslationData* _td_name = nullptr;

    std::string GetName() const override;
    void Fields(FieldList& field) override;
};
