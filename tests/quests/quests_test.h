// Plays with quests: the story's, and those that a test writes for itself.
#pragma once

#include "flora/plants_test.h"
#include "framework/game_events_manager.h"
#include "inventory/inventory_space.h"
#include "quests/quest.h"
#include "quests/quest_catalogue.h"
#include "scenes/shared/app.h"
#include "scenes/shared/inventory.h"
#include "scenes/shared/quests.h"

// Gives tests a short way to look up quests by id and to add some of their own. Write only notes a
// quest in written_; Start listens for world_started while the game comes up, and turns each note
// into a QuestInfo in the catalogue at that moment. So a quest written or forgotten in the middle
// of a test takes effect at the next Restart, and its saved state then meets the new version.
class QuestsTest : public PlantsTest {
protected:
    // The id must be in the quest map of the current world, for the result of Find isn't checked.
    // Use GetQuestById for a quest that may be absent.
    static Quest& Called(const std::string& id) { return *quest_map->Value().Find(id)->get(); }
    static QuestState StateOf(const std::string& id) { return Called(id).state; }
    // Of the step that it has reached, or of its last one.
    static const QuestStepState& StepOf(const std::string& id) {
        // Once all steps are done the index equals total_steps: with two steps it is 2, and this
        // gives step 1. A quest without steps has none to give, so ask only for its state.
        const Quest& quest = Called(id);
        return *quest.GetQuestStepState(std::min(quest.current_quest_step_index(), quest.total_steps() - 1));
    }
    static std::string ProgressOf(const std::string& id) {
        return Format("{0}/{1}", StepOf(id).progress, StepOf(id).progress_goal);
    }
    static const std::vector<QuestInfo*>& Story() { return Assets::Get<QuestInfos>("meadow_story")->Value(); }
    static InventorySpace& Bag() { return *player_inventory->Value(); }

    // As a save has it whose player has come so far.
    void GoOnAt(int number) {
        // Number 5 finishes quest_01 to quest_04. Only the state is set, without FinishQuest, so
        // no reward is paid. Quests that are finished already stay so, which means that a test can
        // go forwards but not back.
        for (int before = 1; before < number; ++before)
            Called(Format("quest_{0:D2}", before)).state = QuestState::FINISHED;
        Restart();
    }
    // Takes the reward of the quest on the card, and leaves the panel closed for the next step of
    // the test.
    void Collect() {
        CloseNews();
        Play(0.6);
        Use("Quest card/Cards");
        Use("Quest log/Collect");
        CloseNews();
        Use("Panels/td_quests/Close");
    }

    // --- Quests of the test's own. They are there from the next Restart on.

    struct Deed {
        std::string action;                                 // "plant" for action_plant
        std::vector<std::pair<std::string, float>> counts;  // "tulip_1" for req_tulip_1
    };
    using Steps = std::vector<std::vector<Deed>>;
    // Each inner list of steps is one step with its deeds. A second Write with the same id
    // replaces the first, and change runs last, so it can override what AddToCatalogue sets.
    void Write(const std::string& id, Steps steps, std::function<void(QuestInfo&)> change = {}) {
        written_[id] = {std::move(steps), std::move(change)};
    }
    void Forget(const std::string& id) { written_.Remove(id); }

    void Start() override {
        const auto hearing = channel_raised.Add([this](const Asset& channel) {
            if (channel.name() == world_started.name())
                for (const auto& [id, quest] : written_)
                    AddToCatalogue(id, quest.first, quest.second);
        });
        PlantsTest::Start();
        // Removed again, so that a journey to another world within a test doesn't add the quests a
        // second time.
        channel_raised.Remove(hearing);
    }

private:
    static void AddToCatalogue(const std::string& id, const Steps& steps,
                               const std::function<void(QuestInfo&)>& change) {
        QuestInfo& info = *Assets::Create<QuestInfo>(id);
        info.id = info.display_name = id;
        info.type = QuestType::Achievement;
        for (const auto& deeds : steps) {
            QuestStepData& step = info.quest_step_data.emplace_back();
            step.template_object = Template::Find("Quest step");
            step.auto_complete_step = true;
            for (const Deed& deed : deeds) {
                auto& pair = step.quest_step_action_data_pairs.emplace_back();
                pair.questStepActionData = Assets::Get<QuestActionData>("action_" + deed.action);
                for (const auto& [what, count] : deed.counts)
                    pair.requirements.push_back({Assets::Get<Requirement>("req_" + what), count});
            }
        }
        if (change)
            change(info);
        quest_infos_manager->_valid_quests_persistent->Add(&info);
    }

    // Kept in the fixture and not in the game, so it outlasts a Restart.
    OrderedMap<std::string, std::pair<Steps, std::function<void(QuestInfo&)>>> written_;
};
