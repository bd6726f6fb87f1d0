// The bag, the store, and the ring of tools.
#include "scenes/shared/inventory.h"
#include "audio/sound.h"
#include "economy/idle_attribute.h"
#include "engine/canvas/text_input.h"
#include "engine/render/camera.h"
#include "engine/render/sprite.h"
#include "framework/garden_layers.h"
#include "input/tile_taps.h"
#include "inventory/inventory_managers.h"
#include "inventory/items.h"
#include "inventory/panels/amount_panel.h"
#include "inventory/panels/contextual_panels.h"
#include "inventory/panels/inventory_panel.h"
#include "inventory/panels/slot_info.h"
#include "inventory/panels/store_panel.h"
#include "inventory/slot_sorting.h"
#include "scenes/garden/garden.h"
#include "scenes/garden/hud.h"
#include "scenes/input/input.h"
#include "scenes/inventory/loot.h"
#include "scenes/inventory/tiles.h"
#include "scenes/kit/captions.h"
#include "scenes/kit/effects.h"
#include "scenes/kit/pieces.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/gridmap.h"
#include "scenes/shared/input.h"
#include "scenes/wiring.h"
#include "texts/common.h"
#include "texts/items.h"
#include "ui/messages/rising_texts.h"
#include "ui/widgets/options.h"

namespace {

// Builds the panels through which items are seen, chosen, bought and used, and the managers of the
// spaces that hold them. AddInventory makes one manager each for tools, bag and store; panels and
// managers reach each other through shared events and shared values, not by direct calls from one
// feature to the next. A tapped cell raises show_contextual_ring, which opens the ring of tools
// around it. AddInput has to run first: the cell handler joins its router, and the listener that
// closes the ring must stand behind the router's own.
std::vector<InventorySlotSortOption*> SortOptions() {
    return {sort_slots_by_type, sort_slots_by_name, sort_slots_by_cost};
}

// Has an amber rim while it is on.
Button& AddModeButton(Rectangle& place, const Look::Words& name, std::string_view icon, SharedBool* mode) {
    auto& button = place.Add<SharedBoolButton>();
    button._button = Captions::IconButton(place, name, icon);
    button._image = Look::Icon(place.New("On").Fill({-4, -4, -4, -12}), "cell_marked", Look::kAmber);
    // Both states have the same sprite, so it is _hide_image that makes the rim come and go with
    // the shared value.
    button._active = button._inactive = button._image->sprite();
    button._hide_image = true;
    button._shared_bool = mode;
    return *button._button;
}

// Manager must have these three fields. The first pointer gives the spaces by world, the second
// the shared space that others read: AddTonicsButton, for one, looks into player_inventory, which
// AddBag passes here.
template <class Manager>
Manager& AddManager(Garden& garden, std::string name, InventorySpaceByWorld* spaces, SharedInventorySpace* in_play) {
    auto& manager = Put<Manager>(garden.scene, std::move(name));
    manager._execution_state = es_inventory;
    manager._is_by_world = spaces;
    manager._shared_inventory_space = in_play;
    return manager;
}

void AddRing(Garden& garden) {
    Rectangle& middle = garden.hud.over_garden().New("Tools").At(Spot::kCenter, {0, 0});
    auto& ring = Put<InventoryContextualPanelRing>(middle.object());
    ring._canvas_group_controller = Pieces::Panel(middle);
    ring._canvas_group_controller->_fade_duration = 0.12f;
    middle.object().Get<CanvasGroup>()->asks = true;  // at the screen's edge a tile may lie on the plot
    Put<ExclusiveCanvasGroup>(middle.object());
    ring._object_pooler_ui = middle.Add<ObjectPoolerUI>();
    // The pool puts its discs straight below the middle, beside the button for more items, so they
    // share one centre.
    ring._object_pooler_ui->Setup(&SlotTiles::kDisc, &middle.object());
    ring._camera = garden.camera;
    ring._rect_transform = middle;
    ring._bounds = garden.hud.around_garden();
    ring._radius = 225;
    Rectangle& more = middle.New("More").At(Spot::kCenter, {152, 152});
    ring._show_more_button = Look::DiscButton(more, "icon_bag");
    SlotTiles::AddNameTag(more, td_more_items);
    When(show_contextual_ring, ring, &InventoryContextualPanelRing::ShowWithItemType);
    // This ring just closes when a world arrow is shown, where the one in
    // src/scenes/input/input.cpp makes way for it.
    When(show_world_arrow, *ring._canvas_group_controller, &CanvasGroupController::SetActiveFromInspector, false);

    auto& cells = AddTapHandler<TileInteractionManager>(garden, "Cell taps");
    cells.sprite = Sprites::Find("tile");
    cells._empty_tile = tile_explored;
    cells._inventory_item_use_type = use_on_cell;
    // Ordinary taps do not depend on this layer alone: toggle_restricted_input, wired below,
    // switches the restriction to it on and off.
    cells._exclusive_selection_layer = kTutorialCellLayer;
    cells.AddAction(mode_default, show_contextual_ring);
    When(deselect_tile, cells, &TileInteractionManager::DeselectDontAlert);
    When(toggle_restricted_input, cells, &TileInteractionManager::SetExclusiveSelectionLayerActive);
    // The ring closes before the router hears of the next tap, or it would deselect what that tap has selected. So this
    // listener stands behind the router's.
    When(input_game_objects_selected_up, cells.object())
        .Then(*ring._canvas_group_controller, &CanvasGroupController::SetActiveFromInspector, false);
}

void AddList(Garden& garden) {
    // Used for the dialog and for both sizes of the list, so they stay in step. The grid keeps 156
    // free above and 176 below, which leaves 498 for slots at 830 and 998 at the larger 1330.
    constexpr float kHeight = 830;
    Hud::Dialog dialog = garden.hud.AddDialog(td_choose_item, kHeight);
    auto& list = Put<InventoryContextualPanel>(dialog.card.object(), "Items to choose from");
    Menus::Cells cells = SlotTiles::AddGrid(dialog.card.New("Slots").Fill({28, 156, 28, 176}), SlotTiles::kMedium);
    list._canvas_group_controller = dialog.controller;
    list._object_pooler_ui = cells.pool;
    list._grid_content_resizer = cells.resizer;
    list._camera = garden.camera;
    list._rect_transform = dialog.card;
    list._use_dynamic_position = false;
    list._rising_text_display = GameEffects::AddRisingTexts(dialog.card.New("Changes"));
    list._sort_option_button =
        Pieces::Options(dialog.card.New("Order").AlongBottom(112, {48, 0, 228, 44}), dialog.controller);
    list._sort_options = SortOptions();
    // The button takes up 164 + 48 = 212 from the right edge; the order box beside it ends at 228,
    // which leaves a gap of 16.
    list._maximize_button = AddModeButton(dialog.card.New("Larger").At(Spot::kBottomRight, {164, 112}, {48, 44}),
                                          td_list_larger, "icon_larger", contextual_inventory_maximizable);
    list._allow_maximize = true;
    list._normal_size = {900, kHeight};
    list._max_size = {900, kHeight + 500};
    list._max_position = {0, 0};
    When(show_inventory_panel_contextual_with_item_type, list, &InventoryContextualPanel::ShowWithItemType);
    When(show_inventory_contextual_panel, list, &InventoryContextualPanel::Reset)  // or the compost's action would stay
        .Then(list, &InventoryContextualPanel::ShowOfItemType);
    When(show_contextual_panel_for_compost, list, &InventoryContextualPanel::SetActiveWithICPData);
}

// Lists them alone. It is out of use while there are none.
void AddTonicsButton(Rectangle& place, CanvasGroupController& bag) {
    auto& shortcut = Put<InventoryTypeOnClick>(place.object());
    shortcut._inventory_item_type = item_type_boost;
    Button& button = Captions::IconButton(place, td_bag_tonics, "tonic_lumen");
    button.on_click.Wire(&shortcut, &InventoryTypeOnClick::HandleOnClick);
    // One callback for two uses: called directly when the bag opens, and as a listener while it is
    // open. It looks up the space at each call and keeps no pointer to it.
    const Callback<> update(&button, [&button] {
        button.SetInteractable(!player_inventory->Value()->GetSlotsOfType(item_type_boost).empty());
    });
    // The listener is added at each opening and not once at the start, because player_inventory
    // may hold another space by then. The direct call comes first, so the button is right before
    // the bag is seen.
    bag.OnBeforeShow.Add(&button, [update] {
        update();
        player_inventory->Value()->on_item_changed.AddOnce(update);
    });
}

void AddBag(Garden& garden) {
    auto& manager = AddManager<InventoryManagerPlayer>(garden, "Bag's manager", bag_by_world, player_inventory);
    When(handle_item_purchased, manager, &InventoryManager::AddToInventory);
    When(show_inventory_panel_player, manager, &InventoryManager::Show);
    When(save_notification, manager, &InventoryManager::Save);  // sorting saves nothing by itself
    bag_slots->on_level_up.Add(&manager, [] { sound_unlock->Play(); });

    Hud::Panel panel = garden.hud.AddPanel(td_bag);
    panel.controller.object().Get<CanvasGroup>()->asks = true;  // a tap there uses things up
    Rectangle& card = panel.list.card;
    // This takes the rows' parent and the rows with it, so panel.list.rows must not be used from
    // here on.
    Destroy(&panel.list.rows.parent()->object());  // it has a grid, not rows
    InventoryPanel& bag =
        SlotTiles::AddSpace(card.New("Bag").Fill({12, 168, 12, 176}), panel.controller, SlotTiles::kMedium);
    // The right margin of 532 clears the leftmost of the three buttons, which ends at 364 + 152 =
    // 516.
    bag._option_button = Pieces::Options(card.New("Order").AlongBottom(112, {28, 0, 532, 40}), panel.controller);
    bag._sort_options = SortOptions();
    // The buttons are 152 wide and their offsets 28, 196 and 364 lie 168 apart, which makes gaps
    // of 16. A change of the width means new offsets.
    auto button = [&](const char* name, float from_end) -> Rectangle& {
        return card.New(name).At(Spot::kBottomRight, {152, 112}, {from_end, 40});
    };
    AddTonicsButton(button("Tonics", 364), panel.controller);
    bag._allow_drag_and_drop = bag._allow_trash = true;
    // The bag gets the objects of these two buttons, not the buttons, so it can show or hide them
    // whole.
    bag._moveable_button =
        AddModeButton(button("Tidy", 196), td_bag_tidy, "icon_tidy", player_inventory_movable).object();
    bag._trash_button = AddModeButton(button("Trash", 28), td_trash, "icon_trash", player_inventory_trashable).object();
    When(show_inventory_panel_player_data, bag, &InventoryPanel::ShowSpace);
    When(show_inventory_panel_for_deposit, bag, &InventoryPanel::SetActiveWithCustomInteraction);
    When(hide_inventory_panel_player, bag, &InventoryPanel::Hide);
    // The field's button goes to the manager, not to the panel, and so takes the same way as
    // show_inventory_panel_player.
    garden.hud.AddField(Hud::kBag, td_bag, "icon_bag", panel.controller)
        ._button->on_click.Wire(&manager, &InventoryManager::Show);
}

// Low enough to leave the shopkeeper's portrait and words in sight.
void AddStore(Garden& garden) {
    AddManager<InventoryManagerStore>(garden, "Store's manager", store_by_world, store_inventory);

    Hud::Sheet sheet = garden.hud.AddSheet("Store", 1230);
    auto& store = Put<InventoryStorePanel>(sheet.card.object());
    Look::Text(sheet.card.New("Title").AlongTop(160, {40, 0, 160, 0}), td_store, Look::kTitle);
    // Closes through the store panel and not through the sheet's controller, so that the panel's
    // own work on closing is done too.
    sheet.close.on_click.Wire(&store, &InventoryStorePanel::HideInventorySpace);
    // The shelf starts at 156 and is 680 high, so it ends at 836, just above the bag, which starts
    // at 838. The rising texts get the same place and so lie over the shelf.
    Menus::Cells shelf = SlotTiles::AddGrid(sheet.card.New("Shelf").AlongTop(680, {12, 156}), SlotTiles::kLarge);
    store._canvas_group_controller = sheet.controller;
    store._object_pooler_ui = shelf.pool;
    store._grid_content_resizer = shelf.resizer;
    store._rising_text_display = GameEffects::AddRisingTexts(sheet.card.New("Changes").AlongTop(680, {12, 156}));

    Rectangle& below = sheet.card.New("Your bag").Fill({12, 838, 12, 20});
    Look::DimText(below.New("Title").AlongTop(56, {28, 0}), td_bag, Look::kBody);
    // A bag of its own for the store, with its own controller, so it can be shown here while the
    // bag's panel stays closed.
    store._player_inventory_panel =
        SlotTiles::AddSpace(below.New("Bag").Fill({0, 64, 0, 0}), Pieces::Panel(below), SlotTiles::kSmall);
    When(show_inventory_panel_store, store, &InventoryStorePanel::ShowInventorySpace);
    When(refresh_inventory_panel_store, store, &InventoryStorePanel::RefreshContents);
    When(item_purchased_analytics, sheet.card.object()).Then(sound_coins, &Sound::Play);
}

SharedIntButton& AddStep(Rectangle& place, int step) {
    auto& button = place.Add<SharedIntButton>();
    button._button = Look::Button(place, "", Look::kSecond);
    button._text = Look::LabelOf(*button._button);
    // Both step buttons and the slider hold this one shared number, so none of them needs to know
    // of the others.
    button._shared_int = amount_to_transfer;
    button._value = step;
    // Taken from the sign of the step: -1 gives true, 1 gives false. The value above keeps its
    // sign as well.
    button.is_subtraction = step < 0;
    return button;
}

void AddAmountDialog(Garden& garden) {
    Hud::Dialog dialog = garden.hud.AddDialog(td_how_many, 1080);
    Rectangle& card = dialog.card;
    auto& amount = Put<InventoryAmountSelectedPanel>(card.object());
    amount._canvas_group_controller = dialog.controller;
    SceneObject& gems = garden.hud.AddGemsTo(dialog.controller).object();
    // Asked anew before each showing, because the same dialog serves for things that need gems and
    // for things that do not.
    dialog.controller.OnBeforeShow.Add(&gems, [&gems, &amount] { gems.SetActive(amount.AsksFor(boost_gems)); });
    amount._subtext = Look::DimText(card.New("Way").AlongTop(50, {48, 128, 164, 0}), "");
    Rectangle& shown = card.New("Item").At(Spot::kTop, SlotTiles::kLarge.size, {0, 200});
    // A full copy of the large tile. It has to be made before the confirm button is wired below,
    // where its panel is read.
    amount._inventory_slot_panel = SlotTiles::kLarge.tile.Copy(&shown.object()).Get<InventorySlotPanel>();
    Label& too_many = Look::InkedText(card.New("Too many").AlongTop(56, {48, 526}), td_too_many, Look::kRedText,
                                      Look::kSmall, Spot::kCenter);
    amount._not_enough_space_panel = too_many.object();

    // The four buttons take 168 + 112 + 112 + 168 = 560 and the gaps between five pieces 4 * 16 =
    // 64. The number field is the one piece without a width of its own.
    Rectangle& row = card.New("Amount").AlongTop(112, {48, 590}).AsRow(16);
    amount._min_button = Look::Button(row.New("Least").SetWidth(168), td_min, Look::kSecond);
    amount._shared_int_buttons.push_back(AddStep(row.New("Fewer").SetWidth(112), -1));
    amount._input_field = Look::Field(row.New("Number"));
    amount._input_field->label().SetAlign(Spot::kCenter);
    amount._shared_int_buttons.push_back(AddStep(row.New("More").SetWidth(112), 1));
    amount._max_button = Look::Button(row.New("Most").SetWidth(168), td_max, Look::kSecond);
    Rectangle& track = card.New("Slider").AlongTop(104, {88, 750});
    amount._shared_int_slider = track.Add<SharedIntSlider>();
    amount._shared_int_slider->_slider = Look::Slider(track);
    // The shared number is an integer, so the slider must not stop between two of them.
    amount._shared_int_slider->_slider->SetWhole(true);
    amount._shared_int_slider->_shared_int = amount_to_transfer;

    amount._confirm_button = Look::Button(card.New("Confirm").AlongBottom(120, {48, 0, 48, 56}), "");
    // To confirm is to tap the tile: the click goes to the tile's own OnClick, so what happens is
    // decided in one place. The tile also gets this button's label, to write on it what the tap
    // will do.
    amount._confirm_button->on_click.Wire(amount._inventory_slot_panel.get(), &InventorySlotPanel::OnClick);
    amount._inventory_slot_panel->_button_text = Look::LabelOf(*amount._confirm_button);
    amount._td_get = td_get_item;
    amount._td_confirm = td_confirm_amount;
    amount._td_menu_title_inventory = td_bag;
    amount._td_out_of_space = td_out_of_space;
    When(show_inventory_amount_selected_panel, amount, &InventoryAmountSelectedPanel::SetActive);
}

// Over everything; a tap anywhere closes it.
void AddItemInfo(Garden& garden) {
    // Made beside the layer over the garden and not within it, so that it can cover the whole
    // screen.
    Rectangle& screen = garden.hud.over_garden().parent()->New("About an item");
    auto& info = screen.Add<InventorySlotInfoPanel>();
    info._canvas_group_controller = Pieces::Panel(screen);
    // The button fills the screen and has no looks of its own; it is there to catch the tap that
    // closes the panel.
    screen.Add<Button>().on_click.Wire(info._canvas_group_controller.get(),
                                       &CanvasGroupController::SetActiveFromInspector, false);
    // The height starts at 0 because FitHeight below lets the card grow with the length of the
    // description.
    Rectangle& card = screen.New("Card").At(Spot::kBottom, {920, 0});
    Look::Card(card).AsRow(28, 32, Spot::kTopLeft).FitHeight();
    // StandFree keeps the rim out of the card's row, where it would take up room beside the
    // picture and the words.
    Look::Icon(card.New("Rim").StandFree(), "card_line", Look::kAmber);
    card.SetPivot(Spot::kCenter);
    info._rect_transform = card;
    // Adds the entry, stores it in the panel and gives it a short name, in one step; the lines
    // below fill the stored entry.
    auto& entry = *(info._item_entry = card.Add<ItemEntry>());
    entry._icon = Look::Picture(card.New("Picture").SetSize({160, 160}), "icon_bag", Look::kSand);
    Rectangle& words = card.New("Words").AsColumn(6).FitHeight();
    entry._name_text = Look::Text(words.New("Name").FitHeight(), "", Look::kName);
    entry._description_text = Look::DimText(words.New("Description").FitHeight(), "");
    When(show_slot_info_panel, info, &InventorySlotInfoPanel::ShowPanel);
}

void AddGranters(Garden& garden) {
    auto& granter = Put<ItemGranter>(garden.scene, "ItemGranter");
    granter._game_event_listener = SceneObject::New("Grants", &granter.object());
    // The field's name speaks of lumen, but the text given to it is the one for a granted item.
    granter._td_lumen_harvested = td_item_granted;
    granter._td_menu_title_inventory = td_bag;
    granter._td_out_of_space = td_out_of_space;

    // Only testers get to it.
    Hud::Dialog dialog = garden.hud.AddDialog("Free items", 700);
    auto& shelf = Put<ItemGranterPanel>(dialog.card.object());
    Menus::Cells cells = SlotTiles::AddGrid(dialog.card.New("Slots").Fill({28, 156, 28, 28}), SlotTiles::kSmall);
    shelf._canvas_group_controller = dialog.controller;
    shelf._object_pooler_ui = cells.pool;
    shelf._grid_content_resizer = cells.resizer;
    // The tester's shelf is given four types; to offer items of another type there, add it here.
    shelf._whitelist = {item_type_seed, item_type_boost, item_type_pack, item_type_currency};
}

}  // namespace

void AddInventory(Garden& garden) {
    AddManager<InventoryManagerByWorld>(garden, "Tools' manager", tools_by_world, tools_inventory);
    AddRing(garden);
    AddList(garden);
    AddBag(garden);
    AddStore(garden);
    AddGranters(garden);
    AddAmountDialog(garden);
    AddItemInfo(garden);
    AddLoot(garden);
}
