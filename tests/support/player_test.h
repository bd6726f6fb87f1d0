// Plays the game as people do: with fingers on what is on the screen. What a player can't tap, because it is covered,
// faded out or out of use, a test can't tap either; it fails with the reason.
//
//     struct ShopTest : PlayerTest {
//         void Start() override { Scenes::LoadAlone("Garden"); }
//     };
//
//     TEST_F(ShopTest, SellsSeeds) {
//         Tap("Shop");
//         Drag("Seeds", {0, 600});
//         Tap("Seeds/Carrot/Buy");
//         EXPECT_EQ(WhyNot("Seeds/Pumpkin/Buy"), "\"Buy\" is not interactable");
//         PressBack();
//     }
#pragma once

#include <functional>
#include <source_location>

#include "engine/core/vectors.h"
#include "engine/device/input.h"
#include "engine/render/pixels.h"
#include "engine/scene/scene_object.h"
#include "support/engine_test.h"

class Label;

class PlayerTest : public EngineTest {
protected:
    // Where a finger goes: to the middle of an object, or to a pixel. An object is called by its name or by its text.
    // "Shop/Close" is the "Close" somewhere below the "Shop", and of several, the one that the finger can reach.
    struct Target {
        using Place = std::source_location;
        Target(const char* name, Place line = Place::current()) : name(name), line(line) {}
        Target(const std::string& name, Place line = Place::current()) : name(name), line(line) {}
        Target(SceneObject& object, Place line = Place::current()) : name(object.name()), object(&object), line(line) {}
        Target(Component& component, Place line = Place::current()) : Target(component.object(), line) {}
        Target(Vec2 pixel, Place line = Place::current()) : pixel(pixel), line(line) {}

        std::string name;
        SceneObject* object = nullptr;
        Vec2 pixel{0};
        std::source_location line;  // of the test
    };

    // --- Hands. The line of the test is where a failure is reported.

    void Tap(const Target& target);
    void Hold(const Target& target, double seconds);
    // By so many pixels, or onto something else, in a quarter of a second.
    void Drag(const Target& target, Vec2 by);
    void DragOnto(const Target& target, const Target& other);
    // Two fingers move apart, or together when the factor is below 1.
    void Pinch(const Target& target, float factor);
    void TurnWheel(const Target& target, float notches);
    void Type(std::string_view text);
    void Press(Key key);
    void PressBack() { Press(Key::kBack); }

    // Why a finger can't tap it; empty when it can.
    std::string WhyNot(const Target& target);

    // --- Eyes

    // Whether it shows on the screen. Something may still lie over it.
    bool Sees(const Target& target);
    // A component of it, to look at closely: Find<Image>("Shop/Icon").sprite(). It may also lie below it or, for the
    // button of a text, above.
    template <class T>
    T& Find(const Target& target) {
        SceneObject& object = Find(target);
        T* found = object.GetBelow<T>(true);
        if (!found)
            found = object.GetAbove<T>();
        if (!found)
            Fail(target, "\"" + target.name + "\" has no such component");
        return *found;
    }
    SceneObject& Find(const Target& target);
    // All texts in it that show, with "; " between them: Read("Shop/Carrot") gives "Carrot; 25; Buy".
    std::string Read(const Target& target);
    // The texts in it that don't fit their place, have got tiny to fit, or lie over one another, also in the parts of
    // a list that are out of view. Nothing when all can be read.
    std::string Unreadable(const Target& target);
    // Those same texts, without their tags, and where their letters are.
    struct Writing {
        Label* label;
        std::string text;
        Rect pixels;
    };
    std::vector<Writing> WritingIn(const Target& target);
    // What a finger at this pixel would meet, on the interface or in the world; none when there is nothing.
    SceneObject* Under(Vec2 pixel);
    // The screen as the renderer draws it. Save it to look at it.
    Pixels TakePicture();

private:
    // What is wrong with an object whose middle lies at this pixel; empty when nothing is.
    using Check = std::function<std::string(SceneObject& object, Vec2 pixel)>;
    struct Reach {
        SceneObject* object = nullptr;
        Vec2 pixel{0};
        std::string problem;
    };
    static Reach Look(const Target& target, const Check& check);
    // Fails when there is a problem.
    static Vec2 PlaceFor(const Target& target, const Check& check);
    [[noreturn]] static void Fail(const Target& target, const std::string& problem);
};
