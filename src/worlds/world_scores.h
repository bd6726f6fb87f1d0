// What a run of a world is worth in points.
#pragma once

#include <string>
#include <vector>

#include "engine/data/asset.h"

class Lives;
class SharedInt;
class TimeData;
class TranslationData;

// "01:14:59", and from a day on "1d 02:30".
std::string RunTimeText(double seconds);

class WorldScore : public Asset {
public:
    std::string description;
    TranslationData* _td_description = nullptr;
    int _max_value = 1;  // the value that gives all points; above 0
    int _max_score = 10000;

    virtual int GetValue() const { return 0; }
    virtual std::string StringValue() const { return ""; }

    int Get() const;
    int GetMaxScore() const { return _max_score; }
    std::string GetDescription() const;  // translated where there is a translation

    void Fields(FieldList& field) override;
};

// The sooner, the better.
class WorldScoreTime : public WorldScore {
public:
    TimeData* _time_data = nullptr;

    int GetValue() const override;
    std::string StringValue() const override;
    void Fields(FieldList& field) override;
};

// The fewer, the better.
class WorldScoreLives : public WorldScore {
public:
    Lives* _lives = nullptr;

    int GetValue() const override;
    std::string StringValue() const override;
    void Fields(FieldList& field) override;
};

// The fewer, the better.
class WorldScorePrestige : public WorldScore {
public:
    SharedInt* _prestiges = nullptr;

    int GetValue() const override;
    std::string StringValue() const override;
    void Fields(FieldList& field) override;
};

// Those beyond the first count.
class WorldScoreWave : public WorldScore {
public:
    SharedInt* _curr_wave_index = nullptr;

    int GetValue() const override;
    std::string StringValue() const override { return std::to_string(GetValue()); }
    void Fields(FieldList& field) override;
};

// Marks a world that gives no points.
class WorldScoreNone : public WorldScore {
public:
    int GetValue() const override { return -1; }
};

class WorldScores : public Asset {
public:
    static constexpr int kBestTotal = 10000;
    struct Line {
        std::string label;
        int points = 0;
    };

    std::vector<WorldScore*> scores;

    int Get() const;
    int GetMaxScore() const;
    std::vector<Line> GetList() const;
    // Scaled so that the best of runs gets kBestTotal in all.
    std::vector<Line> GetScaledList() const;
    std::string GetString() const;

    void Fields(FieldList& field) override { field("scores", scores); }
};

// The best score of each level, by its name.
class Scores : public Asset {
public:
    OrderedMap<std::string, int> _scores_by_level;

    void Load(OrderedMap<std::string, int> scores_by_level);
    const OrderedMap<std::string, int>& Get() const { return _scores_by_level; }
    // A level that it doesn't know has -1 from now on.
    int GetScore(const std::string& level);
    void UpdateScore(const std::string& level, int value);
    void EnableAllLevels();

    void Fields(FieldList& field) override { field("_scores_by_level", _scores_by_level); }
};
