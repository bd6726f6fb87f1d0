/*
 * Writes small JSON files into a data folder, loads them as assets and checks the result: links
 * between assets, defaults, the complete list of mistakes, copies, and what saving writes back.
 * The classes below stand for the designer's data; each lists its fields in Fields, and loading,
 * copying and saving go by that list. Loaded assets live in a registry shared by the whole
 * program, so Forget has to empty it before the same folder is loaded again and after each test.
 * Text assets have a registry of their own, which must be filled before assets that refer to them.
 */
#include "engine/data/asset.h"

#include <filesystem>

#include <gtest/gtest.h>

#include "engine/core/action.h"
#include "engine/core/log.h"
#include "engine/data/asset_copies.h"
#include "engine/data/text_assets.h"
#include "engine/device/files.h"
#include "engine/render/material.h"

namespace {

// No Asset itself, but registered like one, so that assets can be looked up and listed by this
// interface.
struct Priced {
    virtual ~Priced() = default;
    virtual int Price() const = 0;
};
ASSET_CLASS(Priced);

class Wish : public Asset {
public:
    virtual bool IsMet() const = 0;
};
ASSET_CLASS(Wish);

struct Tier {
    int level = 1;
    std::vector<float> costs;
    void Fields(FieldList& field) {
        field("level", level);
        field("costs", costs);
    }
};

// In files the leading k is dropped: kSummer is written as Summer, while Spring has none to drop.
enum class Season { Spring, kSummer = 4 };

class Herb : public Asset, public Priced {
public:
    std::string key;
    std::string title = "herb";
    Season season = Season::kSummer;
    // The herb's own default level is 5, not the 1 of a plain Tier. What a file leaves out, and
    // what saving may omit, is judged by this value.
    Tier tier{5, {}};
    std::vector<std::shared_ptr<Tier>> tiers;
    Wish* wish = nullptr;
    Herb* parent = nullptr;
    std::vector<Priced*> trades;
    std::shared_ptr<Material> leaf;
    // Not listed in Fields, so it is neither read from a file nor carried over to a copy.
    Action<> on_picked;

    int Price() const override { return tier.level; }
    // The order here is the order in which mistakes are reported and new fields are written.
    void Fields(FieldList& field) override {
        field("key", key);
        field("title", title);
        field("season", season);
        field("tier", tier);
        field("tiers", tiers);
        field("wish", wish);
        // A missing parent is fine; a plain pointer field such as wish is logged as not set when
        // it stays empty.
        field.Optional("parent", parent);
        field("trades", trades);
        field("leaf", leaf);
    }
};
ASSET_CLASS(Herb);

class HerbWish : public Wish {
public:
    Herb* herb = nullptr;
    bool IsMet() const override { return herb; }
    void Fields(FieldList& field) override { field("herb", herb); }
};
ASSET_CLASS(HerbWish);

class Region : public Asset {
public:
    std::vector<TextAsset*> maps;
    void Fields(FieldList& field) override { field("maps", maps); }
};
ASSET_CLASS(Region);

struct AssetTest : testing::Test {
    AssetTest() {
        Log::SetConsole(false);
        // Gathers what is logged, so that a test can compare the warnings; the console is silent
        // meanwhile.
        Log::Written().Add(written);
    }
    ~AssetTest() override {
        Assets::Forget();
        TextAssets::Forget();
        // The log outlives the fixture, so the callback has to be taken out before its member is
        // destroyed.
        Log::Written().Remove(written);
        Log::SetConsole(true);
    }
    void Write(const std::string& file, std::string_view text) {
        Files::CreateFolder(std::filesystem::path(folder + "/" + file).parent_path());
        Files::Write(folder + "/" + file, text);
    }
    std::string Read(const std::string& file) { return Files::Read(folder + "/" + file); }

    const std::string folder = Files::DataFolder() + "/assets";
    std::string log;
    Callback<const LogLine&> written{[this](const LogLine& line) { log += line.text + "\n"; }};
};

TEST_F(AssetTest, AssetsNameOneAnotherInCircles) {
    Write("herbs/mint.json",
          R"({"class": "Herb", "wish": "more_mint", "parent": "basil", "trades": ["mint", "basil"], "leaf": "plant"})");
    // Basil and mint are each other's parents, so whichever file is read first names an asset that
    // isn't there yet. Links can therefore be set only after the assets have been made.
    Write("herbs/basil.json", R"({"class": "Herb", "season": "Summer", "tier": {"costs": [1, 2]}, "parent": "mint"})");
    Write("more_mint.json", R"({"class": "HerbWish", "herb": "mint"})");
    Assets::Load(folder);

    auto* mint = Assets::Get<Herb>("mint");
    auto* basil = Assets::Get<Herb>("basil");
    EXPECT_EQ(mint->parent, basil);
    EXPECT_EQ(basil->parent, mint);
    EXPECT_EQ(dynamic_cast<HerbWish&>(*mint->wish).herb, mint);
    EXPECT_EQ(mint->trades, (std::vector<Priced*>{mint, basil}));
    EXPECT_EQ(basil->tier.level, 5) << "what a file leaves out is as the constructor made it";
    EXPECT_EQ(Assets::All<Priced>(), (std::vector<Priced*>{basil, mint}));
    EXPECT_EQ(Assets::Find<Wish>("mint"), nullptr);
    EXPECT_EQ(mint->leaf, Material::Get("plant"));
    EXPECT_EQ(log, "basil: wish is not set\n");

    // Forget destroys the assets, so a Ref reads as none. The same folder can then be loaded anew
    // without names clashing.
    Ref<Herb> ref = mint;
    Assets::Forget();
    EXPECT_FALSE(ref);
    Assets::Load(folder);
    EXPECT_TRUE(Assets::Find<Herb>("mint"));
}

// Load goes on after a mistake and throws one error that lists them all, so a designer can mend
// the data in one go. An asset that exists but has the wrong class is told apart from a name that
// is unknown, and a name that is nearly right gets a suggestion.
TEST_F(AssetTest, AllThatIsWrongIsSaidAtOnce) {
    Write("a/thyme.json", R"({"class": "Herb", "wish": "more_time"})");
    Write("a/twice.json", R"({"class": "Herb"})");
    Write("b/classless.json", R"({"title": "?"})");
    Write("b/fields.json", R"({"class": "Herb", "titel": "t", "season": "Autumn", "tier": {"level": 1.5, "cost": 1},
                               "tiers": [{}, 3], "leaf": "plnt", "trades": ["thyme", "thime", "wish"], "title": 7, "wish": "thyme"})");
    Write("b/twice.json", R"({"class": "Herb"})");
    Write("b/typo.json", R"({"class": "Hreb"})");
    Write("wish.json", R"({"class": "HerbWish", "herb": "thyme", "herb": "thyme"})");
    try {
        Assets::Load(folder);
        FAIL();
    } catch (const AssetError& error) {
        // Files come in path order. Within one the known fields follow Fields and not the text, so
        // title is reported first though it stands near the end, and the unknown titel comes last.
        // List places count from 0.
        EXPECT_STREQ(error.what(), R"(The designer's data is not in order:
a/thyme.json: wish: there is no Wish called "more_time"
b/classless.json: "class" is missing, which says what kind of asset this is
b/fields.json: title: a text is wanted, not 7
b/fields.json: season: one of Spring, Summer is wanted, not "Autumn"
b/fields.json: tier.level: a whole number is wanted, not 1.5
b/fields.json: tier.cost: there is no such field, did you mean "costs"?
b/fields.json: tiers[1]: a record {…} is wanted, not 3
b/fields.json: wish: there is no Wish called "thyme", it is a Herb
b/fields.json: trades[1]: there is no Priced called "thime", did you mean "thyme"?
b/fields.json: trades[2]: there is no Priced called "wish", it is a HerbWish
b/fields.json: leaf: there is none called "plnt"
b/fields.json: titel: there is no such field, did you mean "title"?
b/twice.json: there is an asset called "twice" already, in a/twice.json
b/typo.json: there is no class "Hreb", did you mean "Herb"?
wish.json: herb: stands there twice)");
    }
}

TEST_F(AssetTest, AFileThatCannotBeReadIsNotBlamedOnOthers) {
    // Both assets name things that the broken file would define. As that file can't be read, their
    // links are not reported as missing; the error lists just the two files at fault.
    Write("a.json", R"({"thyme": {"like": "a herb"}, "sage": {"class": "Herb", "parent": "mint"}})");
    // The comma is missing at the end of the second line, but the parser notices on the third, and
    // that is the line reported.
    Write("b/broken.json", "{\n  \"a herb\": {\"class\": \"Herb\"}\n  \"mint\": {\"like\": \"a herb\"}\n}");
    Write("b/list.json", "[]");
    try {
        Assets::Load(folder);
        FAIL();
    } catch (const AssetError& error) {
        EXPECT_STREQ(error.what(), R"(The designer's data is not in order:
b/broken.json: line 3: Missing a comma or '}' after an object member.
b/list.json: a record {…} is wanted)");
    }
}

// Records held by shared pointers are copied in depth, so changing the copy's tier leaves the
// original at level 1, and an empty pointer stays empty. Assets and materials are shared by
// pointer.
TEST_F(AssetTest, CopiesShareNothingButAssets) {
    auto* mint = Assets::Create<Herb>("mint");
    mint->tier.costs = {0.1f, 3};
    mint->tiers = {std::make_shared<Tier>(), nullptr};
    mint->wish = Assets::Create<HerbWish>("wish");
    mint->parent = Assets::Copy(mint, "wild_mint");
    mint->leaf = Material::Get("plant")->Copy();
    mint->on_picked.Add([] {});

    Herb* copy = Assets::Copy(mint);
    copy->tiers[0]->level = 9;
    EXPECT_EQ(mint->tiers[0]->level, 1);
    EXPECT_EQ(copy->tier.costs, mint->tier.costs);
    EXPECT_TRUE(copy->wish == mint->wish && copy->parent == mint->parent && copy->leaf == mint->leaf);
    EXPECT_FALSE(copy->tiers[1]);
    EXPECT_TRUE(copy->on_picked.empty());
    // A copy keeps the name of its original unless it is given one. Neither copy enters the
    // registry, so All finds mint alone.
    EXPECT_EQ(copy->name() + copy->parent->name(), "mintwild_mint");
    EXPECT_EQ(Assets::All<Herb>(), std::vector<Herb*>{mint});
    // A copy made through a Wish pointer is still a HerbWish; its herb is null because the
    // original never had one.
    EXPECT_EQ(dynamic_cast<HerbWish*>(Assets::Copy(mint->wish))->herb, nullptr);
}

TEST_F(AssetTest, CopiesGoAfterTheirOwners) {
    const Herb* mint = Assets::Create<Herb>("mint");
    auto pot = std::make_unique<Herb>();
    // The first copy belongs to pot and the second to that copy, which makes a chain of owners.
    const Ref<Herb> potted = AssetCopies::For(*pot, mint), cutting = AssetCopies::For(*potted, mint);
    const Ref<Herb> nobodys = Assets::Copy(mint), lasting = AssetCopies::For(*mint, mint);
    // Nothing may go here, as the owners are alive. The death of pot alone frees nothing either;
    // the next call does, and takes the whole chain at once. A plain copy has no owner and stays.
    AssetCopies::FreeOrphans();
    pot.reset();
    EXPECT_TRUE(potted && cutting);
    AssetCopies::FreeOrphans();
    EXPECT_FALSE(potted || cutting);
    EXPECT_TRUE(nobodys && lasting);
}

TEST_F(AssetTest, ChangedAssetsGoBackIntoTheirFiles) {
    // The odd spacing would be lost if the file were written anew, so it proves that an unchanged
    // asset's file is left alone.
    const std::string untouched = R"({ "class":"Herb","title":"herb" })";
    Write("basil.json", untouched);
    Write("mint.json", R"({"class": "Herb", "title": "Mint"})");
    Assets::Load(folder);
    auto* mint = Assets::Get<Herb>("mint");
    mint->season = Season::Spring;
    // The float 0.1f has to be written as the shortest text that reads back the same, 0.1, and not
    // with all the digits of its exact value.
    mint->tier.costs = {100, 0.1f};
    // The tier of level 1 is saved without its level, since 1 is a Tier's default; 2 and 3 are
    // written. The long costs also make the list too wide for one line, so it is broken up.
    for (int level : {1, 2, 3})
        mint->tiers.push_back(std::make_shared<Tier>(Tier{level, {10000000, 20000000, 30000000, 40000000}}));
    mint->parent = Assets::Get<Herb>("basil");
    Assets::SaveChanges();
    Assets::Save(*Assets::Create<HerbWish>("wish"), folder);

    EXPECT_EQ(Read("basil.json"), untouched);
    EXPECT_EQ(Read("wish.json"), "{\n    \"class\": \"HerbWish\"\n}\n");
    EXPECT_EQ(Read("mint.json"), R"({
    "class": "Herb",
    "title": "Mint",
    "season": "Spring",
    "tier": {"costs": [100, 0.1]},
    "tiers": [
        {"costs": [10000000, 20000000, 30000000, 40000000]},
        {"level": 2, "costs": [10000000, 20000000, 30000000, 40000000]},
        {"level": 3, "costs": [10000000, 20000000, 30000000, 40000000]}
    ],
    "parent": "basil"
}
)");
}

// Shows the short forms that a file of many assets may use. An "every Herb" entry gives defaults
// to the whole class, "a mint" is a pattern to be like and no asset itself, and "brings" makes
// further assets along with this one, or none where it says null. A $ stands for the asset's own
// name and $$ for a plain dollar sign. Comments and trailing commas are allowed.
const char* const kHerbs = R"(// Kitchen herbs.
{
    "every Herb": {
        "title": "td_$",
        "wish": "more_$",
        "brings": {"more_$": {"class": "HerbWish", "herb": "$"}},
    },
    "a mint": {"class": "Herb", "season": "Spring", "tier": {"level": 2, "costs": [1, 2]}},
    "peppermint": {"like": "a mint", "trades": ["every Priced"]},
    "spearmint": {
        "like": "peppermint",  // but dearer
        "tier": {"costs": [3]},
    },
    "sage": {"class": "Herb", "key": "salvia", "title": "5 $$", "wish": "more_spearmint", "brings": {"more_$": null}},
})";

TEST_F(AssetTest, AFileSaysOnlyWhatIsSpecial) {
    // An entry in another file can add to a brought asset without naming its class. The title for
    // every Priced loses against the one for every Herb, which is the closer class, but its parent
    // applies, as nothing else sets one.
    Write("a.json", R"({"more_spearmint": {"herb": "sage"}, "every Priced": {"title": "?", "parent": "sage"}})");
    Write("herbs.json", kHerbs);
    Assets::Load(folder);

    auto *pepper = Assets::Get<Herb>("peppermint"), *spear = Assets::Get<Herb>("spearmint");
    auto* sage = Assets::Get<Herb>("sage");
    // No file gives spearmint a key, and it comes out as the asset's own name.
    EXPECT_EQ(spear->key + " " + spear->title + " " + sage->key + " " + sage->title,
              "spearmint td_spearmint salvia 5 $");
    // Records are merged field by field, so spearmint's tier keeps level 2 from the pattern. Lists
    // are replaced as a whole: its costs are {3}, not {1, 2, 3}.
    EXPECT_TRUE(spear->season == Season::Spring && spear->tier.level == 2 && spear->parent == sage);
    EXPECT_EQ(spear->tier.costs, std::vector<float>{3});
    EXPECT_EQ(spear->trades, (std::vector<Priced*>{pepper, spear, sage}));
    EXPECT_EQ(dynamic_cast<HerbWish&>(*pepper->wish).herb, pepper);
    EXPECT_EQ(dynamic_cast<HerbWish&>(*spear->wish).herb, sage);
    // Three herbs and two wishes: the pattern isn't counted, and the null under sage's brings
    // keeps a third wish from being made.
    EXPECT_EQ(Assets::All<Herb>().size() + Assets::All<Wish>().size(), 5u);
    EXPECT_EQ(log, "");
}

// In a file of many assets each message names the asset after the file. A circle of likes is
// reported for both members instead of being followed forever, and an asset that is brought
// clashes with one of the same name written out.
TEST_F(AssetTest, WhatIsWrongInAFileOfManyNamesTheAsset) {
    Write("herbs.json", R"({"every Hreb": {}, "a": {"like": "b"}, "b": {"like": "a"}, "c": {"like": "mnt"},
        "mint": {"class": "Herb", "title": 7, "brings": {"wish": {"class": "HerbWish"}}},
        "rue": {"class": "Herb", "trades": ["every Prized"]}, "wish": {"class": "Wish"}})");
    try {
        Assets::Load(folder);
        FAIL();
    } catch (const AssetError& error) {
        EXPECT_STREQ(error.what(), R"(The designer's data is not in order:
herbs.json: every Hreb: there is no class "Hreb", did you mean "Herb"?
herbs.json: a: like: in the end it is like itself
herbs.json: b: like: in the end it is like itself
herbs.json: c: like: there is nothing called "mnt", did you mean "mint"?
herbs.json: mint: title: a text is wanted, not 7
herbs.json: rue: there is no class "Prized", did you mean "Priced"?
herbs.json: wish: Wish is only a base of other classes: name one of those
herbs.json: wish: there is an asset called "wish" already, in herbs.json)");
    }
}

TEST_F(AssetTest, AChangeLeavesTheRestOfAFileAsItIs) {
    Write("herbs.json", kHerbs);
    Assets::Load(folder);
    auto* spear = Assets::Get<Herb>("spearmint");
    // The costs {1, 2} are what spearmint would get from peppermint anyway, so they vanish from
    // its entry, and only the level, which differs from the inherited 2, is written.
    spear->tier = {7, {1, 2}};
    spear->title = "1 $";
    // This wish is brought by a rule and has no entry of its own, so saving adds one at the end of
    // the file with just the changed field.
    Assets::Get<HerbWish>("more_peppermint")->herb = spear;
    Assets::SaveChanges();

    std::string expected = kHerbs;
    const size_t from = expected.find(R"({"costs": [3]})"), to = expected.find("    \"sage\"");
    expected.replace(from, to - from, R"({"level": 7},
        "title": "1 $$",
    },
)");
    // The text ends in its closing brace with no line break after it, so replacing the last
    // character puts the new entry inside the braces.
    expected.replace(expected.size() - 1, 1, "    \"more_peppermint\": {\"herb\": \"spearmint\"},\n}\n");
    EXPECT_EQ(Read("herbs.json"), expected);
    Assets::Forget();
    Assets::Load(folder);
    EXPECT_EQ(Assets::Get<HerbWish>("more_peppermint")->herb->title, "1 $");
}

TEST_F(AssetTest, SavingOneChangesNoOther) {
    // The mint brings two more herbs from a single file. Saving the runner must neither change
    // that text nor write out the shoot's unsaved title.
    const std::string mint =
        R"({"class": "Herb", "brings": {"shoot": {"class": "Herb"}, "runner": {"class": "Herb"}}})";
    Write("mint.json", mint);
    Write("herbs.json", R"({"wish": {"class": "HerbWish"}, "every Herb": {"wish": "wish", "parent": "$"},
        "sage": {"class": "Herb", "trades": ["every Herb"]}, "clary": {"like": "sage"}})");
    Assets::Load(folder);
    Assets::Get<Herb>("shoot")->title = "unsaved";
    for (const char* name : {"runner", "sage"}) {
        Assets::Get<Herb>(name)->title = name;
        Assets::Save(*Assets::Get<Herb>(name));
    }
    EXPECT_EQ(Read("mint.json"), mint);
    EXPECT_NE(Read("herbs.json").find(R"("trades": ["every Herb"])"), std::string::npos);
    Assets::Forget();
    Assets::Load(folder);
    std::string titles;
    // An exclamation mark shows a title other than the default. Clary is like sage and would take
    // over its new title, so saving sage must also see to it that clary keeps the old one.
    for (Priced* one : Assets::Get<Herb>("sage")->trades)
        titles += dynamic_cast<Herb&>(*one).name() + (dynamic_cast<Herb&>(*one).title == Herb().title ? " " : "! ");
    EXPECT_EQ(titles, "sage! clary mint shoot runner! ");
}

TEST_F(AssetTest, AChangeInAListLeavesItsOtherItemsAndThoseWhoAreLikeIt) {
    Write("herbs.json", R"({
    "wish": {"class": "HerbWish"}, "every Herb": {"wish": "wish", "parent": "$"},
    "mint": {
        "class": "Herb", /* it spreads */ "trades": ["$", "every Herb"],
        "tier": {"costs": [
            1e3,  // the first
            // Too dear?
            2e3,
            3e3  // the last
        ]},
        "tiers": [{"level": 2, "costs": [1e1, 2e1]}]
    },
    "follows": {"like": "mint"},
    "stays": {"like": "mint", "trades": []}
})");
    Assets::Load(folder);
    // Both herbs get the same changes, so follows is still just like mint and its entry needs no
    // change.
    for (const char* name : {"mint", "follows"}) {
        auto* herb = Assets::Get<Herb>(name);
        herb->trades.insert(herb->trades.begin(), Assets::Get<Herb>("stays"));
        herb->tier.costs = {1000, 3000, 4, 5};
        herb->tiers[0]->costs[1] = 5;
    }
    Assets::SaveChanges();
    // Items that remain keep their spelling and their comments: 1e3 is not rewritten as 1000, and
    // 3e3 moves up together with its comment. The asset stays was not changed, but it is like
    // mint, so its former costs and tiers have to be written out for it, or it would change along
    // with mint.
    EXPECT_EQ(Read("herbs.json"), R"({
    "wish": {"class": "HerbWish"}, "every Herb": {"wish": "wish", "parent": "$"},
    "mint": {
        "class": "Herb", /* it spreads */ "trades": ["stays", "$", "every Herb"],
        "tier": {"costs": [
            1e3,  // the first
            // Too dear?
            3e3,  // the last
            4,
            5
        ]},
        "tiers": [{"level": 2, "costs": [1e1, 5]}]
    },
    "follows": {"like": "mint"},
    "stays": {
        "like": "mint",
        "trades": [],
        "tier": {"costs": [1000, 2000, 3000]},
        "tiers": [{"level": 2, "costs": [10, 20]}]
    }
}
)");
}

TEST_F(AssetTest, TextsComeByPathAndByFolder) {
    Write("texts/maps/first/b_2.json", "not JSON at all");
    Write("texts/maps/first/a_1.json", "");
    // This folder's path begins with the same letters as maps/first; asking for that folder must
    // not return its texts.
    Write("texts/maps/first_old/a_1.json", "old");
    Write("texts/words.csv", "key,en");
    Write("assets/meadow.json", R"({"class": "Region", "maps": ["maps/first/b_2"]})");
    // Region refers to a text by its path, without the ending, so the texts have to be loaded
    // before the assets.
    TextAssets::Load(folder + "/texts");
    Assets::Load(folder + "/assets");

    TextAsset* map = TextAssets::Find("maps/first/b_2");
    ASSERT_TRUE(map);
    // A text is kept just as it stands and not parsed, whatever its ending says. Its name is the
    // last part of the path.
    EXPECT_EQ(map->name() + ": " + map->text(), "b_2: not JSON at all");
    EXPECT_EQ(TextAssets::In("maps/first"), (std::vector<TextAsset*>{TextAssets::Find("maps/first/a_1"), map}));
    EXPECT_EQ(TextAssets::Find("words")->text(), "key,en");
    EXPECT_EQ(Assets::Get<Region>("meadow")->maps, std::vector<TextAsset*>{map});
}

}  // namespace
