// Versions of the app, as "1.4.2 (317)" says them.
#pragma once

#include <compare>
#include <string_view>

struct SemanticVersion {
    int major = 0, minor = 0, patch = 0;

    auto operator<=>(const SemanticVersion&) const = default;
};

namespace VersionNumberExtensions {

// A part that is missing or no number counts as 0.
SemanticVersion GetSemanticVersion(std::string_view text);
SemanticVersion OfThisApp();

inline bool IsVersionNewer(SemanticVersion version, SemanticVersion than) {
    return version > than;
}
inline bool IsVersionNewer(std::string_view version, std::string_view than) {
    return GetSemanticVersion(version) > GetSemanticVersion(than);
}

}  // namespace VersionNumberExtensions
