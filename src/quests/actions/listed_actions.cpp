#include "quests/actions/listed_actions.h"

#include "buildings/building_data.h"
#include "buildings/building_rules.h"
#include "economy/currency.h"
#include "engine/core/rounding.h"
#include "flora/flora_rules.h"
#include "flora/kinds/catalogue.h"
#include "framework/loggers.h"
#include "framework/number_display.h"
#include "inventory/item_rules.h"
#include "minigames/fairy_kinds.h"

namespace {

// What differs between the records: the requirement that one is made from, its key and its picture, and the words of
// the warnings.
template <class Count>
struct Entries;

template <>
struct Entries<FloraCount> {
    using From = RequirementFlora;
    static constexpr bool kWarnsWithBar = false;
    static constexpr const char* kNoneLoaded = " No flora loaded in requirements... issue here...";
    static FloraCount Make(const From& from, float count) { return {from.flora_data, ToInt(count)}; }
    static const std::string& Key(const FloraCount& entry) { return entry.flora->key; }
    static const Sprite* Icon(const FloraCount& entry) { return entry.flora->flora_type->icon(); }
};

template <>
struct Entries<FloraRankCount> {
    using From = RequirementFloraRank;
    static constexpr bool kWarnsWithBar = true;
    static constexpr const char* kNoneLoaded = Entries<FloraCount>::kNoneLoaded;
    static FloraRankCount Make(const From& from, float count) { return {from.flora_rank, ToInt(count)}; }
    static const std::string& Key(const FloraRankCount& entry) { return entry.flora_rank->key; }
    static const Sprite* Icon(const FloraRankCount& entry) { return entry.flora_rank->icon(); }
};

template <>
struct Entries<BuildingCount> {
    using From = RequirementBuilding;
    static constexpr bool kWarnsWithBar = true;
    static constexpr const char* kNoneLoaded = nullptr;
    static BuildingCount Make(const From& from, float count) { return {from.building_data, ToInt(count)}; }
    static const std::string& Key(const BuildingCount& entry) { return entry.building->key; }
    static const Sprite* Icon(const BuildingCount& entry) { return entry.building->type->icon; }
};

template <>
struct Entries<TreasureGoblinCount> {
    using From = RequirementTreasureGoblin;
    static constexpr bool kWarnsWithBar = true;
    static constexpr const char* kNoneLoaded = nullptr;
    static TreasureGoblinCount Make(const From& from, float count) { return {from.treasure_goblin_data, ToInt(count)}; }
    static const std::string& Key(const TreasureGoblinCount& entry) { return entry.treasure_goblin->key; }
    static const Sprite* Icon(const TreasureGoblinCount& entry) { return entry.treasure_goblin->icon; }
};

template <>
struct Entries<ItemCount> {
    using From = RequirementItem;
    static constexpr bool kWarnsWithBar = false;
    static constexpr const char* kNoneLoaded = " No items loaded in requirements... issue here...";
    static ItemCount Make(const From& from, float count) { return {from.item(), ToInt(count)}; }
    static std::string Key(const ItemCount& entry) { return entry.item->GetKey(); }
    static const Sprite* Icon(const ItemCount& entry) { return entry.item->GetIcon(); }
};

template <>
struct Entries<CurrencyCostPairing> {
    using From = RequirementCurrency;
    static constexpr bool kWarnsWithBar = false;
    static constexpr const char* kNoneLoaded = " No Currency loaded in requirements... issue here...";
    static CurrencyCostPairing Make(const From& from, float count) { return {from.currency(), from.GetValue(count)}; }
    static const std::string& Key(const CurrencyCostPairing& entry) { return entry.currency->key; }
    static const Sprite* Icon(const CurrencyCostPairing& entry) { return entry.currency->type->icon; }
};

double GoalOf(const auto& entry) {
    return entry.count;
}

double GoalOf(const CurrencyCostPairing& entry) {
    return entry.cost;
}

}  // namespace

int PercentOfGoal(double amount, double goal) {
    return goal > 0 ? ToInt(std::max(amount, 0.0) * 100 / goal) : 100;
}

std::string AmountOfGoal(double amount, double goal) {
    using DisplayNumberConverter::ConvertNumber;
    std::string text = ConvertNumber(amount, 10);
    (text += '/') += ConvertNumber(goal, 10);
    return text;
}

// --- ListedQuestAction

template <class Count>
std::optional<Count> ListedQuestAction<Count>::Accept(const RequirementCount& requirement) const {
    auto* its_kind = dynamic_cast<typename Entries<Count>::From*>(requirement.requirement);
    return its_kind ? std::optional(Entries<Count>::Make(*its_kind, requirement.count)) : std::nullopt;
}

template <class Count>
void ListedQuestAction<Count>::SetupRequirements(const std::vector<RequirementCount>& requirements) {
    const auto [with_bar, none_loaded] = warnings();
    _required.clear();
    for (const RequirementCount& requirement : requirements) {
        if (std::optional<Count> entry = Accept(requirement))
            _required.push_back(*entry);
        else
            WarnOfRequirement(requirement, ClassName<typename Entries<Count>::From>(), with_bar);
    }
    if (none_loaded && _required.empty())
        _logger->LogWarning(name() + none_loaded, this);
}

template <class Count>
auto ListedQuestAction<Count>::warnings() const -> Warnings {
    return {Entries<Count>::kWarnsWithBar, Entries<Count>::kNoneLoaded};
}

template <class Count>
void ListedQuestAction<Count>::CheckIfStepIsFinished() {
    if (std::ranges::all_of(_required, [this](const Count& entry) { return IsDone(entry); }))
        FinishQuestStepAction();
}

template <class Count>
bool ListedQuestAction<Count>::IsDone(const Count& entry) const {
    return AmountOf(entry) >= GoalOf(entry);
}

template <class Count>
ProgressAndGoal ListedQuestAction<Count>::GetProgressAndGoal() const {
    double progress = 0, goal = 0;
    for (const Count& entry : _required) {
        progress += AmountOf(entry);
        goal += GoalOf(entry);
    }
    return {ToInt(progress), ToInt(goal)};
}

template <class Count>
const Sprite* ListedQuestAction<Count>::GetIcon() const {
    return _required.empty() ? nullptr : Entries<Count>::Icon(_required.front());
}

template <class Count>
std::string ListedQuestAction<Count>::GetStatus() const {
    auto line_of = [this](const Count& entry) { return StatusLine(entry, std::min(AmountOf(entry), GoalOf(entry))); };
    return _required.size() == 1 ? line_of(_required.front()) : JoinTexts(_required, "\n", line_of);
}

template <class Count>
DoneLines ListedQuestAction<Count>::GetDoneLines() const {
    DoneLines done;
    if (_required.size() > 1)
        for (size_t line = 0; line < std::min(_required.size(), done.size()); ++line)
            done[line] = IsDone(_required[line]);
    return done;
}

// --- TalliedQuestAction

template <class Count, class Amount>
void TalliedQuestAction<Count, Amount>::SetupRequirements(const std::vector<RequirementCount>& requirements) {
    ListedQuestAction<Count>::SetupRequirements(requirements);
    _amounts.Clear();  // of the quest that had this object before
}

template <class Count, class Amount>
void TalliedQuestAction<Count, Amount>::ResetData() {
    _amounts.Clear();
    CreditWhatTheGardenHas();
}

template <class Count, class Amount>
void TalliedQuestAction<Count, Amount>::CreditWhatTheGardenHas() {
    for (const Count& entry : this->_required) {
        Amount& amount = _amounts[Entries<Count>::Key(entry)];
        amount = std::max(amount, Amount(std::min<double>(StartingAmount(entry), GoalOf(entry))));
    }
}

template <class Count, class Amount>
std::string TalliedQuestAction<Count, Amount>::GetState() const {
    return QuestAction::GetObjectAsJson(_amounts);
}

template <class Count, class Amount>
void TalliedQuestAction<Count, Amount>::SetQuestStepActionState(const std::string& state) {
    try {
        if (auto saved = QuestAction::ConvertJson<decltype(_amounts)>(state))
            _amounts = std::move(*saved);
    } catch (const JsonError&) {
        this->WarnOfUnreadableState();
    }
    bool lacks_entry = false;
    for (const Count& entry : this->_required)
        lacks_entry |= _amounts.Add(Entries<Count>::Key(entry), Amount());
    if (lacks_entry)
        this->GiveUpOnSavedState();
    CreditWhatTheGardenHas();
    this->UpdateState();
}

template <class Count, class Amount>
void TalliedQuestAction<Count, Amount>::SetActionAsCompleted() {
    bool has_changed = false;
    for (const Count& entry : this->_required) {
        const auto goal = Amount(GoalOf(entry));
        has_changed |= std::exchange(_amounts[Entries<Count>::Key(entry)], goal) != goal;
    }
    if (has_changed)
        this->UpdateState();
}

template <class Count, class Amount>
double TalliedQuestAction<Count, Amount>::AmountOf(const Count& entry) const {
    const Amount* amount = _amounts.Find(Entries<Count>::Key(entry));
    return amount ? double(*amount) : 0;
}

template <class Count, class Amount>
double TalliedQuestAction<Count, Amount>::Remaining(const Count& entry) const {
    return GoalOf(entry) - AmountOf(entry);
}

template <class Count, class Amount>
bool TalliedQuestAction<Count, Amount>::AddTo(std::string_view key, Amount amount) {
    Amount* sum = this->is_live() ? _amounts.Find(key) : nullptr;
    if (sum)
        *sum = Amount(std::min<double>(double(*sum) + amount, std::numeric_limits<Amount>::max()));
    return sum;
}

template <class Count, class Amount>
void TalliedQuestAction<Count, Amount>::CountOne(std::string_view key, std::string_view any_key) {
    const bool counts_for_any = key != any_key && AddTo(any_key, 1);
    if (AddTo(key, 1) || counts_for_any)
        this->UpdateStateAndCheck();
}

template class ListedQuestAction<FloraCount>;
template class ListedQuestAction<FloraRankCount>;
template class ListedQuestAction<BuildingCount>;
template class ListedQuestAction<TreasureGoblinCount>;
template class ListedQuestAction<ItemCount>;
template class ListedQuestAction<CurrencyCostPairing>;
template class TalliedQuestAction<FloraCount>;
template class TalliedQuestAction<FloraCount, bool>;
template class TalliedQuestAction<FloraRankCount>;
template class TalliedQuestAction<BuildingCount>;
template class TalliedQuestAction<TreasureGoblinCount>;
template class TalliedQuestAction<ItemCount>;
template class TalliedQuestAction<CurrencyCostPairing, double>;
