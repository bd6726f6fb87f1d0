// The build menu, and the card that tells about a building.
#include "buildings/panels/build_menu.h"

#include "buildings/panels/building_info.h"
#include "economy/panels/price_label.h"
#include "framework/object_pools.h"
#include "scenes/buildings/buildings.h"
#include "scenes/garden/hud.h"
#include "scenes/kit/pieces.h"
#include "scenes/shared/buildings.h"
#include "scenes/wiring.h"
#include "texts/buildings.h"
#include "ui/widgets/indicators.h"

namespace {

// Builds the menu of buildings on offer, the dot on its button, and the dialog about a single
// building. AddBuildMenu makes three tabs through AddTab, each with pools that turn the templates
// here into rows, and then gives the building lists of some tabs to the dot. The dialog answers a
// shared event, so a row needs no pointer to it. Both heights are named because a row with two
// prices grows by exactly one price line.
constexpr float kOfferHeight = 228, kPriceHeight = 56;

// The word, and under it the prices.
void AddBuyButton(BuildingBuildPanel& row, Rectangle& place) {
    row._button = Look::Button(place, "");
    // The button is made with an empty label, and its face is then turned into a column, so that
    // the word and the prices stack inside it.
    Rectangle& face = Look::Part<Rectangle>(place, "Face");
    face.AsColumn(0, {14, 6}, Spot::kCenter);
    row._button_text = Look::LabelOf(*row._button);
    row._button_text->rectangle().SetHeight(52);
    row._button_text->SetFontSize(Look::kBody);

    Rectangle& prices = face.New("Prices").AsColumn().FitHeight();
    // Both lines are made up front and stored in this order, so the first entry of the list is the
    // upper price.
    for (const char* name : {"Price", "Second price"}) {
        Rectangle& price = prices.New(name).SetHeight(kPriceHeight).AsRow(8, 0, Spot::kCenter);
        auto& pairing = price.Add<CurrencyCostPairingUI>();
        Rectangle& disc = price.New("Currency").SetSize({52, 52});
        Look::Icon(disc, "round", Look::kCard);
        pairing._icon = Look::Icon(disc.New("Icon").Fill(5), "icon_lumen");
        pairing._rich_text = Look::Text(price.New("Amount").Fit(), "", Look::kName);
        pairing._default_text_color = Look::kPlum;
        pairing._insufficient_cost_color = Look::kRedText;
        row._currency_cost_pairing_uis.emplace_back(pairing);
    }
    // Held as one object, so the prices can be hidden together.
    row._cost_currency_panel = prices.object();
}

const Template kOffer("Offer", [](SceneObject& object) {
    Rectangle& place = object.Add<Rectangle>().SetHeight(kOfferHeight);
    auto& row = Put<BuildingBuildPanel>(object);
    row._rect_transform = place;
    row._height = kOfferHeight;
    // 228 + 56 = 284. The buy button is stretched between fixed insets, so it gains the same 56.
    row._height_with_two_prices = kOfferHeight + kPriceHeight;
    row._td_build = td_build;
    row._td_free = td_build_free;
    // Made first, so that the picture, the buy button and the cover lie above it and can take
    // their own taps.
    row._building_management_button = Look::RowButton(place);

    Rectangle& picture = place.New("Picture").At(Spot::kLeft, {184, 184}, {22, 0});
    row._icon = Look::Picture(picture, "lamp");
    Look::Count(picture.New("Mark").At(Spot::kBottomRight, {44, 44}, {4, 4}), "?", Look::kTeal);
    row._building_info_button = Put<BuildingGameEventDataButton>(picture.object());
    row._building_info_button->_button = picture.Add<Button>();

    // Everything that counts only for an unlocked building hangs under this one object, so it can
    // be switched in a single step when the cover applies.
    Rectangle& terms = place.New("Terms");
    row._terms = terms.object();
    // The picture ends at 22 + 184 = 206 and the side column takes 250 + 22 = 272 from the right,
    // so these insets leave gaps of 24 and 14.
    Rectangle& words = terms.New("Words").Fill({230, 16, 286, 16}).AsColumn(0, 0, Spot::kLeft);
    row._name = Look::Text(words.New("Name").SetHeight(58), "", Look::kName);
    row._name->SetOneLine(true);
    row._description = Look::DimText(words.New("Description").FitHeight(), "");
    Rectangle& side = terms.New("Side").AlongRight(250, {0, 0, 22, 0});
    // The row wants a label for the count, but what the player reads is the tally below it.
    row._count = AddUnseenLabel(side);
    row._tally = Look::DimText(side.New("Count").AlongTop(56, {0, 8}), "", Look::kSmall, Spot::kCenter);
    // In a row of 228 this leaves 228 - 66 - 30 = 132 for the button, where the word and one price
    // need 52 + 56 = 108. With two prices it is 188 against 164, so the slack stays 24.
    AddBuyButton(row, side.New("Buy").Fill({0, 66, 0, 30}));
    Rectangle& built = side.New("All built").At(Spot::kCenter, {72, 72}, {0, -8});
    Look::Icon(built, "round", Look::kGreen);
    Look::Icon(built.New("Tick").Fill(16), "tick");
    row._all_built = built.object();

    Rectangle& cover = place.New("Locked");
    // LockedCover brings its own arrangement. The lines below move its text and icon to the right
    // of the picture, which ends at 206: the icon takes 236 to 300, and the words start at 330.
    row._locked_overlay_text = Look::LockedCover(cover, "");
    row._locked_overlay_text->rectangle().Fill({330, 96, 22, 10});
    row._locked_overlay_text->SetFontSize(Look::kSmall);
    row._locked_overlay_text->SetAlign(Spot::kTopLeft);
    row._locked_name = Look::Text(cover.New("Locked name").AlongTop(58, {330, 40, 22, 0}), "", Look::kName);
    Look::Part<Rectangle>(cover, "Icon").At(Spot::kLeft, {64, 64}, {236, 0});
    row._locked_overlay = cover.object().Get<Image>();
    cover.Add<Button>();  // or the tap would go on to the row
});

const Template kMoreSoon("More soon", [](SceneObject& object) {
    Look::Empty(object.Add<Rectangle>().SetHeight(112), td_more_soon);
});

BuildingContentPanel& AddTab(Hud::Tabs& menu, const Look::Words& title, std::string_view icon, const char* offers) {
    Hud::Panel panel = menu.AddList(title, icon);
    SceneObject& rows = panel.list.rows.object();
    auto& tab = Put<BuildingContentPanel>(panel.controller.object());
    tab._canvas_group_controller = panel.controller;
    // The list is picked for the current world at this moment, so the world has to be chosen
    // before the menu is built.
    tab._building_datas = Assets::Get<BuildingDatasByWorld>(offers)->GetCurrWorldValue();
    // One more than there are buildings: six give 7, and an empty list still gives 1. It is
    // counted once, here, and does not follow later changes to the list.
    tab._minimum_buttons = int(tab._building_datas->Value().size()) + 1;
    tab._object_pooler_ui = rows.Add<ObjectPoolerUI>();
    tab._object_pooler_ui->Setup(&kOffer, &rows);
    tab._object_pooler_placeholders = rows.Add<ObjectPoolerUI>();
    SceneObject& unseen = panel.list.card.New("Unseen").object();
    unseen.SetActive(false);  // no more buildings are planned, so none are promised
    // The placeholders get the inactive object as their parent, so rows made there stay out of
    // sight.
    tab._object_pooler_placeholders->Setup(&kMoreSoon, &unseen);
    When(world_started, tab, &BuildingContentPanel::SetupButtons);  // or its first pictures would be felt
    return tab;
}

const Template kSkill("Skill", [](SceneObject& object) {
    Rectangle& place = Look::Row(object.Add<Rectangle>().SetHeight(112));
    auto& row = object.Add<BuildingIdleAttributeDescription>();
    // The icon spans 24 to 88 and the unit is centred in the first 112, so both have their middle
    // at 56, and either can stand in the same place.
    row._icon = Look::Icon(place.New("Icon").At(Spot::kLeft, {64, 64}, {24, 0}), "icon_lumen");
    row._title = Look::Text(place.New("Unit").AlongLeft(112), "", Look::kSmall, Spot::kCenter);
    row._description = Look::Text(place.New("Description").Fill({112, 4, 20, 4}), "", Look::kSmall);
});

void AddInfo(Hud& hud) {
    Hud::Dialog dialog = hud.AddDialog(td_about_building, 0);
    Rectangle& card = dialog.card;
    Rectangle& title = dialog.title.rectangle();
    title.StandFree();
    dialog.close.rectangle().StandFree();
    card.AsColumn(24, {48, 156, 48, 48}).FitHeight();

    auto& entry = card.Add<BuildingDataEntry>();
    Rectangle& head = card.New("Head").SetHeight(200);
    entry._icon = Look::Picture(head.New("Picture").At(Spot::kLeft, {200, 200}), "lamp", Look::kSand);
    Rectangle& words = head.New("Words").Fill({228, 0, 0, 0}).AsColumn(4, 0, Spot::kLeft);
    entry._name_text = Look::Text(words.New("Name").FitHeight(), "", Look::kName);
    entry._description_text = Look::DimText(words.New("Description").FitHeight(), "");
    entry._description_long_text = Look::Text(card.New("More").FitHeight(), "");
    Rectangle& skills = card.New("Skills").AsColumn(12).FitHeight();
    entry._attributes_section = skills.object();
    // The pool sits on the card while its rows go into the skills section, so hiding an empty
    // section does not switch off the pool.
    entry._attribute_pooler_ui = card.Add<ObjectPoolerUI>();
    entry._attribute_pooler_ui->Setup(&kSkill, &skills.object());

    auto& info = dialog.controller.object().Add<BuildingInfoPanel>();
    info._canvas_group_controller = dialog.controller;
    info._building_data_entry = entry;
    When(show_building_info_panel, info, &BuildingInfoPanel::ShowPanel);
}

}  // namespace

void AddBuildMenu(Garden& garden) {
    Hud::Tabs& tabs = garden.hud.TabsOf(Hud::kBuild, td_build, "icon_build");
    auto& menu = tabs.controller.object().Add<BuilderPanel>();
    menu._canvas_group_controller = tabs.controller;
    // A braced list is evaluated from left to right, so the tabs appear in the order written.
    // Decorations must stay last, since the loop for the dot leaves out the last tab.
    menu._building_content_panels = {AddTab(tabs, td_homes, "icon_homes", "homes_on_offer"),
                                     AddTab(tabs, td_garden_tab, "icon_garden", "garden_buildings_on_offer"),
                                     AddTab(tabs, td_decor, "icon_decor", "decorations_on_offer")};
    When(hide_builder_panel, menu, &BuilderPanel::OnClick);

    auto& dot = Put<BuilderPanelNotificationDot>(tabs.field->object());
    // Pieces::Dot makes the visible dot with its controller; the component here takes over that
    // controller and decides when it shows.
    dot._canvas_group_controller = Pieces::Dot(*tabs.field)._canvas_group_controller;
    Rectangle::Of(dot._canvas_group_controller->object())->At(Spot::kTopRight, {44, 44}, {24, 8});  // at the icon
    dot._execution_state = es_buildings;
    for (BuildingContentPanel* tab : menu._building_content_panels)
        if (tab != menu._building_content_panels.back())  // decoration can nearly always be paid: it would never go out
            dot._buildings.push_back(tab->_building_datas);
    // A purchase can change what is still affordable, so the dot is worked out anew after each
    // one.
    When(building_purchased_analytics, dot, &BuilderPanelNotificationDot::DetermineWhichBuildingsShouldNotify);

    AddInfo(garden.hud);
}
