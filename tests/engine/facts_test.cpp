/*
 * Checks that Facts::FindOut takes language and region from the locale in the environment, and
 * that the GARDEN_ variables come before what it finds.
 */
#include "engine/device/facts.h"

#include <cstdlib>

#include <gtest/gtest.h>

namespace {

TEST(Facts, LanguageAndRegionComeFromTheDesktop) {
    struct {
        const char *locale, *language, *region;
    } cases[] = {{"pt_BR.UTF-8", "pt", "BR"}, {"de", "de", ""}, {"sr_RS@latin", "sr", "RS"},
                 {"C.UTF-8", "", ""},         {"", "", ""},     {"POSIX", "", ""}};
    for (const auto& known : cases) {
        // LC_ALL outranks the other two, but an empty one counts as unset; with those gone as
        // well, no locale is left.
        setenv("LC_ALL", known.locale, 1);
        unsetenv("LC_MESSAGES");
        unsetenv("LANG");
        Facts facts = Facts::FindOut();
        EXPECT_EQ(facts.language, known.language) << known.locale;
        EXPECT_EQ(facts.region, known.region) << known.locale;
    }
    // LC_ALL is still POSIX, which names no language, so ja can come from here alone.
    setenv("GARDEN_LANGUAGE", "ja", 1);
    setenv("GARDEN_GRAPHICS_MEMORY", "4096", 1);
    Facts facts = Facts::FindOut();
    EXPECT_EQ(facts.language, "ja");
    EXPECT_EQ(facts.graphics_memory, 4096);
    EXPECT_GT(facts.system_memory, 100);
    unsetenv("GARDEN_LANGUAGE");
    unsetenv("GARDEN_GRAPHICS_MEMORY");
    unsetenv("LC_ALL");
}

}  // namespace
