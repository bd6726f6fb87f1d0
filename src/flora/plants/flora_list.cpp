/*
 * Answers questions about the garden's plants by walking the shared list anew, with no cached
 * totals to keep up to date. Small tests such as IsPlanted and IsRipeEnough are combined and
 * handed to AllThat, which collects the plants that fit, or to CountThat, which only counts them.
 * Both skip empty references before the test runs, so a test may use its plant freely. Whether
 * wild plants take part differs from query to query.
 */
#include "flora/plants/flora_list.h"

#include "engine/core/random.h"
#include "flora/kinds/catalogue.h"
#include "flora/plants/flora_controller.h"

namespace {

using Plant = const FloraController&;
using List = ObservableList<Ref<FloraController>>;

// The result is a vector of its own, so a caller may remove plants from the garden while walking
// it.
template <class Fits>
SharedFloraControllers::Plants AllThat(const List& list, Fits fits) {
    SharedFloraControllers::Plants fitting;
    for (const auto& plant : list)
        if (plant && fits(*plant))
            fitting.push_back(plant);
    return fitting;
}

template <class Fits>
int CountThat(const List& list, Fits fits) {
    return int(std::count_if(list.begin(), list.end(), [&](const auto& plant) { return plant && fits(*plant); }));
}

bool IsPlanted(Plant plant) {
    return !plant.is_wild;
}

// Both halves are needed: a weed that is not wild counts as planted, and a wild plant need not be
// a weed.
bool IsWildWeed(Plant plant) {
    return plant.is_wild && plant.flora_data->is_weed();
}

bool IsRipeEnough(Plant plant, bool only_mature) {
    return !only_mature || plant.IsMature();
}

auto PlantedOfRank(const FloraRank* rank, bool only_mature) {
    // Captures by copy, because the test outlives this call; references to the parameters would
    // dangle. Listing and counting by rank share it, so they agree.
    return [=](Plant plant) {
        return IsPlanted(plant) && plant.flora_data->rank == rank && IsRipeEnough(plant, only_mature);
    };
}

}  // namespace

SharedFloraControllers::Plants SharedFloraControllers::GetList() const {
    return AllThat(value, IsPlanted);
}

int SharedFloraControllers::GetCount() const {
    return CountThat(value, IsPlanted);
}

SharedFloraControllers::Plants SharedFloraControllers::GetActiveControllersOfType(const FloraData* flora_data,
                                                                                  bool only_mature) const {
    return AllThat(value, [&](Plant plant) {
        return IsPlanted(plant) && plant.flora_data == flora_data && IsRipeEnough(plant, only_mature);
    });
}

SharedFloraControllers::Plants SharedFloraControllers::GetControllersOfLine(const FloraLine* flora_line) const {
    return AllThat(value, [&](Plant plant) { return IsPlanted(plant) && plant.flora_data->line == flora_line; });
}

SharedFloraControllers::Plants SharedFloraControllers::GetControllersOfRank(const FloraRank* flora_rank,
                                                                            bool only_mature) const {
    return AllThat(value, PlantedOfRank(flora_rank, only_mature));
}

int SharedFloraControllers::GetNumActiveControllersOfRank(const FloraRank* flora_rank, bool only_mature) const {
    return CountThat(value, PlantedOfRank(flora_rank, only_mature));
}

float SharedFloraControllers::GetFloraValue() const {
    float sum = 0;
    for (const auto& plant : value)
        if (plant && IsPlanted(*plant))
            sum += float(plant->flora_data->rank_value());
    return sum;
}

int SharedFloraControllers::GetHighestRank() const {
    const FloraRank* highest = GetHighestFloraRank();
    return highest ? highest->value() : 0;
}

FloraRank* SharedFloraControllers::GetHighestFloraRank() const {
    FloraRank* highest = nullptr;
    // The first comparison is with null, so CompareTo must place a rank above null for any plant
    // to be chosen. Of equal ranks the first one stays.
    for (const auto& plant : value)
        if (plant && IsPlanted(*plant) && plant->flora_data->rank->CompareTo(highest) > 0)
            highest = plant->flora_data->rank;
    return highest;
}

// Logs a weighted total for each line. A plant of rank 1 gives max(0, 1) = 1, rank 2 gives 3 and
// rank 3 gives 6, so two of rank 1 and one of rank 3 make 8.
void SharedFloraControllers::OutputFloraValue() const {
    OrderedMap<std::string, int> totals;
    for (const auto& plant : GetList())
        totals[plant->flora_data->line->name()] += std::max(3 * plant->flora_data->rank_value() - 3, 1);
    std::string text;
    for (const auto& [line, total] : totals)
        text += Format("{0} {1}\n", line, total);
    Log::Message(text, this);
}

int SharedFloraControllers::GetNumActiveControllersOfType(const FloraData* flora_data, bool only_mature) const {
    return CountThat(value, [&](Plant plant) {
        // With 2 planted and 3 wild plants of the kind, an ordinary kind gives 2 and a weed gives
        // 5. Comparing the kinds first means flora_data is only read when a plant has it.
        return plant.flora_data == flora_data && (IsPlanted(plant) || flora_data->is_weed()) &&
               IsRipeEnough(plant, only_mature);
    });
}

int SharedFloraControllers::GetNumActiveControllers(bool only_mature) const {
    return CountThat(value, [&](Plant plant) { return IsRipeEnough(plant, only_mature); });
}

int SharedFloraControllers::GetNumActiveControllersOfLine(const FloraLine* flora_line, bool only_mature) const {
    return CountThat(
        value, [&](Plant plant) { return plant.flora_data->line == flora_line && IsRipeEnough(plant, only_mature); });
}

FloraController* SharedFloraControllers::GetRandomFlora() const {
    // An empty list has no index to draw, so the count is tested first. Wild plants can be drawn
    // too.
    return value.Count() > 0 ? value[Random::Range(0, value.Count())] : nullptr;
}

SharedFloraControllers::Plants SharedFloraControllers::GetAllWeeds() const {
    return AllThat(value, IsWildWeed);
}

int SharedFloraControllers::GetCountWeeds() const {
    return CountThat(value, IsWildWeed);
}

ASSET_CLASS(SharedFloraControllers);
