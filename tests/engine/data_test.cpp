/*
 * Sends records through JSON and back and checks the text, the values and the errors. A record
 * names its members in Fields or lists them in Items, and the same function serves Json::Write and
 * Json::Read. Pointers to assets and templates must come back leading to the same objects. Read
 * throws JsonError for a value of the wrong kind, and MalformedJson, which is derived from it, for
 * text that isn't JSON. OrderedMap, on which the order of keys in the text rests, is tested by
 * itself at the end.
 */
#include <filesystem>
#include <fstream>

#include <gtest/gtest.h>

#include "engine/core/log.h"
#include "engine/data/asset.h"
#include "engine/data/json.h"
#include "engine/scene/template.h"

namespace {

// The gap before 5 shows that the value is written and not the position: foggy is 5 in the text,
// and rainy as a key is "1".
enum class Weather { Sunny, Rainy, kFoggy = 5 };

struct Bench {
    std::string name;
    std::vector<std::shared_ptr<Bench>> beside;
    std::shared_ptr<Bench> facing;
    // Goes by the name alone and doesn't follow the pointers, which may lead back to the same
    // bench.
    bool operator==(const Bench& other) const { return name == other.name; }
    void Fields(FieldList& field) {
        field("name", name);
        field("beside", beside);
        field("facing", facing);
    }
};

struct Range {
    float min = 0, max = 1, step = 0.25f;
    bool operator==(const Range&) const = default;
    // Items have no names, so a range is read from a list by position, and their order here is
    // part of the format.
    void Items(FieldList& item) {
        item(min);
        item(max);
        item(step);
    }
};

const Template kLamp("data test lamp", [](SceneObject&) {});

class Fruit : public Asset {
public:
    Range size;
    void Fields(FieldList& field) override { field("size", size); }
};
ASSET_CLASS(Fruit);

struct Everything {
    bool flag = false;
    int8_t small = 0;
    int64_t large = 0;
    float single = 0;
    double number = 0;
    std::string text;
    Weather weather = Weather::Sunny;
    DateTime never, forever, date;
    Vec2 two{0};
    Vec3 three{0};
    Vec4 four{0};
    Int2 cell{0};
    Box box;
    Color color, bright;
    LayerSet layers;
    KeyedCurve curve;
    Gradient gradient;
    Range range;
    Bench bench;
    Fruit *fruit = nullptr, *no_fruit = nullptr;
    const Template* made_from = nullptr;
    std::shared_ptr<Bench> shared, not_shared;
    std::optional<double> maybe, maybe_not;
    std::vector<std::vector<int>> lists;
    OrderedMap<std::string, double> amounts;
    OrderedMap<int, std::string> cells;
    OrderedMap<DateTime, std::vector<float>> sessions;
    OrderedMap<Weather, bool> by_weather;
    OrderedMap<Fruit*, int> by_fruit;
    std::string written_only = "as made";

    void Fields(FieldList& field) {
        field("flag", flag);
        field("small", small);
        field("large", large);
        field("single", single);
        field("number", number);
        field("text", text);
        field("weather", weather);
        field("never", never);
        field("forever", forever);
        field("date", date);
        field("two", two);
        field("three", three);
        field("four", four);
        field("cell", cell);
        field("box", box);
        field("color", color);
        field("bright", bright);
        field("layers", layers);
        field("curve", curve);
        field("gradient", gradient);
        field("range", range);
        field("bench", bench);
        field("fruit", fruit);
        field.Optional("no_fruit", no_fruit);
        field("made_from", made_from);
        field("shared", shared);
        field("not_shared", not_shared);
        field("maybe", maybe);
        field("maybe_not", maybe_not);
        field("lists", lists);
        field("amounts", amounts);
        field("cells", cells);
        field("sessions", sessions);
        field("by_weather", by_weather);
        field("by_fruit", by_fruit);
        field.WriteOnly("written_only", written_only);
    }
};

struct DataTest : testing::Test {
    ~DataTest() override { Assets::Forget(); }
};

TEST_F(DataTest, EveryKindOfFieldComesBack) {
    // A layer with a name is written by that name; 30 has none here and is written as its number.
    Layers::SetName(9, "Ground");
    auto* fig = Assets::Create<Fruit>("fig");
    Everything out;
    out.flag = true;
    out.small = -128;
    // This is 2^53 + 1, which a double can't hold: a detour through one would end in 992.
    out.large = 9007199254740993;
    out.single = 0.1f;
    out.number = 1500;
    out.text = "\"Gänseblümchen\"\n\\ \x01";
    out.weather = Weather::kFoggy;
    out.never = DateTime::kMin;
    out.forever = DateTime::kMax;
    // One tick, the last of the seven decimals in the text.
    out.date = DateTime(2026, 5, 1, 18, 30) + TimeSpan{1};
    out.two = {1, -2};
    out.three = {0.5f, 1e-7f, 3e9f};
    out.four = {1, 2, 3, 4};
    out.cell = {16777217, -4};
    out.box = {{1, 2, 3}, {4, 5, 6}};
    // 0.2 of 255 is 51, the 33 at the end of #FFBE4633. The next colour has a channel above 1,
    // which two hex digits can't say, so it becomes a list of numbers.
    out.color = Color::Hex(0xFFBE46, 0.2f);
    out.bright = {1.5f, 0, 0, 1};
    out.layers = {9, 30};
    out.curve = {{{0, 1}, {0.5f, 2, {}, 3}}};
    out.gradient = {{{0, Color::Hex(0xFFFFFF)}, {1, Color::Hex(0, 0)}}};
    out.range = {2, 8, 1};
    out.bench = {"by the pond", {nullptr}, nullptr};
    out.fruit = fig;
    out.made_from = &kLamp;
    out.shared = std::make_shared<Bench>(Bench{"shared", {}, nullptr});
    out.maybe = 0.1;
    out.lists = {{1, 2}, {}, {3}};
    out.amounts = {{"zinc", 1.5}, {"apple", 2}, {"", 1e300}};
    out.cells = {{7, "b"}, {-1, "a"}};
    out.sessions = {{DateTime::kMax, {1, 2.5f}}, {DateTime::kMin, {}}};
    out.by_weather = {{Weather::Rainy, true}};
    out.by_fruit = {{fig, 3}};
    out.written_only = "seen in the file";

    std::string text = Json::Write(out);
    for (const char* part :
         {R"("single":0.1,"number":1500.0)", R"("text":"\"Gänseblümchen\"\n\\ \u0001")", R"("weather":5)",
          R"("never":"0001-01-01T00:00:00.0000000Z")", R"("date":"2026-05-01T18:30:00.0000001Z")",
          R"("color":"#FFBE4633","bright":[1.5,0.0,0.0,1.0],"layers":["Ground","30"])",
          R"("fruit":"fig","no_fruit":null)", R"("amounts":{"zinc":1.5,"apple":2.0,"":1e+300})",
          R"("cells":{"7":"b","-1":"a"})", R"("by_weather":{"1":true},"by_fruit":{"fig":3})"})
        EXPECT_NE(text.find(part), std::string::npos) << part << " is not in " << text;

    auto in = Json::Read<Everything>(text);
    EXPECT_EQ(in.written_only, "as made");
    // Made equal by hand, as reading passed this member over; now the two texts can be compared as
    // a whole.
    in.written_only = out.written_only;
    EXPECT_EQ(Json::Write(in), text);
    EXPECT_TRUE(in.never == DateTime::kMin && in.forever == DateTime::kMax && in.fruit == fig &&
                in.made_from == &kLamp);
}

TEST_F(DataTest, RecordsMayBeOlderOrNewer) {
    Range range;
    Bench bench{"old", {}, std::make_shared<Bench>()};
    // The missing name stays as it was, null clears facing, and the unknown legs are skipped.
    Json::Read(R"({"facing": null, "legs": [4, {}], "beside": [{"name": "b"}]})", bench);
    EXPECT_EQ(bench.name, "old");
    EXPECT_EQ(bench.facing, nullptr);
    ASSERT_EQ(bench.beside.size(), 1u);
    EXPECT_EQ(bench.beside[0]->name, "b");
    // A list that is too short sets the first items and the others keep their values. A Vec3 is
    // stricter and refuses two numbers, as the next test shows.
    Json::Read("[3.5]", range);
    EXPECT_EQ(range, (Range{3.5f, 1, 0.25f}));
    EXPECT_EQ(Json::Read<int>("3.0"), 3) << "it was a double once";

    bench.beside = {std::make_shared<Bench>(Bench{"c", {}, nullptr})};
    // Bench c faces itself. The member that would start the loop again is left out, while the
    // plain null of the outer bench is written.
    bench.beside[0]->facing = bench.beside[0];
    EXPECT_EQ(Json::Write(bench), R"({"name":"old","beside":[{"name":"c","beside":[]}],"facing":null})")
        << "what loops back is left out";
    // Otherwise the bench would own itself and never be freed.
    bench.beside[0]->facing = nullptr;
}

TEST_F(DataTest, ErrorsSayWhatAndWhere) {
    struct Case {
        const char* text;
        const char* message;
        bool is_malformed = false;
    };
    for (const Case& its : std::initializer_list<Case>{
             {R"({"lists": [[1], [2, "two"]]})", R"(lists[1][1]: a whole number is wanted, not "two")"},
             {R"({"small": 128})", "small: a number from -128 to 127 is wanted, not 128"},
             {R"({"bench": {"beside": [{"name": "a"}, 5]}})", "bench.beside[1]: a record {…} is wanted, not 5"},
             {R"({"amounts": {"a": null}})", "amounts.a: a number is wanted, not null"},
             {R"({"cells": {"x": "a"}})", R"(cells.x: a whole number is wanted, not "x")"},
             {R"({"three": [1, 2]})", "three: a list of 3 numbers is wanted, not […]"},
             {R"({"date": "tomorrow"})", R"(date: a date like "2026-05-01T18:30:00Z" is wanted, not "tomorrow")"},
             {"{\n\"flag\": true\n\"small\": 1}", "line 3: Missing a comma or '}' after an object member.", true},
             {"", "line 1: The document is empty.", true},
         }) {
        try {
            Json::Read<Everything>(its.text);
            ADD_FAILURE() << its.text << " was read";
        } catch (const JsonError& error) {
            EXPECT_STREQ(error.what(), its.message);
            EXPECT_EQ(dynamic_cast<const MalformedJson*>(&error) != nullptr, its.is_malformed);
        }
    }
    // A string accepts other kinds of value as their JSON text, so the list isn't refused for its
    // kind; its depth has to be the reason.
    std::string deep = std::string(100'000, '[') + std::string(100'000, ']');
    EXPECT_THROW(Json::Read<std::string>(deep), JsonError);
}

TEST_F(DataTest, EveryNumberThatADoubleCanHoldIsRead) {
    const std::string file = testing::TempDir() + "number.json";
    // Makes both ways of reading fail alike: ReadFile returns its complaints in a list, and the
    // first is thrown here as MalformedJson, which Read throws by itself.
    auto read = [&](const std::string& digits, auto& number, bool by_person) {
        if (!by_person)
            return Json::Read(digits, number);
        // The stream is a temporary, so the file is closed and complete before ReadFile opens it.
        std::ofstream(file) << digits;
        for (const std::string& wrong : Json::ReadFile(file, number))
            throw MalformedJson(wrong);
    };
    const std::string zeros(400, '0');
    for (bool by_person : {false, true}) {
        // What is too small becomes 0 and is no error. The number with 400 zeros after the point
        // is 12e-402 times 1e401, which is 1.2, so its exponent can't be judged without the
        // digits. The last one is 2^64, one more than an unsigned 64-bit number holds.
        for (const auto& [digits, expected] : std::initializer_list<std::pair<std::string, double>>{
                 {"0.1234567890123e-337", 0},
                 {"0." + zeros + "1", 0},
                 {"-1e-99999999999", 0},
                 {"0e300", 0},
                 {"5e-324", 5e-324},
                 {"2.2250738585072011e-308", 2.2250738585072011e-308},
                 {"0." + zeros + "12e401", 1.2},
                 {"1.7976931348623157e308", 1.7976931348623157e308},
                 {"-0.30000000000000004", -0.30000000000000004},
                 {"18446744073709551616", 18446744073709551616.0},
             }) {
            // Begins at 7, so a read that leaves it alone can't pass for a 0.
            double number = 7;
            read(digits, number, by_person);
            EXPECT_EQ(number, expected) << digits;
        }
        for (int64_t expected : {INT64_MIN, INT64_MAX, int64_t(-1), int64_t(9007199254740993)}) {
            int64_t number = 7;
            read(std::to_string(expected), number, by_person);
            EXPECT_EQ(number, expected);
        }
        // Too large is an error, unlike too small; the last three aren't numbers in JSON.
        for (const char* digits : {"1e400", "9.9e308", "-1.7976931348623159e308", "0x10", "1.", "inf"}) {
            double number;
            EXPECT_THROW(read(digits, number, by_person), MalformedJson) << digits;
        }
    }
}

TEST_F(DataTest, MembersCanBeReadOneByOne) {
    // A string loses its quotes and escapes, while other values stay as JSON text. So the broken
    // w_ints goes unnoticed until it is read as JSON itself.
    auto members = Json::Read<OrderedMap<std::string, std::string>>(
        R"({"w_bools": "{\"a\":true}", "w_ints": "{broken", "w_version": 7, "w_list": [1.5, {"b": "c"}]})");
    EXPECT_TRUE((Json::Read<OrderedMap<std::string, bool>>(members["w_bools"])["a"]));
    EXPECT_THROW((Json::Read<OrderedMap<std::string, int>>(members["w_ints"])), MalformedJson);
    EXPECT_EQ(Json::Read<int>(members["w_version"]), 7);
    EXPECT_EQ(members["w_list"], R"([1.5,{"b":"c"}])");
}

TEST_F(DataTest, MapsKeepTheirOrder) {
    OrderedMap<std::string, int> map{{"c", 1}, {"a", 2}, {"b", 3}};
    // This reference has to outlast the removal of a neighbour and a hundred additions: the 5
    // written through it below must reach the map.
    int& stays = map["a"];
    EXPECT_TRUE(map.Remove("c") && !map.Remove("c"));
    for (int i = 0; i < 100; ++i)
        map[std::to_string(i)] = i;
    // Removed and added again, c goes to the end.
    map["c"] = 4;
    EXPECT_FALSE(map.Add("a", 7));
    stays = 5;

    OrderedMap<std::string, int> copy = map;
    map.Clear();
    EXPECT_EQ(copy.begin()->first, "a");
    EXPECT_EQ(std::prev(copy.end())->first, "c");
    EXPECT_EQ(*copy.Find("a"), 5);
    OrderedMap<std::string, int> taken = std::move(copy);
    EXPECT_EQ(taken["99"], 99);
    EXPECT_EQ(taken.size(), 103u);
}

}  // namespace
