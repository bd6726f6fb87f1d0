/*
 * Plays the game at random from a seed. DoAnything draws a deed, and deeds that need a target ask
 * TakeAim, which weighs the controls and layers from Choices by how often their kind was tried and
 * has PlaceOn find a pixel within reach. boredom_, last_kind_ and last_choices_ carry his tries
 * from one aim to the next. Deeds are noted before they are done, so LastDeeds can tell what led
 * to a sudden end. GetBackToTheGarden instead taps on purpose until WhatIsInTheWay finds nothing.
 */
#include "play/careless_player.h"

#include <iostream>

#include "engine/canvas/canvas.h"
#include "engine/canvas/scroll_view.h"
#include "engine/canvas/widget.h"
#include "engine/core/random.h"
#include "engine/device/app_notices.h"
#include "engine/device/files.h"
#include "engine/device/window.h"
#include "engine/engine.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "engine/scene/frame_time.h"
#include "input/interaction_mode.h"
#include "persistence/execution_states.h"
#include "scenes/shared/app.h"
#include "scenes/shared/input.h"
#include "support/sudden_end.h"

// Only under the sanitizers.
extern "C" [[gnu::weak]] void __sanitizer_set_death_callback(void (*callback)());

namespace {

// Pointers of their own: the thumb stays down while later deeds press and lift the fingers.
constexpr int kFinger = 1, kOtherFinger = 2, kThumb = 3;
constexpr size_t kDeedsRemembered = 25;

// Global, as the sanitizer takes a plain function pointer, which can't hold the player.
std::function<void()> last_words;

Rect Screen() {
    return {Vec2(0), Vec2(Window::Size())};
}

std::string Told(Vec2 pixel) {
    return Format("({0}, {1})", int(pixel.x), int(pixel.y));
}

// Its way down from its canvas. Copies of a template are all the same to him.
std::string KindOf(const SceneObject& object) {
    // Goes up while parents have a Rectangle, as in "Screen/Top bar/Settings". boredom_ is kept by
    // this text, so copies of one template share one count.
    const std::string& name = object.made_from() ? object.made_from()->name() : object.name();
    const SceneObject* parent = object.parent();
    return parent && Rectangle::Of(*parent) ? KindOf(*parent) + "/" + name : name;
}

// What the plain garden has at its edges.
bool IsAroundTheGarden(const std::string& kind) {
    return std::ranges::any_of(std::array{"Top bar", "Bottom", "Around the garden", "Under the counters"},
                               [&](const char* place) { return kind.starts_with(std::string("Screen/") + place); });
}

bool IsControl(const Rectangle& place) {
    return place.object().Get<Widget>() || place.object().Get<ScrollView>();
}

// Those that are shown and in use. Something may still lie over them.
void FindControls(SceneObject& object, std::vector<SceneObject*>& found) {
    const Rectangle* place = object.awake() ? Rectangle::Of(object) : nullptr;
    if (!place || place->IsSwitchedOff())
        return;
    if (auto* group = place->Find<CanvasGroup>(); group && !group->takes_pointer)
        return;
    // A widget that isn't usable is left out, but its children are still looked at; the returns
    // above cut off the whole branch.
    if (place->Find<Graphic>() && IsControl(*place) && (!object.Get<Widget>() || object.Get<Widget>()->IsUsable()))
        found.push_back(&object);
    for (int i = 0; i < object.ChildCount(); ++i)
        FindControls(object.Child(i), found);
}

std::vector<SceneObject*> ShownControls() {
    std::vector<SceneObject*> found;
    for (ScreenCanvas* canvas : ScreenCanvas::InOrder())
        FindControls(canvas->object(), found);
    if (Camera* camera = Camera::Base())
        for (Canvas* canvas : Canvas::InWorld(camera->object().position()))
            FindControls(canvas->object(), found);
    return found;
}

Rect PixelsOf(SceneObject& control) {
    const Rectangle& place = *Rectangle::Of(control);
    const Vec2 a = place.ToPointer(place.rect().min), b = place.ToPointer(place.rect().max);
    return {glm::min(a, b), glm::max(a, b)};
}

// For a scroll view, anything below it will do. Otherwise the nearest widget upwards has to be the
// control: a label on a button counts, a smaller button on it doesn't.
bool Reaches(Vec2 pixel, SceneObject& control) {
    SceneObject* met = Screen().Contains(pixel) ? PointerEvents::Topmost(pixel) : nullptr;
    if (met && control.Get<ScrollView>())
        return met->IsBelow(control);
    Widget* widget = met ? met->GetAbove<Widget>() : nullptr;
    return widget && &widget->object() == &control;
}

// A fault of the server is a file in a folder beside the data folder and lasts while it is there.
std::string OnServer(const std::string& file) {
    return Files::DataFolder() + "-backend/" + file;
}

}  // namespace

// Seeds his own chance_ and the game's Random alike, so the number that LastDeeds tells can bring
// a run back.
CarelessPlayer::CarelessPlayer(unsigned seed) : seed_(seed), chance_(seed) {
    Random::SetSeed(seed);
    is_asked_for_reviews_ = true;
    last_words = [this] { std::cerr << LastDeeds(); };
    if (__sanitizer_set_death_callback)
        __sanitizer_set_death_callback([] { last_words(); });
}

CarelessPlayer::~CarelessPlayer() {
    // Not an empty std::function, which would throw if the callback, still set, called it. The old
    // one held this.
    last_words = [] {};
}

bool CarelessPlayer::IsLoaded() {
    return es_final->has_completed() && Scenes::Count() > 1;
}

// --- His deeds

void CarelessPlayer::DoAnything() {
    using Me = CarelessPlayer;
    // His mood is drawn anew, two times in three for gardening; then Choices leaves out what is
    // around the garden.
    if (OneIn(100))
        is_gardening_ = !OneIn(3);
    // The numbers have to add up to 1000, the range of the draw. With less he would at times do
    // nothing; with more the last habits would come too seldom.
    static constexpr std::pair<int, void (Me::*)()> kHabits[] = {{610, &Me::TapOnce},
                                                                 {110, &Me::TapAgainAndAgain},
                                                                 {110, &Me::TapWithTwoFingers},
                                                                 {20, &Me::HoldOn},
                                                                 {60, &Me::DragAnywhere},
                                                                 {10, &Me::PinchAnywhere},
                                                                 {10, &Me::UseWheel},
                                                                 {40, &Me::UseThumb},
                                                                 {12, &Me::TypeAnything},
                                                                 {2, &Me::TurnDevice},
                                                                 {16, &Me::Dawdle}};
    if (OneIn(120))
        MeetAnotherServer();
    if (!IsLoaded() && Files::FileExists(OnServer("silent")) && OneIn(2)) {
        Note("waits until the game gives up on the server");  // or he would always have closed it by then
        Play(21);
    }
    if (OneIn(IsLoaded() ? 80 : 3)) {
        (this->*AnyOf(std::array{&Me::TurnClock, &Me::GoAway, &Me::CloseGame}))();
    } else {
        // Each habit takes its share off the draw until that is below zero: 700 - 610 = 90, 90 -
        // 110 = -20, so 700 means TapAgainAndAgain.
        int draw = Below(1000);
        for (auto [of_a_thousand, deed] : kHabits)
            if ((draw -= of_a_thousand) < 0) {
                (this->*deed)();
                // draw stays below zero, so without this all later habits would follow.
                break;
            }
    }
    if (AppNotices::IsQuitting())
        Restart();
    Play(AnyOf(std::array{0.0, 0.0, 0.02, 0.1, 0.3, 0.3, 0.3, 0.6}));
}

// Without a look at what is there by now.
void CarelessPlayer::TapAtOnce(Vec2 pixel) {
    Input::PointerDown(pixel);
    RunFrame();
    Input::PointerUp();
    RunFrame();
}

void CarelessPlayer::TapOnce() {
    const Aim aim = TakeAim();
    Note("taps " + aim.kind + " " + Told(aim.pixel));
    TapAtOnce(aim.pixel);
}

void CarelessPlayer::TapAgainAndAgain() {
    const Aim aim = TakeAim();
    const int taps = 2 + Below(3);
    const double pause = AnyOf(std::array{0.0, 0.0, 0.1, 0.2});
    Note(Format("taps {0} {1} {2} times, {3} s apart", aim.kind, Told(aim.pixel), taps, pause));
    for (int tap = 0; tap < taps; ++tap) {
        TapAtOnce(aim.pixel);
        Play(pause);
    }
}

// They let go in the same frame, or in one after the other.
void CarelessPlayer::TapWithTwoFingers() {
    const Aim one = TakeAim(), other = OneIn(3) ? one : TakeAim();
    const bool is_at_once = OneIn(2);
    Note(Format("taps {0} {1} and {2} {3} {4}", one.kind, Told(one.pixel), other.kind, Told(other.pixel),
                is_at_once ? "at once" : "a frame apart"));
    Input::PointerDown(one.pixel, kFinger);
    Input::PointerDown(other.pixel, kOtherFinger);
    RunFrame();
    Input::PointerUp(kFinger);
    if (!is_at_once)
        RunFrame();
    Input::PointerUp(kOtherFinger);
    RunFrame();
}

void CarelessPlayer::HoldOn() {
    const Aim aim = TakeAim();
    Note("holds " + aim.kind + " " + Told(aim.pixel));
    Input::PointerDown(aim.pixel, kFinger);
    Play(AnyOf(std::array{0.4, 0.8, 2.0}));
    Input::PointerUp(kFinger);
    RunFrame();
}

void CarelessPlayer::DragAnywhere() {
    const Aim from = TakeAim(), to = OneIn(2) ? TakeAim() : Aim{"anywhere", AnywhereIn(Screen())};
    const double held = OneIn(3) ? 0.7 : 0;
    Note(Format("drags {0} {1} to {2} {3} after {4} s", from.kind, Told(from.pixel), to.kind, Told(to.pixel), held));
    Input::PointerDown(from.pixel, kFinger);
    Play(held);
    Slide(from.pixel, to.pixel, 1 + Below(4));
}

void CarelessPlayer::PinchAnywhere() {
    const Vec2 one = AnywhereIn(Screen()), other = AnywhereIn(Screen());
    Note("pinches at " + Told(one) + " and " + Told(other));
    Input::PointerDown(other, kOtherFinger);
    // The other finger rests meanwhile. One time in four both end on one pixel, with no distance
    // between them.
    Slide(one, OneIn(4) ? other : AnywhereIn(Screen()), 3);
    Input::PointerUp(kOtherFinger);
    RunFrame();
}

void CarelessPlayer::UseWheel() {
    const Aim aim = TakeAim();
    const int notches = Below(61) - 30;
    Note(Format("turns the wheel by {0} over {1}", notches, aim.kind));
    TurnWheel(aim.pixel, float(notches));
}

// It stays on the screen during his next deeds, and lets go of what may be long gone.
void CarelessPlayer::UseThumb() {
    const Aim aim = TakeAim();
    Note("puts his thumb on " + aim.kind + " " + Told(aim.pixel));
    Input::PointerDown(aim.pixel, kThumb);
    Play(OneIn(3) ? 0.7 : 0.02);
    if (OneIn(3)) {
        const Vec2 to = AnywhereIn(Screen());
        Note("moves his thumb to " + Told(to));
        Input::PointerMove(to, kThumb);
        RunFrame();
    }
    // These may use the thumb again, but that soon dies out: two deeds on average, about 40 in
    // 1000 of them a thumb, make 0.08 more.
    for (int deeds = 1 + Below(3); deeds > 0; --deeds)
        DoAnything();
    Note("lifts his thumb");
    Input::PointerUp(kThumb);
    RunFrame();
}

void CarelessPlayer::TypeAnything() {
    const char* text =
        AnyOf(std::array{"0", "3", "-1", "99999999999999999999", "1e9", "NaN", "<b>{0}", "ß🌷", "Delete"});
    const Key key = AnyOf(std::array{Key::kEnter, Key::kEnter, Key::kSpace, Key::kBackspace, Key::kHome, Key::kLeft});
    Note(Format("types {0} and presses key {1}", text, int(key)));
    Type(text);
    Press(key);
}

void CarelessPlayer::TurnDevice() {
    const Int2 size = AnyOf(std::array<Int2, 5>{{{1080, 1920}, {1080, 1920}, {1080, 2400}, {1920, 1080}, {320, 480}}});
    Note("makes the window " + Told(Vec2(size)));
    Window::SetSize(size);
    RunFrame();
}

void CarelessPlayer::TurnClock() {
    const TimeSpan by = AnyTime();
    const bool is_back = OneIn(2);
    Note(Format("turns the clock {0} by {1} s", is_back ? "back" : "on", by.TotalSeconds()));
    Clock::Set(is_back ? Clock::UtcNow() - by : Clock::UtcNow() + by);
}

// It is well as often as not, and has its faults in turn.
void CarelessPlayer::MeetAnotherServer() {
    static constexpr std::array kFaults{"offline", "error", "silent"};
    // server_changes_ / 2 is the same for a fault and its end, so the file deleted is the one
    // written. Seed 7 gives error, silent, offline, and so on round.
    const std::string fault = kFaults[(seed_ + server_changes_ / 2) % kFaults.size()];
    const bool is_over = server_changes_++ % 2 == 1;
    Note("finds the server " + (is_over ? "well again" : "at fault: " + fault));
    Files::CreateFolder(OnServer(""));
    is_over ? Files::Delete(OnServer(fault)) : Files::Write(OnServer(fault), "");
}

// Focus goes before the pause and comes back after it. The clock changes in between, so the game
// meets the new time on its return.
void CarelessPlayer::GoAway() {
    Note("goes to another app");
    Input::LiftAll();
    AppNotices::SetFocused(false);
    AppNotices::SetPaused(true);
    OneIn(3) ? TurnClock() : Clock::Move(AnyTime());
    AppNotices::SetPaused(false);
    AppNotices::SetFocused(true);
}

void CarelessPlayer::CloseGame() {
    if (OneIn(3)) {
        Note("presses the back key");
        PressBack();
    } else if (OneIn(2)) {
        Note("kills the game");
        EndsSuddenly(1 + Below(4), AppNotices::Quit);
    } else {
        Note("closes the game");
        AppNotices::Quit();
    }
    if (AppNotices::IsQuitting() && OneIn(2))
        OneIn(3) ? TurnClock() : Clock::Move(AnyTime());
}

void CarelessPlayer::Dawdle() {
    const int seconds = AnyOf(std::array{2, 4, 8, 30});
    Note(Format("waits for {0} s", seconds));
    for (int frame = 0; frame < seconds * 3; ++frame)
        RunFrame(Engine::kLongestFrame);
}

// Presses, moves and lifts the first finger, so callers don't lift it. With 3 frames it stops at
// 1/3, 2/3 and the whole way. With 0 it would not move.
void CarelessPlayer::Slide(Vec2 from, Vec2 to, int frames) {
    Input::PointerDown(from, kFinger);
    RunFrame();
    for (int frame = 1; frame <= frames; ++frame) {
        Input::PointerMove(glm::mix(from, to, float(frame) / float(frames)), kFinger);
        RunFrame(0.05);
    }
    if (!OneIn(4))
        RunFrame(0.1);  // else it is flung
    Input::PointerUp(kFinger);
    RunFrame();
}

TimeSpan CarelessPlayer::AnyTime() {
    constexpr double kHour = 3600, kDay = 24 * kHour;
    return TimeSpan::FromSeconds(AnyOf(std::array{5.0, 100.0, 400.0, kHour, 7 * kHour, kDay, 9 * kDay, 800 * kDay}));
}

// --- His eyes

std::vector<CarelessPlayer::Choice> CarelessPlayer::Choices() {
    // A layer is one choice without a control, however much is in it. If two sets have it, it is
    // listed twice, which alike in TakeAim makes up for.
    std::vector<Choice> choices;
    for (SceneObject* control : ShownControls())
        if (std::string kind = KindOf(*control); !is_gardening_ || !IsAroundTheGarden(kind))
            choices.push_back({std::move(kind), control});
    if (IsLoaded())
        for (LayerSet layers : current_interaction_mode->value->layers)
            for (Layer layer = 0; layer < 32; ++layer)
                if (layers.Contains(layer))
                    choices.push_back(
                        {Layers::Name(layer) + " in " + current_interaction_mode->value->name(), {}, layer});
    return choices;
}

// Draws choices by weight, each at most once, until one has a pixel within reach, and counts a try
// of its kind. Otherwise he aims anywhere, which counts for none.
CarelessPlayer::Aim CarelessPlayer::TakeAim() {
    std::vector<Choice> choices = Choices();
    std::map<std::string, int> alike;
    for (const Choice& choice : choices)
        ++alike[choice.kind];

    // What has led to something that he has hardly tried is worth another try.
    auto boredom = [this](const std::string& kind) { return boredom_.contains(kind) ? boredom_[kind] : 0; };
    // A try adds 1 to a kind's boredom; 0.8 of it goes again if something new, less than half as
    // boring, has come up since. From 4 tries with an untried kind in sight: 0 < 4 / 2, so 4
    // becomes 3.2.
    if (boredom_.contains(last_kind_) && std::ranges::any_of(alike, [&](const auto& entry) {
            return !last_choices_.contains(entry.first) && boredom(entry.first) < boredom(last_kind_) / 2;
        }))
        boredom_[last_kind_] -= 0.8;
    last_kind_.clear();
    last_choices_.clear();
    for (const auto& [kind, count] : alike)
        last_choices_.insert(kind);

    // Copies share the weight of their kind, so twenty equal buttons draw him no more than one.
    // Layers bore him a fifth as fast: a single control after 3 tries weighs 1 / 16, a layer after
    // 5 tries 1 / 4.
    std::vector<double> liking;
    for (const Choice& choice : choices)
        liking.push_back(1 / std::pow(1 + boredom(choice.kind) / (choice.control ? 1 : 5), 2) / alike[choice.kind]);
    // Each round sets one weight to 0, so with as many rounds as choices every draw still has a
    // weight above 0.
    for (size_t left = OneIn(20) ? 0 : choices.size(); left > 0; --left) {
        const size_t index = std::discrete_distribution<size_t>(liking.begin(), liking.end())(chance_);
        const Choice& choice = choices[index];
        liking[index] = 0;
        std::optional<Vec2> pixel = choice.control ? PlaceOn(*choice.control) : PlaceOn(choice.layer);
        const bool has_scrolled = !pixel && choice.control && ScrollTo(*choice.control);
        if (has_scrolled && choice.control)
            pixel = PlaceOn(*choice.control);
        if (pixel) {
            ++boredom_[last_kind_ = choice.kind];
            return {choice.kind, *pixel};
        }
        // Frames have run during the scroll, so the other choices may be out of date.
        if (has_scrolled)
            break;
    }
    return {"anywhere", AnywhereIn(Screen())};
}

std::optional<Vec2> CarelessPlayer::PlaceOn(SceneObject& control) {
    const Rect area = PixelsOf(control).Overlap(Screen());
    if (!area.IsEmpty())
        for (Vec2 pixel : {AnywhereIn(area), area.Center(), Vec2(area.min.x + 4, area.Center().y)})
            if (Reaches(pixel, control))
                return pixel;
    return std::nullopt;
}

std::optional<Vec2> CarelessPlayer::PlaceOn(Layer layer) {
    static std::array<Collider*, 2000> found;
    auto pixel_of = [](Vec3 place) { return Vec2(Camera::Base()->WorldToScreen(place)); };
    std::vector<Vec3> places;
    for (int i = Physics::FindInBox({Vec3(0), Vec3(60)}, layer, found); i-- > 0;)
        if (const Vec3 place = found[size_t(i)]->extent().center; Screen().Contains(pixel_of(place)))
            places.push_back(place);
    // Fully in order: how they are found depends on the tests before this one.
    std::ranges::sort(places, {}, [this](Vec3 place) {
        // Nearest to his last place first; the coordinates settle ties.
        return std::tuple(glm::distance(place, last_place_), place.x, place.y, place.z);
    });
    // min is needed, as resize would fill a shorter list up with made-up places.
    if (!OneIn(3))  // he comes back to what is still under way
        places.resize(std::min<size_t>(places.size(), 1 + Below(3)));
    for (int tries = 0; tries < 3 && !places.empty(); ++tries)
        if (const Vec3 place = AnyOf(places); !PointerEvents::Topmost(pixel_of(place)))
            return pixel_of(last_place_ = place);
    return std::nullopt;
}

// False when that is not why he can't reach it.
bool CarelessPlayer::ScrollTo(SceneObject& control) {
    // Begins at the parent, so a list within a list finds the outer one, not itself.
    auto* list = control.parent()->GetAbove<ScrollView>();
    if (!list)
        return false;
    const Rect view = PixelsOf(list->object());
    const Vec2 place = PixelsOf(control).Center();
    // With its middle in view something else covers it, and scrolling would not help.
    if (view.Contains(place) || !Reaches(view.Center(), list->object()))
        return false;
    Note("scrolls to " + KindOf(control));
    // The content follows the finger: for a control at 1500 in a view with its middle at 900, the
    // finger goes from 900 to 300, as far as the control has to go.
    Slide(view.Center(), view.Center() + Vec2(0, view.Center().y - place.y), 2);
    return true;
}

Vec2 CarelessPlayer::AnywhereIn(const Rect& area) {
    // 0 to 0.999, so the far edge is left out. x is drawn before y; as arguments of one call their
    // order would be open.
    const float x = float(Below(1000)) / 1000, y = float(Below(1000)) / 1000;
    return area.min + area.Size() * Vec2(x, y);
}

// --- The way back

std::string CarelessPlayer::WhatIsInTheWay() {
    // Empty means back in the garden. The load comes first, as the mode is read only after it.
    if (!IsLoaded())
        return "the load";
    if (current_interaction_mode->value != mode_default)
        return current_interaction_mode->value->name();
    bool has_settings = false;
    for (SceneObject* control : ShownControls()) {
        const std::string kind = KindOf(*control);
        // Being there is not enough: PlaceOn fails if even a cover without controls lies over
        // them.
        has_settings |= kind == "Screen/Top bar/Settings" && PlaceOn(*control);
        if (control->GetAbove<ScreenCanvas>() && !IsAroundTheGarden(kind) && !kind.ends_with("Countdown/Play"))
            return kind;
    }
    return has_settings ? "" : "something over the settings";
}

// Empty on success, else what is still in the way after 80 steps.
std::string CarelessPlayer::GetBackToTheGarden() {
    static const std::set<std::string> kWaysOut = {"Close", "Cancel", "Leave",   "Scrim", "Skip",
                                                   "No",    "OK",     "Collect", "Reveal"};
    std::string in_the_way;
    for (int step = 0; step < 80; ++step) {
        if (WhatIsInTheWay().empty())
            Play(0.5);  // all has faded then, or the next thing has come up
        if ((in_the_way = WhatIsInTheWay()).empty())
            break;
        std::vector<Aim> ways_out, others{{"anywhere", AnywhereIn(Screen())}};
        // Other controls join from step 10 on, and count only while no way out is within reach.
        for (SceneObject* control : ShownControls())
            if (const bool is_way_out = kWaysOut.contains(control->name()); is_way_out || step >= 10)
                if (const std::optional<Vec2> pixel = PlaceOn(*control))
                    (is_way_out ? ways_out : others).push_back({KindOf(*control), *pixel});
        // Where nothing says that it leads out, there may be a question that has to be answered.
        const Aim aim = AnyOf(ways_out.empty() ? others : ways_out);
        Note("tries to leave " + in_the_way + " by " + aim.kind + " " + Told(aim.pixel));
        Tap(aim.pixel);
        Play(ways_out.empty() ? 1 : 0.3);
    }
    return in_the_way;
}

// --- What he has done

void CarelessPlayer::Note(const std::string& deed) {
    // Called before a deed is done, so the last line is the one under way when the game dies.
    // Numbers go on when old lines are dropped.
    last_deeds_.push_back(Format("{0}. at {1:F2} s he {2}\n", ++deeds_, FrameTime::Now(), deed));
    Log::Message(last_deeds_.back().substr(0, last_deeds_.back().size() - 1));
    if (last_deeds_.size() > kDeedsRemembered)
        last_deeds_.pop_front();
}

std::string CarelessPlayer::LastDeeds() const {
    std::string all = Format("The last deeds with seed {0}:\n", int(seed_));
    for (const std::string& deed : last_deeds_)
        all += deed;
    return all;
}

// TakeAim adds a kind only with a pixel found; its lookups ask contains first, as [] would add
// kinds never tried.
std::set<std::string> CarelessPlayer::Tried() const {
    std::set<std::string> kinds;
    for (const auto& [kind, boredom] : boredom_)
        kinds.insert(kind);
    return kinds;
}

// Does not ask whether a control is shown or usable. KindOf names them as in Choices, so the set
// compares with Tried, which has layers as well.
std::set<std::string> CarelessPlayer::AllControls() {
    std::set<std::string> kinds;
    for (SceneObject* root : Scenes::Roots())
        for (Rectangle* place : root->GetAllBelow<Rectangle>(true))
            if (IsControl(*place))
                kinds.insert(KindOf(place->object()));
    return kinds;
}
