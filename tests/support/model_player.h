// The player whom the game's pace is made for. He may read the game's state to decide, but he acts only as a person
// can: by taps and drags on what is on the screen, once every 1.8 seconds. Whenever he is free he does the first thing
// on his list that he can.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "support/garden_test.h"

class BuildableObject;
class BuildingData;
class MergeRecipe;

class ModelPlayer : public GardenTest {
protected:
    ModelPlayer() { is_welcomed_back_ = true; }

    // Until he has played so long in all, or it has come.
    void PlayUntil(double minutes, const std::function<bool()>& is_enough = {});
    // One deed, or a moment's wait.
    void Act();

    double minutes_played() const { return seconds_played_ / 60; }
    double longest_wait() const { return longest_wait_; }  // seconds in which he had nothing to do
    int purchases_in_store() const { return purchases_in_store_; }

    struct Milestone {
        const char* what;
        double earliest, latest;  // minutes
        std::function<bool()> holds;
    };
    static const std::vector<Milestone>& Milestones();
    // When he got there.
    std::optional<double> MinutesTo(const std::string& milestone) const;
    // Beside their bands.
    std::string MilestoneTable() const;

private:
    // The next big thing that he saves for.
    struct Wish {
        double price;
        std::function<bool()> buy;
    };

    // --- His list. Each says whether there was something to do.

    bool CloseNotices();
    bool CatchFairy();
    bool Gather();
    bool PlayMinigame();
    bool CollectQuest();
    bool FinishResearch();
    bool BuyWish();
    bool Water();
    bool Merge();
    bool ClearBuildingSite();
    bool PullWeed();
    bool Sow();
    bool ClearLand();
    bool BuySeeds();
    bool Till();
    bool MakeRoom();

    std::vector<Wish> Wishes();
    std::vector<Wish> WishesForRoomInJars();
    std::optional<Wish> WishToBuild(BuildingData& building, const char* tab);
    std::optional<Wish> WishToUpgrade(BuildableObject* building, const char* panel);
    std::optional<Wish> WishToResearch();
    std::vector<Coord> BuildingSite() const;
    std::vector<FloraController*> Ingredients(const MergeRecipe& recipe) const;

    // --- His hands. Each says whether it could be done.

    bool Press(const Target& button);
    bool PressAny(std::initializer_list<std::string> buttons);
    // Also where the ring asks which of several things he means.
    bool Touch(Component& thing, float height = 0.2f);
    bool UseTool(const std::function<int(const class Item&)>& liking);
    bool DigUp(FloraController& plant);
    // Closes whatever a deed has left open, and gives back whether the deed was done.
    bool Leave(bool is_done);
    void Wait(double seconds);

    double seconds_played_ = 0, waiting_ = 0, longest_wait_ = 0;
    int purchases_in_store_ = 0;
    std::map<std::string, double> reached_;
    std::map<std::string, Ref<SceneObject>> panels_;
};
