// What the game knows and does outside of its own window.
#include "engine/core/format.h"
#include "engine/device/clipboard.h"
#include "engine/device/facts.h"
#include "engine/device/files.h"
#include "engine/device/links.h"
#include "engine/device/preferences.h"
#include "engine/device/window.h"
#include "engine/platform/notification_center.h"
#include "engine/platform/platform.h"
#include "engine/render/drawing.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/routine.h"
#include "scenes/kit/look.h"
#include "showroom/pages.h"

namespace {

// Written anew every second.
class FactSheet : public Component {
protected:
    void Started() override {
        // Counted before the routine starts, so the sheet already includes this visit: after 4
        // earlier ones it says 5.
        Preferences::Set("showroom_visits", Preferences::GetInt("showroom_visits") + 1);
        StartRoutine(Write());
    }

private:
    // Waits first and writes after, so the label keeps its opening text for the first second. The
    // loop has no end of its own.
    Routine Write() {
        const Facts& facts = Facts::Get();
        while (true) {
            // Frame number and time are taken together before the wait, to measure what passes
            // during it.
            const int frames = FrameTime::Number();
            const DateTime start = Clock::UtcNow();
            co_await Wait::Seconds(1);
            // Divides by the time that really went by, as a wait can run over: 61 frames in 1.02
            // seconds are shown as 60. The label must be on this same object.
            object().Get<Label>()->SetText(
                Format("{0:N0} frames a second\nWindow {1} x {2}, screen {3}\n{4}, {5} processors, {6:N0} MB\n"
                       "Language \"{7}\", region \"{8}\", version {9}\nVisit {10}, {11:MM/dd hh:mm:ss}",
                       (FrameTime::Number() - frames) / (Clock::UtcNow() - start).TotalSeconds(), Window::Size().x,
                       Window::Size().y, Window::DisplayMode(), facts.system_name, facts.processors,
                       facts.system_memory, facts.language, facts.region, facts.app_version,
                       Preferences::GetInt("showroom_visits"), Clock::UtcNow()));
        }
    }
};

// The text is also the row item's name. The button is given back so that the caller can wire its
// click.
Button& AddButton(Rectangle& row, const char* text, const char* icon) {
    return Look::Button(row.New(text).SetHeight(120), text, Look::kSecond, icon);
}

}  // namespace

Button& ShowDevice(Rectangle& page) {
    Look::Panel panel = Look::ListPanel(page, "Device");
    Rectangle& device = panel.rows.New("Device").SetHeight(140).AsRow(22);
    AddButton(device, "Picture", "icon_journal").on_click.Add([] {
        // One path serves both the saving and the clipboard, so what is pasted leads to the
        // picture just taken.
        const std::string path = Files::DataFolder() + "/showroom.png";
        Drawing::TakePicture().Save(path);
        Clipboard::Put(path);
    });
    AddButton(device, "Letter", "icon_gift").on_click.Add([] { Links::Open("mailto:gardener@example.com"); });
    AddButton(device, "Remind", "icon_time").on_click.Add([] {
        // The ten seconds run from the tap, as the time is worked out inside the handler.
        platform.notifications->Schedule(
            {.title = "The showroom", .text = "Ten seconds are over", .time = Clock::LocalNow().AddSeconds(10)},
            "showroom");
    });

    Rectangle& switches = Look::Row(panel.rows.New("Switches").SetHeight(120)).AsRow(22, {30, 0});
    Look::Text(switches.New("Title"), "Screen's pace").SetOneLine(true);
    Toggle& vsync = Look::Switch(switches.New("Pace").SetSize({148, 84}));
    // Set before the handler is added, so opening the page does not write the setting back. Any
    // count above 0 shows as on.
    vsync.SetOn(Window::VSyncCount() > 0);
    // The bool becomes a count of 1 or 0, so a count of 2 comes back as 1 once switched off and
    // on.
    vsync.on_change.Add([](bool on) { Window::SetVSyncCount(on); });
    Look::Text(switches.New("Title"), "Never sleep").SetOneLine(true);
    Look::Switch(switches.New("Awake").SetSize({148, 84})).on_change.Add([](bool on) {
        // Off does not force sleep; it leaves the choice to the system.
        Window::SetSleep(on ? ScreenSleep::kNever : ScreenSleep::kAsTheSystemSays);
    });

    Rectangle& facts = Look::Row(panel.rows.New("Facts")).AsColumn(0, {30, 24}, Spot::kTopLeft).FitHeight();
    // The sheet goes on the label's own object, where its routine looks for the Label. FitHeight
    // lets the row grow from this one line to the five written later.
    Look::DimText(facts.New("Text").FitHeight(), "One second…").rectangle().Add<FactSheet>();
    return panel.close;
}
