/*
 * Adds the small parts of the plant screens to rectangles that the caller has placed: portraits,
 * names, badges, labels and pools. The functions create child rectangles with images and texts,
 * put them into the fields of a component where there is one, and return references to what the
 * caller must keep. Texts start empty, since the contents come later from the panels. The line and
 * rank badges share one template, while the maturity badge is put together on its own.
 */
#include "scenes/flora_screens/plant_pieces.h"

#include "engine/canvas/layout.h"
#include "framework/object_pools.h"
#include "scenes/kit/pieces.h"
#include "scenes/wiring.h"
#include "texts/flora.h"
#include "texts/flora_screens.h"
#include "ui/widgets/buttons.h"

namespace {

// Plum on a pale ground, in every style.
template <class Badge>
Badge& AddBadge(Rectangle& place, bool opens_journal) {
    // Look::Badge below creates the icon and the ground, so both can be looked up after it and not
    // before.
    auto& badge = Put<Badge>(place.object());
    auto& content = place.Add<ImageTextPairingButton>();
    content._text = Look::Badge(place, "", Look::kStraw, "icon_florasimple");
    content._image = Look::Part<Image>(place, "Icon");
    badge._background_image = place.object().Get<Image>();
    badge._background_image->takes_pointer = false;
    content._button = place.Add<Button>();
    badge._content = content;
    badge._default_color = Look::kStraw;
    // The flag is turned round: a badge that does not open the journal has its button disabled.
    badge._disable_button = !opens_journal;
    return badge;
}

}  // namespace

PlantPieces::Portrait PlantPieces::AddPortrait(Rectangle& place) {
    // The ground lies on the place itself and the picture in a child, so the picture is drawn over
    // it with a rim of 8.
    Image& ground = Look::Icon(place, "picture", Look::kPaleLilac);
    return {Look::Icon(place.New("Picture").Fill(8), "icon_florasimple"), ground};
}

Image& PlantPieces::AddSeed(Rectangle& portrait) {
    // The negative offsets push the seed 10 beyond the portrait's corner.
    Rectangle& place = portrait.New("Seed").At(Spot::kBottomRight, {68, 68}, {-10, -10});
    Look::Icon(place, "round", Look::kCard);
    return Look::Icon(place.New("Picture").Fill(6), "icon_florasimple");
}

PlantPieces::Name PlantPieces::AddName(Rectangle& place, float size) {
    // Both texts are as wide as their words, so the rank follows 14 after the name however long
    // that is.
    place.AsRow(14);
    Label& name = Look::Text(place.New("Name").Fit(), "", size);
    name.SetOneLine(true);
    return {name, Look::Text(place.New("Rank").Fit(), "", size)};
}

FloraLineBadge& PlantPieces::AddLineBadge(Rectangle& row, bool opens_journal) {
    return AddBadge<FloraLineBadge>(row.New("Line"), opens_journal);
}

FloraRankBadge& PlantPieces::AddRankBadge(Rectangle& row) {
    auto& badge = AddBadge<FloraRankBadge>(row.New("Rank badge"), false);
    badge._td_rank = td_rank;
    return badge;
}

FloraMaturityBadge& PlantPieces::AddMaturityBadge(Rectangle& row, const char* name) {
    Rectangle& place = row.New(name);
    auto& badge = place.Add<FloraMaturityBadge>();
    // Each state has its colour and its word, from which the badge can choose.
    badge._flora_maturity_info = {{FloraMaturity::Matured, Look::kLeaf, td_is_ripe},
                                  {FloraMaturity::Juvenile, Look::kSky, td_is_growing}};
    badge._label_text = Look::Badge(place, "", Look::kLeaf);
    badge._badge_image = place.object().Get<Image>();
    badge._badge_image->takes_pointer = false;
    badge._count_text = place.New("Count").Fit().Add<Label>();
    badge._count_text->SetFontSize(Look::kSmall);
    badge._count_text->SetColor(Look::kPlum);
    return badge;
}

FloraLabelWithBackground& PlantPieces::AddLabel(Rectangle& place, bool has_name) {
    constexpr float kName = 44;
    auto& label = place.Add<FloraLabelWithBackground>();
    label._td_flora = td_flora_word;
    label._button = place.Add<Button>();
    // The place must have its size by now. The picture is the largest square that fits above the
    // name: 104 by 148 with a name gives min(104, 148 - 44) = 104, while 104 by 104 would give 60.
    const float side = std::min(place.width(), place.height() - (has_name ? kName : 0));
    Rectangle& square = place.New("Square").At(Spot::kTop, Vec2(side));
    label._background = Look::Icon(square.New("Ground"), "row");
    label._highlight = Look::Icon(square.New("Frame"), "row_line");
    Rectangle& picture = square.New("Picture").Fill(6);
    Look::Icon(picture, "picture", Look::Ink(Color{0, 0, 0, 0}, Color{1, 1, 1, 0.45f}));  // for what is dark at night
    label._icon = Look::Icon(picture, "icon_florasimple");
    label._rank = Look::InkedText(square.New("Rank").AlongBottom(46, {0, 0, 10, 2}), "", Look::kPlum, 34, Spot::kRight);
    label._rank->SetEdge(Look::kCard);  // it lies on the plant
    if (has_name) {
        label._label = Look::Text(place.New("Name").AlongBottom(kName), "", 30, Spot::kCenter);
        label._label->SetOneLine(true);
    }
    return label;
}

const Template PlantPieces::kPictureAndText("Picture and text", [](SceneObject& object) {
    // It grows with its text, so several can stand in a row without fixed widths.
    Rectangle& place = object.Add<Rectangle>().FitWidth().AsRow(8);
    auto& pairing = object.Add<ImageTextPairing>();
    pairing._image = Look::Icon(place.New("Picture").SetSize({104, 104}), "icon_florasimple");
    pairing._text = Look::Text(place.New("Text").Fit(), "", Look::kName);
});

ObjectPoolerUI& PlantPieces::AddPool(Rectangle& place, const Template& pooled) {
    auto& pool = place.Add<ObjectPoolerUI>();
    // The place is handed over as the parent of the copies, so a row lays them out like its own
    // children.
    pool.Setup(&pooled, &place.object());
    return pool;
}
