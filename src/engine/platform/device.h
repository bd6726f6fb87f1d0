// Which device this is, and where.
#pragma once

#include <string>

class Device {
public:
    virtual ~Device() = default;

    // The same in every run. The backend finds the player's account by it.
    virtual std::string Id() = 0;
    // Two capital letters, such as "DE"; empty when nobody knows.
    virtual std::string Region() = 0;
};
