/*
 * Runs the ads command and reads its output back as AdsSettings, which must hold both ad units and
 * strategies.
 */
#include "services/ads/ad_settings.h"

#include "engine/data/json.h"
#include "workshop/workshop_test.h"

namespace {

struct AdsCommandTest : WorkshopTest {};

TEST_F(AdsCommandTest, PrintsWhatTheGameCanReadBack) {
    ASSERT_EQ(Run({"ads"}), 0) << messages;
    const auto settings = Json::Read<AdsSettings>(out);
    EXPECT_FALSE(settings.ad_units.empty());
    EXPECT_FALSE(settings.strategies.empty());
}

}  // namespace
