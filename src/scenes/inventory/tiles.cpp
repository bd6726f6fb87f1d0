/*
 * Builds the tiles that show inventory slots, and the grids that hold them. Square tiles in three
 * sizes and the round one all start in NewTile, then lay out their own picture, name, price, count
 * and locked cover, and hand each part to an InventorySlotPanel. Most texts are created empty, so
 * a tile says nothing until its panel is given a slot. AddSpace ties a grid of one kind of tile to
 * an InventoryPanel.
 */
#include "scenes/inventory/tiles.h"

#include "audio/sound.h"
#include "inventory/items_reference.h"
#include "inventory/panels/inventory_panel.h"
#include "scenes/kit/effects.h"
#include "scenes/shared/inventory.h"
#include "scenes/wiring.h"
#include "texts/items.h"
#include "ui/messages/rising_texts.h"

namespace {

constexpr float kGap = 20;

// All that every tile has, but its ground, its name and its price.
InventorySlotPanel& NewTile(SceneObject& object, Vec2 size) {
    Rectangle& place = object.Add<Rectangle>().At(Spot::kCenter, size);
    auto& tile = Put<InventorySlotPanel>(object);
    tile._canvas_group = place.Add<CanvasGroup>();
    tile._long_press_button = place.Add<LongPressButton>();
    tile._long_press_button->onShortPress.Wire(&tile, [] { sound_tap->Play(); });
    // Each tile has an empty slot object of its own. items_reference is read at the moment a tile
    // is built, so it has to be set before the first one is.
    tile._empty_slot = std::make_shared<InventorySlot>(items_reference->empty, 0);
    tile._td_no_room = td_slot_beyond_bag;
    return tile;
}

// A positive distance moves the count inward from the corner, a negative one outward: the disc
// passes -8 and lets it stick out.
void AddCount(InventorySlotPanel& tile, Vec2 distance) {
    Rectangle& place = tile.rectangle().New("Count").At(Spot::kTopRight, {52, 52}, distance);
    tile._count = Look::Count(place, "", Look::kTeal);
    tile._count_panel = place.object();
}

// Callers give the place no size, since the height follows the letters: 26 makes it 42 high, 40
// makes it 56.
void AddPrice(InventorySlotPanel& tile, Rectangle& place, float letters) {
    tile._cost = Look::Badge(place, "", Look::kCream);
    tile._cost->SetFontSize(letters);
    place.SetHeight(letters + 16);
    tile._cost_panel = place.object();
}

// The panel is the badge's whole object, so switching it off takes the picture along.
InventorySlotSubImagePanel& AddBadge(Rectangle& place) {
    auto& badge = place.Add<InventorySlotSubImagePanel>();
    badge._image = Look::Icon(place, "icon_bag");
    badge._panel = place.object();
    return badge;
}

// Amber where a tap does something.
void BuildSquare(SceneObject& object, Vec2 size) {
    // The widths 144, 228 and 306 fall into three cases: no name, a name, and a name with the
    // large layout. A new size must land on the right side of these limits.
    const bool is_large = size.x > 250, has_name = size.x > 200;
    InventorySlotPanel& tile = NewTile(object, size);
    Rectangle& place = tile.rectangle();
    Look::Row(place.New("Ground"));
    tile._background_image = Look::Icon(place.New("Rim"), "field_line");
    tile._fade_image_on_interactable = is_large;  // most of what is in the bag is for the garden, not for a tap

    // Room kept free under the picture: 160, 72 or 12. On the medium tile the picture is left 228
    // - 18 - 72 = 138 high.
    const float foot = is_large ? 160 : has_name ? 72 : 12;
    tile._image = Look::Icon(place.New("Picture").Fill({size.x / 9, 18, size.x / 9, foot}), "icon_bag");
    // On the large tile the name starts 160 - 82 = 78 above the bottom, just clear of the price,
    // which takes up 18 to 74.
    Rectangle& name = place.New("Name").AlongBottom(is_large ? 84 : 68, {8, 0, 8, is_large ? foot - 82 : 6});
    tile._display_name = Look::Text(name, "", is_large ? 32 : 26, Spot::kCenter);
    // The small tile has the label too, only switched off, so _display_name is set on every square
    // tile.
    name.object().SetActive(has_name);
    AddPrice(tile, place.New("Price").At(Spot::kBottom, {0, 0}, {0, is_large ? 18 : foot - 2}), is_large ? 40 : 26);
    AddCount(tile, Vec2(has_name ? 10 : 4));

    const float badge = has_name ? 60 : 44;
    tile._sub_image_1 = AddBadge(place.New("Badge").At(Spot::kTopLeft, Vec2(badge), {10, 10}));
    // Sits 4 below the first badge: that one ends at 10 + 60 = 70 on a tile with a name, and this
    // one starts at 74.
    tile._sub_image_2 = AddBadge(place.New("Second badge").At(Spot::kTopLeft, Vec2(badge), {10, 14 + badge}));
    Rectangle& rank = place.New("Rank").At(Spot::kTopLeft, {64, 40}, {12, 8});
    tile._sub_text_1 = rank.Add<InventorySlotSubTextPanel>();
    tile._sub_text_1->_text = Look::DimText(rank.New("Text"), "", 24);
    tile._sub_text_1->_text->object().SetActive(!has_name);  // a seed's name ends in its rank
    tile._sub_text_1->_panel = rank.object();

    // The cover ends where the foot begins, so that on tiles with a name it can still be read
    // while the slot is locked.
    Rectangle& cover = Look::Row(place.New("Locked").Fill({6, 6, 6, foot}));
    cover.Add<CanvasGroup>().SetAlpha(0.9f);
    Look::Icon(cover.New("Lock").At(Spot::kTop, Vec2(size.x / 5.5f), {0, 12}), "icon_locked");
    // Starts right under the lock: on the medium tile the lock is about 41 high, so the text
    // begins at about 53.
    tile._locked_text =
        Look::Text(cover.New("Reason").Fill({8, 12 + size.x / 5.5f, 8, 0}), "", size.x / 10, Spot::kCenter);
    tile._locked_panel = cover.object();
    // The negative inset makes the mark 6 larger than the tile on each side. Its image is switched
    // off and not its object, so it has to be switched on the same way.
    tile._drag_highlight = Look::Icon(place.New("Marked").Fill(-6), "cell_marked", Look::kGreen);
    tile._drag_highlight->SetEnabled(false);
}

// With gaps of 20 these fill a width of 1000: 6 * 144 + 5 * 20 = 964, 4 * 228 + 3 * 20 = 972 and 3
// * 306 + 2 * 20 = 958.
constexpr Vec2 kSmallSize{144}, kMediumSize{228}, kLargeSize{306, 320};
const Template kSmallTile("Small slot", [](SceneObject& object) { BuildSquare(object, kSmallSize); });
const Template kMediumTile("Slot", [](SceneObject& object) { BuildSquare(object, kMediumSize); });
const Template kLargeTile("Ware", [](SceneObject& object) { BuildSquare(object, kLargeSize); });

}  // namespace

// A Kind only refers to its template, which must therefore live as long as it does. The size goes
// along so that grid cells and tiles can't differ.
const SlotTiles::Kind SlotTiles::kSmall{kSmallTile, kSmallSize}, SlotTiles::kMedium{kMediumTile, kMediumSize},
    SlotTiles::kLarge{kLargeTile, kLargeSize};

Label& SlotTiles::AddNameTag(Rectangle& disc, const Look::Words& name) {
    // The tag hangs 30 below the disc and is 44 high, so it overlaps the lower edge by 14.
    Rectangle& place = disc.New("Name").At(Spot::kBottom, {0, 0}, {0, -30});
    Label& label = Look::Badge(place, name, Look::kPlum);
    place.SetHeight(44).Add<WidthLimit>().SetWidth(216);  // or neighbours would touch
    label.SetOneLine(true);
    label.SetFontSize(28);
    label.SetColor(Look::kCard);
    return label;
}

// A disc has no badges and no rank: _sub_image_1, _sub_image_2 and _sub_text_1 stay unset here,
// unlike on square tiles.
const Template SlotTiles::kDisc("Tool", [](SceneObject& object) {
    InventorySlotPanel& tile = NewTile(object, Vec2(152));
    Rectangle& place = tile.rectangle();
    tile._image = Look::Disc(place.New("Disc"), "icon_bag");
    tile._background_image = Look::Icon(place.New("Rim"), "round_line");
    tile._display_name = AddNameTag(place, "");
    AddPrice(tile, place.New("Price").At(Spot::kTopLeft, {0, 0}, {-36, -14}), 26);
    AddCount(tile, {-8, -8});
    Rectangle& cover = place.New("Locked");
    Look::Icon(cover.New("Lock").Fill(40), "icon_locked");
    tile._locked_text = Look::Text(cover.New("Reason"), "");
    tile._locked_text->SetEnabled(false);  // there is no room for it
    tile._locked_panel = cover.object();
    tile._drag_highlight = Look::Icon(place.New("Marked"), "round_line", Look::kGreen);
    tile._drag_highlight->SetEnabled(false);
});

Menus::Cells SlotTiles::AddGrid(Rectangle& place, const Kind& kind) {
    return Menus::AddCells(place, kind.tile, kind.size, Vec2(kGap));
}

InventoryPanel& SlotTiles::AddSpace(Rectangle& place, CanvasGroupController& panel, const Kind& kind) {
    auto& space = Put<InventoryPanel>(place.object());
    Menus::Cells cells = AddGrid(place.New("Slots"), kind);
    space._canvas_group_controller = panel;
    // The panel's own rectangle and its inner bounds are the same place here.
    space._rect_transform = space._interior_bounds = place;
    space._object_pooler_ui = cells.pool;
    space._grid_content_resizer = cells.resizer;
    space._content = cells.resizer.rectangle();
    space._rising_text_display = GameEffects::AddRisingTexts(place.New("Changes"));
    space._allow_drag_and_drop = false;

    // As large as one cell, so that it can take a tile's place in the grid. It stays inactive
    // until it is needed.
    Rectangle& gap = place.New("Gap").At(Spot::kCenter, kind.size);
    Look::Empty(gap, "");
    gap.object().SetActive(false);
    space._placeholder_object = gap.object();
    return space;
}
