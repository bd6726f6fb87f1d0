/*
 * Moves a text between a shared string and saved data under a key, once in a world's container and
 * once in the persistent one. Load gives the default where nothing is saved, and the second loader
 * also refuses a saved text that is not among its options. Changes to the shared string reach the
 * data through Save.
 */
#include "ui/widgets/shared_string_loaders.h"

#include "framework/shared_values.h"
#include "persistence/save_containers.h"
#include "support/engine_test.h"
#include "ui/widgets/ranges.h"

namespace {

struct SharedStringLoadersTest : EngineTest {};

TEST_F(SharedStringLoadersTest, AWorldKeepsAnyText) {
    auto* motto = Assets::Create<SharedStringLoaderWorld>("motto");
    motto->shared_string = Assets::Create<SharedString>("current_motto");
    motto->_data_world = Assets::Create<UserDataWorldContainer>("world");
    motto->_key = "motto";
    motto->_default_value = "Grow";
    motto->Load();
    EXPECT_EQ(motto->shared_string->Value(), "Grow");
    motto->shared_string->SetValue("Glow");
    motto->Save();
    motto->shared_string->SetValue("not saved");
    motto->Load();
    EXPECT_EQ(motto->shared_string->Value(), "Glow");
}

TEST_F(SharedStringLoadersTest, OnlyWhatCanBeChosenComesBack) {
    auto* quality = Assets::Create<SharedStringLoaderPersistent>("quality");
    quality->shared_string = Assets::Create<SharedString>("current_quality");
    quality->_data_persistent = Assets::Create<UserDataPersistentContainer>("player");
    quality->_string_options = Assets::Create<StringOptions>("qualities");
    for (const char* key : {"low", "high"}) {
        auto* option = Assets::Create<StringOption>(key);
        option->_key = key;
        quality->_string_options->value.Add(option);
    }
    quality->_key = "quality";
    quality->_default_value = "high";
    int told = 0;
    quality->shared_string->OnValueChanged.Add([&] { ++told; });

    struct Case {
        const char* saved;  // empty: nothing
        const char* loaded;
        // How often OnValueChanged is called during one Load.
        int told;
        const char* complaints;
    };
    // The order matters, because all cases share the same data: the one without a saved text works
    // only before the first Save. The text "low" is told although the string holds it already, and
    // "ultra" leads to two calls, as it has to give way to the default.
    for (const Case& test : {Case{"", "high", 1, ""}, Case{"low", "low", 1, ""},
                             Case{"ultra", "high", 2, "quality Option not found ultra; setting default"}}) {
        if (*test.saved) {
            // Written past SetValue, so the listener isn't called here; Save takes the text from
            // this field.
            quality->shared_string->_value = test.saved;
            quality->Save();
        }
        told = 0;
        quality->Load();
        EXPECT_EQ(quality->shared_string->Value(), test.loaded);
        EXPECT_EQ(told, test.told);
        EXPECT_EQ(Complaints(), test.complaints);
    }
}

}  // namespace
