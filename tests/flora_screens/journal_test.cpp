// The journal and its pieces, and what the garden is worth.
#include "flora_screens/journal.h"
#include "flora_screens/entries.h"
#include "flora_screens/garden_summaries.h"
#include "flora_screens/plant_screens_test.h"
#include "flora_screens/sort_options.h"
#include "scenes/flora_screens/plant_pieces.h"
#include "scenes/kit/menus.h"
#include "scenes/kit/pieces.h"
#include "texts/flora_screens.h"
#include "ui/view/off_screen.h"

namespace {

// Keys are joined by single spaces in the order given, repeats included, so one string checks both
// what is listed and in what order. An empty list gives an empty text.
std::string KeysOf(const FloraKinds& kinds) {
    std::string keys;
    for (const FloraData* kind : kinds)
        keys += (keys.empty() ? "" : " ") + kind->key;
    return keys;
}

struct JournalTest : PlantScreensTest {
    // Collects the plant kind behind each entry found below the tab, in the order the search meets
    // them, so a wrong order fails as surely as a missing entry.
    template <class Entry>
    std::string Listed(const char* tab) {
        FloraKinds kinds;
        for (Entry* entry : Find(tab).GetAllBelow<Entry>())
            kinds.push_back(entry->flora_data());
        return KeysOf(kinds);
    }
};

TEST_F(JournalTest, LeafsFromLinesToAPageAndIntoTheGarden) {
    FloraController& tulip = Ripe("tulip_1", kHere);
    FloraController& daisy = Ripe("daisy_1", kYonder);
    Use("Menu/td_journal");
    // The size of the collection is asked for, not written out, so that new kinds do not break the
    // test. The 2 known ones are those that Ripe has discovered.
    const std::string all = Format("All plants; 2/{0}; Ripe:; 2; Growing:; 0; ", flora_line_all->NumFlora());
    EXPECT_TRUE(Says("FloraJournal/Entries", all + "Tulip; 1/5; Ripe:; 1"));
    // WhyNot gives an empty text for a button that can be used. The first page offers neither a
    // way back nor anything to show.
    EXPECT_NE(WhyNot("FloraJournal/Back"), "");
    EXPECT_NE(WhyNot("FloraJournal/Show"), "");
    Use(Vec2(Find("Entries/Tulip").position()));
    EXPECT_EQ(Listed<FloraEntry>("FloraJournal"), "tulip_1 tulip_2");
    Use("Entries/Strange sprout II");
    EXPECT_TRUE(Says("Entries", "?????; Made from; Tulip; Tulip; Merges into; ???"));
    EXPECT_NE(WhyNot("FloraJournal/Show"), "");
    Use("Entries/Kinds/Tulip");
    // The line and its first kind are both called Tulip, hence the name twice.
    EXPECT_EQ(Read("Crumbs"), "Plants; /; Tulip; /; Tulip");
    EXPECT_TRUE(Says("Entries", "Weight: 10"));

    // From the page this leads back to the line, so Show now outlines the whole line and leaves
    // the daisy alone.
    Use("FloraJournal/Back");
    Use("FloraJournal/Show");
    EXPECT_EQ(Read("Outlined"), "Tulip Line");
    EXPECT_EQ(OutlineOf(tulip), HighlightState::ValidSelection);
    EXPECT_EQ(OutlineOf(daisy), HighlightState::Off);
    Use("Outlined/Close");
    EXPECT_EQ(OutlineOf(tulip), HighlightState::Off);

    // The event carries a rank here instead of a plant kind, and no page about a plant comes up.
    open_flora_journal_to_entry->Raise("Test", Kind("tulip_1")->rank);
    Play(0.4);
    EXPECT_FALSE(Sees("Crumbs"));
    UseCell(kYonder);
    Use("Plant/Look up");
    EXPECT_EQ(Read("Crumbs"), "Plants; /; Daisy; /; Daisy");
}

TEST_F(JournalTest, APageFollowsTheGarden) {
    Ripe("tulip_1", kHere);
    Use("Menu/td_journal");
    Use(Vec2(Find("Entries/Tulip").position()));
    Use("Entries/Strange sprout II");
    EXPECT_NE(WhyNot("FloraJournal/Show"), "");
    // The tulip is planted and discovered behind the open page. Nothing reopens it, so within 1.1
    // seconds the page itself must take up the new name and enable Show.
    FloraController& first = Plant("tulip_2", kYonder);
    Kind("tulip_2")->Discover(true);
    Play(1.1);
    EXPECT_EQ(Read("Crumbs"), "Plants; /; Tulip; /; Tulip II");
    EXPECT_TRUE(Says("Entries", "Tulip; II"));
    EXPECT_EQ(WhyNot("FloraJournal/Show"), "");
    // With the last tulip_2 gone there is nothing left to outline, and the open page has to notice
    // that too.
    first.Remove(false);
    Play(1.1);
    EXPECT_NE(WhyNot("FloraJournal/Show"), "");

    Use("FloraJournal/Back");
    // Knowing tulip_3 brings the kind after it into the open list, and a single frame must be
    // enough.
    Kind("tulip_3")->Discover(true);
    RunFrame();
    EXPECT_TRUE(Says("Entries", "Strange sprout IV")) << "it is listed from now on";
}

TEST_F(JournalTest, AnOutlineIsInSightAndGoesWithItsPlant) {
    OpenSections(6);
    CloseNews();
    FloraController& tulip = Ripe("tulip_1", kHere);
    for (int drags = 0; drags < 3; ++drags)
        Drag(Vec2(540, 1500), {0, -900});
    // The drags must really have carried the tulip out of view, or the later check would pass
    // without the camera moving.
    ASSERT_FALSE(OffScreen::IsWithinReach(tulip.object().position(), 0));
    Use("Menu/td_journal");
    Use(Vec2(Find("Entries/Tulip").position()));
    Use("Entries/Tulip");  // another of the line grows within sight
    Use("FloraJournal/Show");
    Play(1.5);
    EXPECT_TRUE(OffScreen::IsWithinReach(tulip.object().position(), 0));
    // Without an outline here, its absence at the end would prove nothing.
    ASSERT_NE(OutlineOf(tulip), HighlightState::Off);
    tulip.Remove(false);
    FloraController& next = Plant("tulip_1", kYonder);
    // The new plant is the same object as the removed one. An outline left on that object would
    // now mark a plant nobody asked about.
    ASSERT_EQ(&next, &tulip) << "from the pool";
    EXPECT_EQ(OutlineOf(next), HighlightState::Off);
}

TEST_F(JournalTest, CountsAndSortsWhatIsPlanted) {
    Ripe("tulip_1", kHere);
    // Unlike Ripe, Plant leaves it growing, so each of the two counts starts at 1.
    FloraController& young = Plant("tulip_1", kThere);
    Use("Menu/td_journal");
    EXPECT_TRUE(Says("FloraJournal/Entries", "Tulip; 1/5; Ripe:; 1; Growing:; 1"));
    young.ForceMature();
    Play(1.1);
    EXPECT_TRUE(Says("FloraJournal/Entries", "Tulip; 1/5; Ripe:; 2; Growing:; 0")) << "the garden grows while he reads";
    Use("Planted tab");
    Plant("tulip_1", kYonder);
    Play(1.1);
    EXPECT_TRUE(Read("FloraInventory/Kinds").starts_with("Tulip; Ripe; 2; Growing; 1; Strange sprout II;"));
    // Takes the third tulip out again, which also frees the cell for the tulip_2 planted below.
    PlantAt(kYonder)->Remove(false);
    EXPECT_TRUE(Listed<FloraInventoryEntry>("FloraInventory").starts_with("tulip_1 tulip_2 daisy_1 spire_1 bell_1 "));
    // After both taps the lines stand in reverse, but tulip_1 still comes before tulip_2: the
    // direction turns the lines round, not the ranks within them.
    Use("FloraInventory/Option");
    Use("FloraInventory/Direction");
    EXPECT_TRUE(Listed<FloraInventoryEntry>("FloraInventory").ends_with(" bell_1 spire_1 daisy_1 tulip_1 tulip_2"));
    Use("Panels/td_journal/Close");

    Kind("tulip_2")->Discover(true);
    Ripe("tulip_2", kYonder);
    // Two tulip_1 count 1 each and one tulip_2 counts 4, which makes 2 + 4 = 6. Grouped by line,
    // the same three plants must give the same sum.
    EXPECT_EQ(Read("Under the counters/Worth"), "6");
    Use("Under the counters/Worth");
    EXPECT_TRUE(Says("td_garden_worth", "By rank; x2 Plants = 2; x1 Plants = 4"));
    EXPECT_TRUE(Says("td_garden_worth", "By line; x3 Plants = 6"));
    Use("Menu/td_journal");
    // The tab is not tapped again: the journal comes back with the planted list that was open when
    // it was closed.
    Use("FloraInventory/Tulip II");
    EXPECT_EQ(Read("Crumbs"), "Plants; /; Tulip; /; Tulip II");
}

TEST_F(JournalTest, OrdersAndFilters) {
    const FloraKinds kinds{Kind("daisy_2"), Kind("tulip_1"), Kind("daisy_1"), Kind("tulip_2")};
    EXPECT_EQ(KeysOf(sort_by_line->Sort(kinds, true)), "tulip_1 tulip_2 daisy_1 daisy_2");
    EXPECT_EQ(KeysOf(sort_by_line->Sort(kinds, false)), "daisy_1 daisy_2 tulip_1 tulip_2");
    // Within a rank the lines are reversed as well. The input has tulip_1 before daisy_1 and the
    // result has them the other way, so ties do not simply keep their input order.
    EXPECT_EQ(KeysOf(sort_by_rank->Sort(kinds, false)), "daisy_2 tulip_2 daisy_1 tulip_1");

    auto* known = Assets::Create<FilterOptionDiscovered>("known");
    known->_options = {{DiscoveredState::Discovered, "Known", "known", ""}};
    // Nothing is discovered in this test, so tulip_1 must be known from the start.
    EXPECT_EQ(KeysOf(known->Filter(kinds)), "tulip_1");
    // Asked for once before the check, because a second call must not add the option again.
    known->GetFilterOptionSettings();
    ASSERT_EQ(known->GetFilterOptionSettings().options.size(), 1u);
    auto* line = Assets::Create<FilterOptionLine>("daisies");
    line->_valid_lines_for_filtering = {Kind("daisy_1")->line};
    // A filter keeps the order it is given: daisy_2 stays ahead of daisy_1.
    EXPECT_EQ(KeysOf(line->Filter(kinds)), "daisy_2 daisy_1");
    auto* rank = Assets::Create<FilterOptionRank>("second");
    rank->settings.options = {{.key = "rank_2"}};
    EXPECT_EQ(KeysOf(rank->Filter(kinds)), "daisy_2 tulip_2");
}

TEST_F(JournalTest, ASmallEntryGroupsItsIngredientsAndWatchesItsButton) {
    Rectangle& card = ScreenCanvas::New("Card", nullptr, 5).AsColumn();
    // The card stays inactive until the fields below are set, so that its pieces come to life
    // complete.
    card.object().SetActive(false);
    auto& entry = card.Add<FloraEntry>();
    entry._td_weight = td_plant_weight;
    entry._name_text = Look::Text(card.New("Name"), "");
    entry._icon = Look::Icon(card.New("Icon"), "icon_star");
    entry._extra_description_text = Look::Text(card.New("More"), "");
    entry._button = Look::Button(card.New("Study"), "");
    entry._button_text = Look::LabelOf(*entry._button);
    for (int i = 0; i < 2; ++i) {
        auto& label = PlantPieces::AddLabel(card.New("Ingredient").SetSize(Vec2(200)), true);
        label._count = Look::Text(card.New("Count"), "");
        entry._ingredient_flora_labels.push_back(label);
    }
    auto& info = card.Add<FloraInfoPanel>();
    info._flora_entry = entry;
    info._canvas_group_controller = Pieces::Panel(card);
    auto& simple = card.Add<FloraEntrySimple>();
    simple._name_text = Look::Text(card.New("Simple"), "");
    simple._icon = entry._icon;
    card.object().SetActive(true);

    Kind("tulip_3")->Discover(true);
    info.Show(Kind("tulip_4"));
    simple.Setup(Kind("daisy_1"));
    Play(0.4);
    // Three ingredients fit two labels because equal ones share a label with a count: Tulip 2, and
    // 1 that is still unknown. The closing Daisy comes from the simple entry.
    EXPECT_EQ(Read(card.object()), "Strange sprout IV; ?????\n?????; III; Tulip; 2; ???; 1; Daisy");
    // Three colours meet two labels. The Tulip label ends up green, the second colour, and the
    // unknown one amber, the third.
    entry.SetBackgroundColors({}, {Look::kRed, Look::kGreen, Look::kAmber});
    EXPECT_EQ(entry._ingredient_flora_labels[0]->_background->color(), Look::kGreen);
    EXPECT_EQ(entry._ingredient_flora_labels[1]->_background->color(), Look::kAmber);

    bool can = false;
    int taps = 0;
    // The condition is asked again while the entry is shown, so changing the captured flag is
    // enough to enable the button within 0.3 seconds.
    entry.SetButton([&] { ++taps; }, "Study", "", [&] { return can; });
    entry.SetActive(true);
    EXPECT_FALSE(entry._button->interactable());
    can = true;
    Play(0.3);
    Tap(*entry._button);
    EXPECT_EQ(taps, 1);
}

// The cell from which the list makes its rows. The colour of a full bar is set here, and the test
// below tells the two plants apart by it.
const Template kRipening("Ripening plant", [](SceneObject& object) {
    Rectangle& place = object.Add<Rectangle>();
    auto& panel = object.Add<FloraCountPanel>();
    panel._image = Look::Icon(place.New("Icon"), "icon_star");
    panel._fill_new = Look::Bar(place.New("New"));
    panel._fill_curr = Look::Bar(place.New("Now"));
    panel._rank = Look::Text(place.New("Rank"), "");
    panel._color_full = Look::kGreen;
});

TEST_F(JournalTest, AListShowsWhichPlantsWouldRipen) {
    Rectangle& card = ScreenCanvas::New("Card");
    auto& list = card.Add<FloraMaturedPanel>();
    Menus::Cells cells = Menus::AddCells(card.New("Plants"), kRipening, Vec2(200));
    list._object_pooler_ui = cells.pool;
    list._flexible_grid_content_resizer = cells.resizer;
    list._title_text = Look::Text(card.New("Title"), "");
    FloraController& ripe = Ripe("tulip_1", kHere);
    // Of the three plants handed in, the one already ripe gets no row. One of the other two fills
    // up, which gives the 1 in the title and a green bar, while the other stays amber.
    list.Setup({{&Plant("tulip_2", kThere), 8}, {&Plant("tulip_1", kYonder), 9}, {&ripe, 1}}, false);
    Play(3.5);
    EXPECT_EQ(list._title_text->text(), "Matured (1)");
    auto plants = card.object().GetAllBelow<FloraCountPanel>();
    ASSERT_EQ(plants.size(), 2u);
    EXPECT_EQ(plants[0]->_fill_new->color(), Look::kGreen);
    EXPECT_EQ(plants[1]->_fill_new->color(), Look::kAmber);
    EXPECT_GT(plants[1]->_fill_new->fill(), 0.4f);
}

}  // namespace
