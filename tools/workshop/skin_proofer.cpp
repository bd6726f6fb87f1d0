/*
 * Checks that skins and quests agree on which quest unlocks which skin, and mends them on request.
 * A link has two halves: an unlock condition on the skin that names the quest, and a reward line
 * on the quest that gives the skin. CheckSkinDatas starts from the conditions and looks for the
 * rewards, and CheckQuests goes the other way. The "skins" command runs one or both over the
 * content that the workbench opened, and has the changes kept. Both checks report what they found
 * before their own mending, so a second run is needed to see what is left.
 */
#include "workshop/skin_proofer.h"

#include "quests/quest_catalogue.h"
#include "quests/quest_rules.h"
#include "workshop/workbench.h"
#include "worlds/skins.h"
#include "worlds/world_rules.h"

namespace {

const QuestInfo* QuestIn(const ConditionCount& condition) {
    // The cast gives null both for another kind of requirement and for none at all, so callers
    // need to test only the result.
    auto* requirement = dynamic_cast<const RequirementQuest*>(condition.requirement);
    return requirement ? requirement->quest_info : nullptr;
}

bool NamesTheQuest(const SkinData& skin, const QuestInfo& quest) {
    // Quests are compared by address here, while QuestsThatDoNotGive looks them up by id.
    return std::ranges::count(skin.unlock_requirement.unlock_conditions, &quest, QuestIn) > 0;
}

// A reward tells only the skin's type; the requirement on its line tells which skin of that type
// is meant. Both must match, and the count doesn't matter.
bool GivesTheSkin(const QuestInfo& quest, const SkinData& skin) {
    return std::ranges::any_of(quest.rewards.rewards_pair(), [&](const RewardCount& line) {
        auto* reward = dynamic_cast<const RewardSkinData*>(line.reward);
        return reward && reward->skin_type() == skin.type && line.requirement == skin.requirement;
    });
}

// Takes away one line at most, equal in reward, requirement and count. If there is none, the quest
// stays as it is.
void RemoveTheFirst(QuestInfo& quest, const RewardCount& unwanted) {
    auto& lines = quest.rewards._rewards_pair;
    const auto found = std::ranges::find_if(lines, [&](const RewardCount& line) {
        return line.reward == unwanted.reward && line.requirement == unwanted.requirement &&
               line.count == unwanted.count;
    });
    if (found != lines.end())
        lines.erase(found);
}

// The result is true when all is in order. Without --link or --unlink the command only reports.
const Command skins("skins", "holds the skins that quests give against the quests that skins name",
                    {{"--link", "", "adds each missing half, and takes away rewards that name no skin"},
                     {"--unlink", "", "takes each lone half away"},
                     {"--only", "SIDE", "\"skins\" or \"quests\": looks only at the halves that stand there"},
                     kWriteOption,
                     kContentOption},
                    [](Call& call) {
                        const std::string side = call.Text("--only");
                        const bool unlinks = call.Has("--unlink");
                        if (unlinks && call.Has("--link"))
                            throw WrongCall("It is either --link or --unlink");
                        if (call.Has("--only") && side != "skins" && side != "quests")
                            throw WrongCall("There is no side " + side);
                        Workbench bench(call);
                        if (!bench.is_in_order())
                            return false;
                        auto proof = [&](bool update) {
                            auto& proofer = *Assets::Get<SkinDataUnlockConditionProofer>("skin_proofer");
                            // Kept in a variable so that the quests are checked even when the
                            // skins fail; joined directly by &&, the second report would be lost.
                            // A side that --only leaves out counts as fine. The skins go first, so
                            // CheckQuests already sees the conditions they have lost.
                            const bool skins_are_fine = side == "quests" || proofer.CheckSkinDatas(update, unlinks);
                            return (side == "skins" || proofer.CheckQuests(update, unlinks)) && skins_are_fine;
                        };
                        if (!unlinks && !call.Has("--link"))
                            return proof(false);
                        // Tells how things stood before the mending, so false here doesn't mean
                        // that the mending failed.
                        const bool was_in_order = proof(true);
                        bench.KeepChanges();
                        if (was_in_order || !call.Has(kWriteOption.name))
                            return was_in_order;
                        call.out << "What is left:\n";
                        // One pass may leave something: CheckQuests mends a single skin for each
                        // quest, and a skin without valid unlock conditions is only reported. This
                        // second look decides the result.
                        return proof(false);
                    });

}  // namespace

// --- From the skins' side

bool SkinDataUnlockConditionProofer::CheckSkinDatas(bool update, bool update_remove) {
    std::vector<const Asset*> no_unlock;
    Unlinked unlinked;
    for (SkinData* skin : _valid_skin_datas->Value()) {
        if (!skin)
            continue;
        // Such a skin is reported and left out of the search for quests, since its conditions
        // can't be relied on.
        if (skin->unlock_requirement.HasInvalidCostsOrConditions()) {
            Log::Warning(Format("{0} Skin data {1} has no unlock requirement set.", this, skin), skin);
            no_unlock.push_back(skin);
            continue;
        }
        // The quests come as a list of their own, so conditions can be removed from the skin
        // inside this loop without disturbing it.
        for (QuestInfo* quest : QuestsThatDoNotGive(*skin, unlinked))
            if (update && update_remove)
                skin->unlock_requirement.RemoveUnlockCondition({_cond_quest_progress, quest->requirement, 1});
            else if (update)
                AddReward(*quest, *skin);
    }
    OutputList("sds_with_no_unlock", no_unlock);
    OutputDictionary("sds_with_unlinked_quests", unlinked);
    return no_unlock.empty() && unlinked.empty();
}

std::vector<QuestInfo*> SkinDataUnlockConditionProofer::QuestsThatDoNotGive(const SkinData& skin,
                                                                            Unlinked& unlinked) const {
    // Collects only quests that can be mended. A condition that names a quest outside the valid
    // ones marks the skin as unlinked but adds nothing here.
    std::vector<QuestInfo*> quests;
    for (const ConditionCount& condition : skin.unlock_requirement.unlock_conditions) {
        const QuestInfo* named = QuestIn(condition);
        if (!named)
            Log::Warning(Format("{0} {1} skin_data has a requirement that is non quest", this, &skin), &skin);
        // The weekly quest may be named by a skin without giving it, so it is passed over without
        // a warning.
        if (!named || named == _weekly_quest)
            continue;
        const auto& valid = _valid_quests->Value();
        const auto found = std::ranges::find_if(valid, [&](auto* quest) { return quest && quest->id == named->id; });
        if (found == valid.end()) {
            Log::Warning(
                Format("{0} Skin data {1} has unlock condition {2} with quest {3} that is not in valid quests.", this,
                       &skin, condition.requirement, named->id),
                &skin);
            // The entry shows the first quest that can be mended, or null while there is none. If
            // a skin names an unknown quest and then a lone quest A, the entry is null at first
            // and A in the end.
            unlinked[&skin] = quests.empty() ? nullptr : quests.front();
        } else if (!GivesTheSkin(**found, skin)) {
            quests.push_back(*found);
            unlinked[&skin] = quests.front();
        }
    }
    return quests;
}

void SkinDataUnlockConditionProofer::AddReward(QuestInfo& quest, const SkinData& skin) const {
    RewardSkinData* reward = RewardFor(skin);
    // Without a reward of the skin's type there is nothing to link with. The quest stays
    // unchanged, and the skin is reported again by the next check.
    if (!reward)
        return Log::Warning(name() + " Reward skin is missing from available types to link", &skin);
    if (GivesTheSkin(quest, skin))  // the skin has named it twice
        return;
    Log::Message(Format("{0} Updating {1} {2} to {3}", this, reward, skin.requirement, quest.id), &quest);
    quest.rewards.AddReward({reward, skin.requirement, 1});
}

// --- From the quests' side

bool SkinDataUnlockConditionProofer::CheckQuests(bool update, bool update_remove) {
    std::vector<const Asset*> invalid;
    Unlinked unlinked;
    for (QuestInfo* quest : _valid_quests->Value()) {
        if (!quest)
            continue;
        // Holds the first skin that doesn't name this quest. If the quest gives X and Y and
        // neither names it, this pass reports and mends X, and the next one finds Y.
        SkinData* lone = nullptr;
        // Holds copies, because the lines are erased from the quest only after the loop over them
        // has ended.
        std::vector<RewardCount> of_no_skin;
        for (const RewardCount& line : quest->rewards.rewards_pair()) {
            // Rewards of other types are none of this check's business. One that has the type but
            // isn't a RewardSkinData is reported below and not removed.
            if (!line.reward || line.reward->type != _reward_type)
                continue;
            auto* reward = dynamic_cast<const RewardSkinData*>(line.reward);
            SkinData* skin = reward ? GetSkinData(line.requirement, reward->skin_type()) : nullptr;
            if (!reward)
                Log::Warning(Format("{0} Invalid reward on {1} on {2}", this, line.reward, quest), quest);
            else if (!skin)
                of_no_skin.push_back(line);
            if (!skin)
                invalid.push_back(quest);
            else if (!lone && !NamesTheQuest(*skin, *quest))
                unlinked[quest] = lone = skin;
        }
        if (!update)
            continue;
        // Done for linking and unlinking alike, since a reward without a skin has no other half to
        // add. Two equal lines stand in the list twice, and each round removes one of them.
        for (const RewardCount& line : of_no_skin) {
            Log::Message(Format("{0} Updating {1} removing {2} {3}", this, quest->id, line.reward, line.requirement),
                         quest);
            RemoveTheFirst(*quest, line);
        }
        if (lone && update_remove)
            RemoveReward(*quest, *lone);
        else if (lone)
            AddCondition(*lone, *quest);
    }
    OutputDictionary("quests_with_unlinked_sds", unlinked);
    OutputList("quests_with_invalid_sds", invalid);
    // Both lists were filled before the mending, so this is false even when every fault was put
    // right. A quest appears in the invalid list once for each bad line.
    return unlinked.empty() && invalid.empty();
}

void SkinDataUnlockConditionProofer::RemoveReward(QuestInfo& quest, const SkinData& skin) const {
    // Looks for a line with the count 1, as AddReward writes it; a line with another count is not
    // matched.
    if (RewardSkinData* reward = RewardFor(skin))
        RemoveTheFirst(quest, {reward, skin.requirement, 1});
    else
        Log::Warning(name() + " No reward skin value available", &skin);
}

void SkinDataUnlockConditionProofer::AddCondition(SkinData& skin, const QuestInfo& quest) const {
    Log::Message(Format("{0} Updating {1} adding new quest requirement {2}", this, &skin, &quest), &skin);
    // The condition points at the quest's requirement and not at the quest itself, so a quest
    // without one can't be linked from this side.
    if (quest.requirement)
        skin.unlock_requirement.AddUnlockCondition({_cond_quest_progress, quest.requirement, 1});
    else
        Log::Warning(name() + " Null requirement on quest " + quest.id, &quest);
}

// --- Both

SkinData* SkinDataUnlockConditionProofer::GetSkinData(const Requirement* requirement,
                                                      const SkinType* _skin_type) const {
    // Requirement and type together identify a skin, and the first match wins. Empty entries in
    // the list are skipped.
    for (SkinData* skin : _valid_skin_datas->Value())
        if (skin && skin->requirement == requirement && skin->type == _skin_type)
            return skin;
    Log::Warning(Format("{0} No skin data found for requirement {1} in skin datas", this, requirement), this);
    return nullptr;
}

// The first reward of the skin's type serves all skins of that type. Null means that there is
// none, and the callers do the warning.
RewardSkinData* SkinDataUnlockConditionProofer::RewardFor(const SkinData& skin) const {
    for (RewardSkinData* reward : _reward_skin_datas)
        if (reward && reward->skin_type() == skin.type)
            return reward;
    return nullptr;
}

void SkinDataUnlockConditionProofer::OutputList(const std::string& name,
                                                const std::vector<const Asset*>& my_list) const {
    std::vector<std::string> lines;
    for (const Asset* item : my_list)
        lines.push_back(item->name());
    Output(name, lines);
}

void SkinDataUnlockConditionProofer::OutputDictionary(const std::string& name,
                                                      const OrderedMap<const Asset*, const Asset*>& my_list) const {
    std::vector<std::string> lines;
    for (const auto& [key, value] : my_list)
        lines.push_back(key->name() + " - " + (value ? value->name() : ""));
    Output(name, lines);
}

void SkinDataUnlockConditionProofer::Output(const std::string& name, const std::vector<std::string>& lines) const {
    // Two lines under the name "x" give "x (2)" with both below it, and none give "x: None". All
    // goes out as a single message, so a report stays in one piece.
    std::string report = lines.empty() ? name + ": None" : Format("{0} ({1})", name, int(lines.size()));
    for (const std::string& line : lines)
        report += "\n" + line;
    Log::Message(report, this);
}

void SkinDataUnlockConditionProofer::Fields(FieldList& field) {
    field("_cond_quest_progress", _cond_quest_progress);
    field("_valid_quests", _valid_quests);
    // May be left out of the asset; then no quest is passed over as the weekly one.
    field.Optional("_weekly_quest", _weekly_quest);
    field("_reward_skin_datas", _reward_skin_datas);
    field("_reward_type", _reward_type);
    field("_valid_skin_datas", _valid_skin_datas);
}

ASSET_CLASS(SkinDataUnlockConditionProofer);
