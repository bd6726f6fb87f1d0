// "workshop pictures" and "workshop screenshot".
#include <set>

#include "buildings/building_data.h"
#include "buildings/building_types.h"
#include "engine/device/app_notices.h"
#include "engine/device/files.h"
#include "engine/engine.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/template.h"
#include "flora/kinds/catalogue.h"
#include "flora/soil/seed_options.h"
#include "inventory/items.h"
#include "workshop/pictures/darkroom.h"
#include "workshop/pictures/screenshots.h"
#include "workshop/trial_garden.h"
#include "worlds/skins.h"

namespace {

const Command::Option kProjectOption{"--project", "FOLDER", "where Assets/Design/ lies; here if it isn't said"};

// The model still belongs to its asset; LineUp makes the copies that are photographed.
struct Subject {
    std::string name;
    const Template* model;
};

// Takes the getter as a pointer to a member, because the classes name theirs differently, such as
// GetModel and GetTemplateObject. Assets whose model is null or has no MeshRenderer are left out,
// so a group may end up empty.
template <class T>
std::vector<Subject> AllWithModels(const Template* (T::*model_of)() const) {
    std::vector<Subject> subjects;
    for (const T* asset : Assets::All<T>()) {
        if (dynamic_cast<const IItemOrganic*>(asset))  // it looks like its plant or its seed
            continue;
        const auto* named = dynamic_cast<const IScreenshotable*>(asset);
        if (const Template* model = (asset->*model_of)(); model && model->Get<MeshRenderer>())  // fog has none
            subjects.push_back({named ? named->GetFileName() : asset->name(), model});
    }
    return subjects;
}

// By the folders of their pictures.
std::map<std::string, std::vector<Subject>> ChosenSubjects(const Call& call) {
    std::map<std::string, std::vector<Subject>> groups{{"buildings", AllWithModels(&BuildingData::GetModel)},
                                                       {"flora", AllWithModels(&FloraData::GetModel)},
                                                       {"items", AllWithModels(&Item::GetTemplateObject)},
                                                       {"seeds", AllWithModels(&FloraCombinedOption::GetModel)},
                                                       {"skins", AllWithModels(&SkinData::GetModel)}};
    const std::vector<std::string> names = call.List("--of");
    if (names.empty())
        return groups;
    // Holds the names that nothing has matched yet. A group's name takes in all its subjects, a
    // subject's name just that one, and a subject that fits both ways is still added once.
    // Whatever remains at the end is a mistake in the call, and the first of it in the set's order
    // is reported.
    std::set<std::string> unknown(names.begin(), names.end());
    std::map<std::string, std::vector<Subject>> chosen;
    for (const auto& [group, subjects] : groups)
        for (const Subject& subject : subjects)
            if (std::ranges::count(names, group) > 0 || std::ranges::count(names, subject.name) > 0) {
                chosen[group].push_back(subject);
                unknown.erase(group);
                unknown.erase(subject.name);
            }
    if (!unknown.empty())
        throw WrongCall("Nothing with a shape of its own is called " + *unknown.begin());
    return chosen;
}

// The eye stands 20 away from the studio's origin. As the camera is orthographic, that distance
// doesn't change how large things look.
const Template kPhotoStudio("Photo studio", [](SceneObject& studio) {
    SceneObject& eye = SceneObject::New("Camera", &studio);
    eye.SetLocalPosition({0, 0, -20});
    auto& automator = studio.Add<ScreenshotAutomator>();
    automator._camera = eye.Add<Camera>();
    automator._camera->orthographic = true;
    automator._virtual_camera = eye.Add<FramingCamera>();
    automator._screen_shot_taker = eye.Add<ScreenshotTaker>();
});

ScreenshotAutomator& SetUpStudio(const Call& call) {
    for (const char* option : {"--prefix", "--suffix"})
        if (call.Has(option) && !Files::IsPlainName(call.Text(option)))
            throw WrongCall(std::string(option) + " becomes a part of a file's name");
    // The camera looks straight ahead, so things lean towards it: then they look as on the game's own icons.
    const Vec3 turn = ToEuler(glm::conjugate(FromEuler({call.Number("--tilt", 45), call.Number("--turn", 200), 0})));

    auto& automator = *kPhotoStudio.Copy(nullptr).Get<ScreenshotAutomator>();
    // The border comes in percent and is passed on as a fraction, so 10 becomes 0.1. The cast to
    // float has to come before the division, or whole numbers would turn 10 / 100 into 0.
    automator.Setup(true, true, true, true, Int2(call.WholeNumber("--size", 256, 16, 4096)), call.Text("--prefix"),
                    call.Text("--suffix"), "", Vec3(0), turn, Vec3(2),
                    float(call.WholeNumber("--border", 10, 0, 1000)) / 100, call.Has("--by-hand"), call.Has("--anew"));
    automator._project_folder = call.Text(kProjectOption.name, ".");
    automator._screen_shot_taker->_base_file_path_string = automator._project_folder + "/" + kImagesFolder;
    return automator;
}

void LineUp(ScreenshotAutomator& automator, const std::string& group, const std::vector<Subject>& subjects) {
    // The shelf is inactive before the first copy is put on it, so that the models waiting there
    // don't appear in the scene.
    SceneObject& shelf = SceneObject::New(group);
    shelf.SetActive(false);
    automator._directory = group;
    automator._objects_to_take_screenshots_of.clear();
    automator._file_names.clear();
    // Both lists keep the order of the subjects. TakePictures relies on that when it takes
    // FileNameOf(i) for subjects[i].
    for (const auto& [name, model] : subjects) {
        automator._objects_to_take_screenshots_of.push_back(model->Copy(&shelf));
        automator._file_names.push_back(name);
    }
}

// Sets the automator to work on the group that LineUp has prepared, and runs the engine's frames
// itself until the automator has finished or the program is told to quit.
void ShootAll(Call& call, ScreenshotAutomator& automator) {
    bool is_complete = false;
    int taken = 0;
    // The handler from the group before refers to that call's own count, which no longer exists,
    // so it has to go before a new one is added.
    automator.on_taken.Clear();
    automator.on_taken.Add(
        [&](const std::string&) { call.Progress(automator._directory, ++taken, int(automator._file_names.size())); });
    automator.TakeScreenshots(automator._objects_to_take_screenshots_of, automator._file_names,
                              [&] { is_complete = true; });
    while (automator.is_shooting() && !AppNotices::IsQuitting()) {
        Window::ReadEvents();
        Engine::RunFrame(Engine::kFixedStep);
        // Just when a person frames the things is the window shown and the loop held to its
        // frames; otherwise it runs on without waiting.
        if (automator._pause) {
            Window::Show();
            Window::WaitForNextFrame();
        }
    }
    // Quitting halfway ends the loop without the callback. After 3 pictures of the seeds the error
    // then reads "It ended after 3 of the seeds".
    if (!is_complete)
        throw std::runtime_error(Format("It ended after {0} of the {1}", taken, automator._directory));
}

bool TakePictures(Call& call) {
    Workbench bench(call);
    bench.ShowMessages(false);
    const auto groups = ChosenSubjects(call);
    ScreenshotAutomator& automator = SetUpStudio(call);

    // Stays empty without --write: no window is opened, nothing is taken, and the table lists what
    // would be. Otherwise it lasts until the command returns, through all the groups.
    std::optional<Darkroom> darkroom;
    if (call.Has(kWriteOption.name)) {
        darkroom.emplace(Int2(automator._pause ? 720 : 320), automator._pause);  // things are fitted into its shape
        Drawing::SetQuality(0);                                                  // no shadows, as on icons
    }
    Table table({darkroom ? "taken" : "would be taken with --write", "model", "framing"});
    for (const auto& [group, subjects] : groups) {
        // Needed without --write, too, because the file names in the table come from the
        // automator's list.
        LineUp(automator, group, subjects);
        for (size_t i = 0; i < subjects.size(); ++i) {
            const std::string file = automator.FileNameOf(i);
            // Asked before ShootAll, since taking the pictures may leave a framing beside each,
            // and then even new ones would be listed "as last time".
            const bool is_new = automator._reset_save_data || automator.LoadAdjustment(file).IsEmpty();
            table.Add({Format("{0}/{1}/{2}.png", kImagesFolder, group, file), subjects[i].model->name(),
                       is_new ? "new" : "as last time"});
        }
        if (darkroom)
            ShootAll(call, automator);
    }
    call.out << table;
    return bench.is_in_order();
}

// The defaults that these texts name are set in SetUpStudio: 256, 10, 200 and 45. Whoever changes
// one there has to change it here.
const Command pictures(
    "pictures", "takes pictures of things on a clear ground",
    {{"--of", "NAME,…", "buildings, flora, items, seeds, skins, or single ones of them; all if it isn't said"},
     {"--size", "PIXELS", "256 if it isn't said"},
     {"--border", "PERCENT", "10 if it isn't said"},
     {"--turn", "DEGREES", "from which side; 200 if it isn't said"},
     {"--tilt", "DEGREES", "how far from above; 45 if it isn't said"},
     {"--prefix", "TEXT", "before each file's name"},
     {"--suffix", "TEXT", "behind it"},
     {"--anew", "", "frames each anew; else the framing that lies beside its last picture holds"},
     {"--by-hand", "", "shows each in a window first: drag and turn the wheel to frame it, then press space"},
     kProjectOption,
     kContentOption,
     kWriteOption},
    TakePictures);

const Command screenshot(
    "screenshot", "saves the screen of a new garden as a new file in Assets/Design/Editor/",
    {kWorldOption, {"--times", "FACTOR", "so many times 1080 x 1920"}, kProjectOption, kContentOption}, [](Call& call) {
        // From 1 to 4; a factor of 2, for example, asks for 2160 x 3840.
        const int factor = call.WholeNumber("--times", 1, 1, 4);
        TrialGarden garden(call);
        // These two seconds are played before the darkroom opens, so they need no window. The
        // picture then shows a garden that is already running.
        garden.Play(2);
        const Darkroom darkroom(Window::Size());
        Visuals::World().mist.Settle();
        garden.bench().ShowMessages(true);
        ManualScreenshot::TakeScreenshot(factor, call.Text(kProjectOption.name, "."));
        return garden.bench().is_in_order();
    });

}  // namespace
