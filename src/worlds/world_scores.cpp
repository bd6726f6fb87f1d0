/*
 * Turns measurements of a run into points and keeps a result for each level. The score types
 * supply a value, which WorldScore::Get scales and caps; WorldScores adds the points up and lists
 * them, with a second scaling that brings a perfect run to kBestTotal. Where less is better, the
 * measurement is subtracted from _max_value. Scores works apart from these, as a map that
 * UpdateScore never lowers.
 */
#include "worlds/world_scores.h"

#include "engine/core/log.h"
#include "framework/shared_values.h"
#include "persistence/game_clock.h"
#include "texts/worlds.h"
#include "worlds/lives.h"
#include "worlds/numbered_list.h"

std::string RunTimeText(double seconds) {
    constexpr double kDay = 24 * 60 * 60;
    const TimeSpan time = TimeSpan::FromSeconds(std::floor(seconds));
    // The hh part holds only the hours within a day, so days are written separately: 95400 seconds
    // are one day and 9000 seconds, which gives "1d 02:30".
    return seconds < kDay ? Format("{0:hh\\:mm\\:ss}", time) : Format("{0}d {1:hh\\:mm}", ToInt(seconds / kDay), time);
}

int WorldScore::Get() const {
    // With a _max_value of 100 and a _max_score of 10000, a value of 25 gives 2500 points, and 150
    // is capped at 10000. The division is done in float; between whole numbers it would drop the
    // fraction.
    return ToInt(double(std::min(float(GetValue()) / float(_max_value) * float(_max_score), float(_max_score))));
}

std::string WorldScore::GetDescription() const {
    return TextOr(_td_description, description);
}

void WorldScore::Fields(FieldList& field) {
    field("description", description);
    field.Optional("_td_description", _td_description);
    field("_max_value", _max_value);
    field("_max_score", _max_score);
}

int WorldScoreTime::GetValue() const {
    // Counts the whole seconds left of _max_value. With 3600, a run of 600.9 seconds has 3000
    // left, while one of 4000 seconds gets 0 instead of a negative value.
    return ToInt(std::max(_max_value - std::trunc(_time_data->GetTimeInSeconds()), 0.0));
}

std::string WorldScoreTime::StringValue() const {
    return RunTimeText(_time_data->GetTimeInSeconds());
}

void WorldScoreTime::Fields(FieldList& field) {
    WorldScore::Fields(field);
    field("_time_data", _time_data);
}

int WorldScoreLives::GetValue() const {
    // With a _max_value of 20, 5 lives give a value of 15.
    return _max_value - _lives->value->Value();
}

std::string WorldScoreLives::StringValue() const {
    return std::to_string(_lives->value->Value());
}

void WorldScoreLives::Fields(FieldList& field) {
    WorldScore::Fields(field);
    field("_lives", _lives);
}

int WorldScorePrestige::GetValue() const {
    return _max_value - _prestiges->Value();
}

std::string WorldScorePrestige::StringValue() const {
    return std::to_string(_prestiges->Value());
}

void WorldScorePrestige::Fields(FieldList& field) {
    WorldScore::Fields(field);
    field("_prestiges", _prestiges);
}

int WorldScoreWave::GetValue() const {
    // An index of 1 gives 0, one of 11 gives 10.
    return _curr_wave_index->Value() - 1;
}

void WorldScoreWave::Fields(FieldList& field) {
    WorldScore::Fields(field);
    field("_curr_wave_index", _curr_wave_index);
}

// --- All of a world

int WorldScores::Get() const {
    int sum = 0;
    for (const WorldScore* score : scores)
        sum += score->Get();
    return sum;
}

int WorldScores::GetMaxScore() const {
    int sum = 0;
    for (const WorldScore* score : scores)
        sum += score->GetMaxScore();
    return sum;
}

std::vector<WorldScores::Line> WorldScores::GetList() const {
    std::vector<Line> lines;
    for (const WorldScore* score : scores)
        lines.push_back({score->GetDescription() + " (" + score->StringValue() + ")", score->Get()});
    return lines;
}

std::vector<WorldScores::Line> WorldScores::GetScaledList() const {
    std::vector<Line> lines = GetList();
    // Three scores of at most 10000 each make 30000, hence a divisor of 3. A maximum below
    // kBestTotal makes it 0, which the loop must test before dividing.
    const int divisor = GetMaxScore() / kBestTotal;
    int total = 0;
    for (Line& line : lines) {
        line.points = divisor > 0 ? line.points / divisor : 0;
        total += line.points;
    }
    // Three full lines of 10000 become 3333 each, 9999 in all, so the last line gets the missing
    // 1. Other runs keep their truncated points.
    if (!lines.empty() && Get() == GetMaxScore())  // what the divisions have lost
        lines.back().points += kBestTotal - total;
    return lines;
}

std::string WorldScores::GetString() const {
    return scores.empty() ? "" : Format("<b>{0}</b>: {1}", td_result_score->text, NumberedList(scores));
}

// --- By level

void Scores::Load(OrderedMap<std::string, int> scores_by_level) {
    Log::Message(Format("{0} Loading scores {1}", name(), scores_by_level.size()), this);
    // Replaces the whole map: levels that the new one lacks are forgotten.
    _scores_by_level = std::move(scores_by_level);
    for (const auto& [level, score] : _scores_by_level)
        Log::Message(Format("{0} {1} {2}", name(), level, score), this);
}

int Scores::GetScore(const std::string& level) {
    const int* score = _scores_by_level.Find(level);
    // The assignment inserts the level, so a mere question changes the map that Get() hands out.
    // With -1, an unknown level stays distinct from one with a score of 0.
    return score ? *score : _scores_by_level[level] = -1;
}

void Scores::UpdateScore(const std::string& level, int value) {
    Log::Message(Format("{0} Update Score {1} {2}", name(), level, value), this);
    // An equal value is written too. The -1 that GetScore leaves behind gives way to any score
    // from 0 up.
    if (const int* score = _scores_by_level.Find(level); !score || value >= *score)
        _scores_by_level[level] = value;
}

void Scores::EnableAllLevels() {
    // Reaches only levels already in the map, and overwrites higher scores with 1 as well.
    for (auto& [level, score] : _scores_by_level)
        score = 1;
}

ASSET_CLASS(WorldScore);
ASSET_CLASS(WorldScoreTime);
ASSET_CLASS(WorldScoreLives);
ASSET_CLASS(WorldScorePrestige);
ASSET_CLASS(WorldScoreWave);
ASSET_CLASS(WorldScoreNone);
ASSET_CLASS(WorldScores);
ASSET_CLASS(Scores);
