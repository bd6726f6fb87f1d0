/*
 * Checks how an attribute turns its three numbers and a curve into the value at a level, and with
 * what precision.
 */
#include "framework/attributes.h"

#include "framework/value_types.h"
#include "support/engine_test.h"

namespace {

struct AttributesTest : EngineTest {};

TEST_F(AttributesTest, GrowAlongTheirCurves) {
    Attribute<double> attribute{100, 2, 5};
    std::vector<double> values;
    for (Curve<double>* curve :
         std::vector<Curve<double>*>{Assets::Create<ExponentialIncreasing>("a"), Assets::Create<LinearIncreasing>("b"),
                                     Assets::Create<LinearDecreasing>("c")}) {
        attribute.curve = curve;
        values.push_back(attribute.GetCurrValueAt(3));
    }
    // At level 3 these are 100 * 2^3 + 5 = 805, 100 + 2 * 3 + 5 = 111 and 100 - 2 * 3 + 5 = 99.
    EXPECT_EQ(values, (std::vector<double>{805, 111, 99}));

    Attribute<double> steep{0.1f, 1.07f, 0, Assets::Find<Curve<double>>("a")};
    EXPECT_EQ(steep.GetCurrValueAt(50), double(0.1f * std::pow(1.07f, 50.0f)))
        << "single precision, as saved prices have it";
}

}  // namespace
