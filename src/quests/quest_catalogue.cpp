/*
 * Gathers the quests that are valid in the current world and answers questions about them.
 * Initialize joins the persistent list with those of the world, groups the result by type and
 * stores it in the shared _valid_quests_current. The lookups and the random choice read these two
 * results, so they are right only after Initialize has run for the world. GetAllQuests goes back
 * to the source lists instead and doesn't depend on it.
 */
#include "quests/quest_catalogue.h"

#include "engine/core/random.h"
#include "engine/scene/template.h"
#include "quests/quest.h"
#include "worlds/worlds.h"

namespace {

// A missing list adds nothing. Empty entries inside a list are copied along, so readers of the
// joined list have to expect them.
void Append(std::vector<QuestInfo*>& quests, const QuestInfos* more) {
    if (more)
        quests.insert(quests.end(), more->Value().begin(), more->Value().end());
}

void Append(std::vector<QuestInfo*>& quests, const QuestInfosSharedList& lists) {
    for (const QuestInfos* list : lists.Value())
        Append(quests, list);
}

}  // namespace

void QuestInfos::Fields(FieldList& field) {
    SharedAssetList::Fields(field);
    field.Optional("quest_step_template", quest_step_template);
    field("_exclude_list", _exclude_list);
}

// A world without an entry gets the persistent quests alone.
void QuestInfosManager::Initialize() {
    std::vector<QuestInfo*> current;
    Append(current, _valid_quests_persistent);
    if (auto* lists = _valid_quests_by_world.Find(_current_world->Value()))
        Append(current, **lists);
    // Without this the quests of the previous world would stay in their groups.
    _quest_infos_by_type.clear();
    for (QuestInfo* quest : current)
        if (quest)
            _quest_infos_by_type[quest->type].push_back(quest);
    // Comes last, as the move empties the vector that the grouping has just read.
    _valid_quests_current->SetValue(std::move(current));
}

const std::vector<QuestInfo*>& QuestInfosManager::GetCurrentlyValidQuests() const {
    return _valid_quests_current->Value();
}

const std::vector<QuestInfo*>& QuestInfosManager::GetCurrentlyValidQuests(QuestType type) const {
    // Gives the reference something lasting to point to when a type has no quests. A reference to
    // a real group holds only until the next Initialize clears the groups.
    static const std::vector<QuestInfo*> none;
    auto found = _quest_infos_by_type.find(type);
    return found == _quest_infos_by_type.end() ? none : found->second;
}

// Searches from the front, so with equal ids the first quest wins, and persistent ones come before
// those of the world.
QuestInfo* QuestInfosManager::GetQuestInfo(std::string_view key) const {
    for (QuestInfo* quest : GetCurrentlyValidQuests())
        if (quest && quest->id == key)
            return quest;
    return nullptr;
}

QuestInfo* QuestInfosManager::GetRandomQuest(QuestType type, bool requirements_met_required,
                                             const std::vector<QuestInfo*>& quests_to_ignore) const {
    std::vector<QuestInfo*> candidates;
    // Only quests that are also in the shared map can be drawn. One that is listed twice enters
    // the draw twice.
    for (QuestInfo* quest : GetCurrentlyValidQuests(type))
        if (_shared_quest_map->GetQuestById(quest->id) && (!requirements_met_required || quest->RequirementsAreMet()))
            candidates.push_back(quest);
    for (QuestInfo* ignored : quests_to_ignore)
        if (auto found = std::ranges::find(candidates, ignored); found != candidates.end())
            candidates.erase(found);
    return candidates.empty() ? nullptr : candidates[size_t(Random::Range(0, int(candidates.size())))];
}

std::vector<QuestInfo*> QuestInfosManager::GetAllQuests() const {
    std::vector<QuestInfo*> listed, each_once;
    for (const auto& [world, lists] : _valid_quests_by_world)
        Append(listed, *lists);
    Append(listed, _valid_quests_persistent);
    // Keeps the first of equal entries and their order: A, B, A becomes A, B. Each quest is
    // compared with all kept so far, which gets slow for long lists.
    for (QuestInfo* quest : listed)
        if (!std::ranges::count(each_once, quest))
            each_once.push_back(quest);
    return each_once;
}

void QuestInfosManager::Fields(FieldList& field) {
    field("_valid_quests_by_world", _valid_quests_by_world);
    field.Optional("_valid_quests_shared", _valid_quests_shared);
    field("_valid_quests_persistent", _valid_quests_persistent);
    field("_valid_quests_current", _valid_quests_current);
    field("_current_world", _current_world);
    field("_shared_quest_map", _shared_quest_map);
}

ASSET_CLASS(QuestInfos);
ASSET_CLASS(QuestInfosSharedList);
ASSET_CLASS(QuestInfosManager);
