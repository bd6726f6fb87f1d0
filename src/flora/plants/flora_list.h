// All plants of the garden, and what the rest of the game asks about them. "Planted" are those that are not wild.
#pragma once

#include <vector>

#include "framework/shared_collections.h"

class FloraController;
class FloraData;
class FloraLine;
class FloraRank;

// Its value tells when a plant comes or goes (Updated), and when one ripens (OnInternalItemUpdated).
class SharedFloraControllers : public SharedObservableList<Ref<FloraController>> {
public:
    using Plants = std::vector<Ref<FloraController>>;

    // These are about the planted ones.
    Plants GetList() const;
    int GetCount() const;
    Plants GetActiveControllersOfType(const FloraData* flora_data, bool only_mature) const;
    Plants GetControllersOfLine(const FloraLine* flora_line) const;
    Plants GetControllersOfRank(const FloraRank* flora_rank, bool only_mature = false) const;
    int GetNumActiveControllersOfRank(const FloraRank* flora_rank, bool only_mature) const;
    // The sum of their ranks.
    float GetFloraValue() const;
    int GetHighestRank() const;
    FloraRank* GetHighestFloraRank() const;
    void OutputFloraValue() const;

    // Wild ones count only when the kind is a weed.
    int GetNumActiveControllersOfType(const FloraData* flora_data, bool only_mature) const;

    // Wild ones count.
    int GetNumActiveControllers(bool only_mature) const;
    int GetNumActiveControllersOfLine(const FloraLine* flora_line, bool only_mature) const;
    // None in an empty garden.
    FloraController* GetRandomFlora() const;

    Plants GetAllWeeds() const;
    int GetCountWeeds() const;
};
