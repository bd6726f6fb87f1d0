/*
 * Turns version texts into three numbers that can be compared.
 */
#include "services/notices/versions.h"

#include "engine/core/text.h"
#include "engine/device/facts.h"

// Cuts off the bracket, then reads up to three parts: "1.4" gives 1 and 4, and the loop ends there
// with patch still 0.
SemanticVersion VersionNumberExtensions::GetSemanticVersion(std::string_view text) {
    text = text.substr(0, text.find('('));
    SemanticVersion version;
    for (int* part : {&version.major, &version.minor, &version.patch}) {
        const size_t dot = text.find('.');
        ParseNumber(text.substr(0, dot), *part);
        if (dot == text.npos)
            break;
        text.remove_prefix(dot + 1);
    }
    return version;
}

SemanticVersion VersionNumberExtensions::OfThisApp() {
    return GetSemanticVersion(Facts::Get().app_version);
}
