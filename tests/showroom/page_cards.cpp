// Cards that turn, and models among the pictures.
#include "engine/canvas/canvas_tweens.h"
#include "engine/render/mesh_renderer.h"
#include "scenes/kit/look.h"
#include "showroom/pages.h"

namespace {

// Shows its other side after half of the way.
class FlipCard : public Component {
public:
    // Both must be set before the first tap, as Swap uses them unchecked. Just one of them is
    // active at a time.
    Ref<SceneObject> front, back;

    // Takes 0.4 seconds, half for each side. Taps during the turn are dropped, or a second
    // sequence would turn the same card against the first.
    void Flip() {
        if (turning_.IsAlive())
            return;
        turning_ = Sequence()
                       .Append(Tweens::LocalEuler(object(), {0, 90, 0}, 0.2).Eased(Ease::kInSine))
                       .Call(this, &FlipCard::Swap)
                       .Append(Tweens::LocalEuler(object(), {0, 0, 0}, 0.2).Eased(Ease::kOutSine));
    }

private:
    void Swap() {
        // At 90 degrees the card is seen from its edge, so the jump to -90 does not show. Turning
        // on from there to 0 brings the new side up unmirrored.
        object().SetLocalEuler({0, -90, 0});
        front->SetActive(!front->active());
        // Reads the front's new state: once the front is off, the back goes on.
        back->SetActive(!front->active());
    }

    Tween turning_;
};

void AddModel(Rectangle& place, const char* model, float size) {
    SceneObject& object = SceneObject::New("Model", &place.object());
    // Lowered by 1.1 times its size, so 88 for a size of 80, and moved along z to stand clear of
    // the card's pictures.
    object.SetLocalPosition({0, -size * 1.1f, -200});
    object.SetLocalScale(size);
    object.SetLocalEuler({-25, 180, 0});
    object.Add<MeshRenderer>().SetModel(model);
    Tweens::Turn(object, {0, 360, 0}, 8).Loops(kEndless).Eased(Ease::kLinear);
}

}  // namespace

Button& ShowCards(Rectangle& page) {
    Look::Panel panel = Look::ListPanel(page, "Tap the cards");
    Rectangle& cards = panel.rows.New("Cards").AsGrid({300, 420}, {22, 22}, {0, 12}).FitHeight();
    for (const char* flora : {"tulip_5", "daisy_5", "spire_5", "tulip_3", "daisy_3", "spire_3"}) {
        Rectangle& place = cards.New(flora);
        // The grid lays out the outer place, so the card inside can turn without disturbing its
        // neighbors.
        Rectangle& card = place.New("Card");
        auto& flip = card.Add<FlipCard>();
        auto& button = card.Add<Button>();
        button.on_click.Wire(&flip, &FlipCard::Flip);

        Rectangle& back = Look::Card(card.New("Back"));
        Look::Icon(back.New("Rays").Fill(10), "rays");
        AddModel(back.New("Middle").At(Spot::kCenter, {0, 0}), flora, 80);
        back.object().SetActive(false);
        Rectangle& front = Look::Card(card.New("Front"));
        Look::Picture(front.New("Picture").AlongTop(250, 22), flora, Look::kRose);
        Look::Text(front.New("Name").AlongBottom(110, 22), flora, Look::kBody, Spot::kCenter);
        flip.front = front.object();
        flip.back = back.object();
    }
    return panel.close;
}
