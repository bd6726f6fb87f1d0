/*
 * Takes pictures of scene objects one after another on a clear ground, and remembers how each was
 * framed. ScreenshotAutomator runs the work as a routine: it places a subject, scales and frames
 * it, lays a saved adjustment over that, may wait for a key, and then hands the file name to
 * ScreenshotTaker. FramingCamera stands between them: the automator writes its target and size,
 * the user may change both by drag and wheel, and Aim passes them to the camera. ScreenshotTaker
 * finds the clear parts by comparing two pictures, one of them taken with no layers.
 */
#include "workshop/pictures/screenshots.h"

#include <filesystem>

#include "engine/core/text.h"
#include "engine/device/files.h"
#include "engine/device/input.h"
#include "engine/render/drawing.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/template.h"
#include "framework/shared_values.h"
#include "persistence/save_files.h"

namespace {

// The path is made absolute first, since a bare file name such as "a.png" has an empty parent
// folder.
void SaveWithFolder(const Pixels& picture, const std::string& path) {
    Files::CreateFolder(std::filesystem::absolute(path).parent_path());
    picture.Save(path);
}

Color ColorOf(const uint8_t* pixel) {
    return {float(pixel[0]) / 255, float(pixel[1]) / 255, float(pixel[2]) / 255, 1};
}

// Searches depth first and stops at the first match, whatever the case of its letters. The
// parent's own name is not looked at, and null means that nothing below it matched.
SceneObject* FindImmature(SceneObject& parent) {
    for (SceneObject* child : parent.children())
        if (SceneObject* found =
                ToLower(child->name()).find("immature") != std::string::npos ? child : FindImmature(*child))
            return found;
    return nullptr;
}

std::string InWords(Vec3 vector) {
    return Format("({0:F2}, {1:F2}, {2:F2})", vector.x, vector.y, vector.z);
}

}  // namespace

void ScreenshotAdjustmentData::Fields(FieldList& field) {
    field("look_at_offset", look_at_offset);
    field("orthographic_size", orthographic_size);
}

void FramingCamera::Aim() {
    object().Get<Camera>()->half_height = orthographic_size;
    if (look_at)
        object().LookAt(look_at->position());
}

void FramingCamera::LateUpdate() {
    // The exponential keeps the size above zero and lets opposite turns undo each other: a wheel
    // value of 1 multiplies by about 0.905, and -1 by about 1.105.
    orthographic_size *= std::exp(-0.1f * Input::Wheel());
    if (look_at && !Input::Touches().empty()) {
        // The view is 2 * orthographic_size high, which turns a movement on the screen into one in
        // the world. With a size of 1 and an area 500 high, a drag of 50 shifts the target by 0.2,
        // against the drag.
        const Vec2 moved =
            Input::Touches()[0].movement * 2.0f * orthographic_size / object().Get<Camera>()->Area().height;
        look_at->SetPosition(look_at->position() - Vec3(moved, 0));
    }
    Aim();
}

// The arguments replace the component's own settings. They come by value, so
// TakeScreenshotWithInspectorSettings can pass these very fields.
void ScreenshotTaker::Screenshot(std::string directory, std::string file_name, Int2 size) {
    _directory = std::move(directory);
    _file_name = std::move(file_name);
    _size = size;
    const std::string& base = _base_file_path ? _base_file_path->Value() : _base_file_path_string;
    TakeScreenshot(base + "/" + _directory + "/" + _file_name + ".png");
}

void ScreenshotTaker::TakeScreenshot(const std::string& full_path) {
    if (!_camera)
        _camera = object().Get<Camera>();
    TakeTransparentScreenshotWithPostProcessing(_size.x, _size.y, full_path);
}

void ScreenshotTaker::TakeTransparentScreenshotWithPostProcessing(int width, int height, const std::string& full_path) {
    // With no layers the camera draws only the background. The layers must be back before the
    // second picture, or both would be the same and all of it would turn clear.
    const LayerSet layers = std::exchange(_camera->layers, {});
    const Pixels background = _camera->TakePicture(width, height);
    _camera->layers = layers;
    Pixels picture = _camera->TakePicture(width, height);

    // Four bytes make a pixel, and both pictures have the same size, so one index serves both.
    for (size_t i = 0; i < picture.bytes.size(); i += 4) {
        uint8_t* pixel = &picture.bytes[i];
        const Color color = ColorOf(pixel);
        // The first test allows a channel to differ by up to 25 of 255 steps (25 / 255 is 0.098,
        // 26 / 255 is 0.102). The second is so narrow that only pure black passes, whatever the
        // background, because a single step is already 0.0039.
        if (ApproximatelyEqual(color, ColorOf(&background.bytes[i]), 0.1f) ||
            ApproximatelyEqual(color, {0, 0, 0, 0}, 0.0001f))
            std::fill_n(pixel, 4, 0);
        else
            pixel[3] = 255;
    }
    SaveWithFolder(picture, full_path);
}

// The channel that differs most decides, and a difference of exactly the threshold counts as
// unequal. Alpha plays no part.
bool ScreenshotTaker::ApproximatelyEqual(const Color& a, const Color& b, float threshold) {
    return std::max({std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b)}) < threshold;
}

void ScreenshotAutomator::Started() {
    if (_test || _automate)
        TakeScreenshots(_objects_to_take_screenshots_of, _file_names, {});
}

void ScreenshotAutomator::Update() {
    // The press is held until Shoot starts on its next subject. Shoot looks only every half second
    // while it pauses, and would miss a press that lasts one frame.
    _screenshot_ready |= Input::WentDown(Key::kSpace);
}

// Call it before TakeScreenshots: Shoot reads these fields as it goes, so a change made meanwhile
// would hold for the subjects still to come. The switches _test and _automate are left as they
// are.
void ScreenshotAutomator::Setup(bool use_auto_frame, bool use_look_at, bool standardize_size, bool instantiate_objects,
                                Int2 icon_size, std::string file_name_prefix, std::string file_name_suffix,
                                std::string directory, Vec3 object_position, Vec3 object_rotation, Vec3 object_size,
                                float border_percentage, bool pause, bool reset_save_data) {
    _use_auto_frame = use_auto_frame;
    _use_look_at = use_look_at;
    _standardize_size = standardize_size;
    _insantiate_objects = instantiate_objects;
    _size = icon_size;
    _file_name_prefix = std::move(file_name_prefix);
    _file_name_suffix = std::move(file_name_suffix);
    _directory = std::move(directory);
    _object_position = object_position;
    _object_rotation = object_rotation;
    _object_size = object_size;
    _border_percentage = border_percentage;
    _pause = pause;
    _reset_save_data = reset_save_data;
}

void ScreenshotAutomator::TakeScreenshots(std::vector<Ref<SceneObject>> game_objects,
                                          std::vector<std::string> file_names, Callback<> on_complete) {
    _objects_to_take_screenshots_of = std::move(game_objects);
    _file_names = std::move(file_names);
    _shooting = StartRoutine(Shoot(std::move(on_complete)));
}

// Each subject goes through placing, framing, the saved adjustment, the optional pause, the
// picture and the saving, in that order. The callback comes by value, since the routine outlives
// the call that starts it.
Routine ScreenshotAutomator::Shoot(Callback<> on_complete) {
    for (size_t i = 0; i < _objects_to_take_screenshots_of.size(); ++i) {
        _screenshot_ready = false;
        const Ref<SceneObject> subject = Place(*_objects_to_take_screenshots_of[i]);
        DisableImmatureChildren(*subject);
        co_await Wait::Frame();
        co_await Wait::Frame();
        subject->SetActive(true);
        Frame(*subject);
        co_await Wait::Frame();

        const std::string file_name = FileNameOf(i);
        // A saved adjustment overrides what Frame worked out. With _reset_save_data the old file
        // is not read, but it is still written anew below.
        ScreenshotAdjustmentData adjustment = _reset_save_data ? ScreenshotAdjustmentData() : LoadAdjustment(file_name);
        if (!adjustment.IsEmpty()) {
            if (SceneObject* target = look_at_target())
                target->SetPosition(adjustment.look_at_offset);
            _virtual_camera->orthographic_size = adjustment.orthographic_size;
        }
        while (_pause && !_screenshot_ready)
            co_await Wait::Seconds(0.5);

        _virtual_camera->Aim();  // by itself it would follow the adjustment only after the picture
        _screen_shot_taker->Screenshot(_directory, file_name, _size);
        // Saves the framing that was really used, with whatever the user changed during the pause.
        // Without a target the loaded offset is kept.
        if (const SceneObject* target = look_at_target())
            adjustment.look_at_offset = target->position();
        adjustment.orthographic_size = _camera->half_height;
        SaveAdjustment(file_name, adjustment);
        on_taken(file_name);
        co_await Wait::Frame();
        // Leaves before Destroy, so the subject of a test stays in the scene. on_complete is still
        // called.
        if (_test)
            break;
        // The file name has to be worked out before this, because FileNameOf may ask the listed
        // object for its name, and without copying that is the object destroyed here.
        Destroy(subject);
    }
    if (on_complete)
        on_complete();
}

SceneObject& ScreenshotAutomator::Place(SceneObject& listed) const {
    // A listed object used directly keeps its own place and rotation; _object_position and
    // _object_rotation serve copies alone.
    if (!_insantiate_objects)
        return listed;
    if (!listed.made_from())
        throw std::runtime_error(listed.name() + " can't be copied, since it was made from no template");
    return listed.made_from()->Copy(nullptr, _object_position, FromEuler(_object_rotation));
}

void ScreenshotAutomator::Frame(SceneObject& subject) {
    // Scaling comes first, since the two steps below measure the subject again and need its final
    // size.
    if (_standardize_size)
        StandardizeSize(subject);
    if (_use_look_at)
        LookAtObject(subject);
    if (_use_auto_frame)
        FitObjectInCamera(subject);
}

// Empty parts bring no underscore: prefix "a", name "cat" and no suffix give "a_cat". An index
// past _file_names must still lie within the listed objects.
std::string ScreenshotAutomator::FileNameOf(size_t index) const {
    return (_file_name_prefix.empty() ? "" : _file_name_prefix + "_") +
           (index < _file_names.size() ? _file_names[index] : _objects_to_take_screenshots_of[index]->name()) +
           (_file_name_suffix.empty() ? "" : "_" + _file_name_suffix);
}

std::vector<MeshRenderer*> ScreenshotAutomator::GetRenderers(SceneObject& game_object) const {
    // The object's own renderers are asked for only when there are none below it.
    std::vector<MeshRenderer*> renderers = game_object.GetAllBelow<MeshRenderer>();
    if (renderers.empty())
        renderers = game_object.GetAll<MeshRenderer>();
    if (renderers.empty())
        Log::Warning(name() + " No renderer for " + game_object.name(), this);
    return renderers;
}

// Around the very corners: the box of a model that is turned would be far too wide.
std::optional<Box> ScreenshotAutomator::BoundsOf(SceneObject& subject) const {
    // Stays empty until the first vertex, so the box doesn't take in the world's origin by
    // mistake. The corners are in world space and thus include scale and rotation.
    std::optional<Box> bounds;
    for (const MeshRenderer* renderer : GetRenderers(subject))
        if (const Mesh* mesh = renderer->mesh())
            for (const MeshVertex& vertex : mesh->vertices) {
                const Box corner{renderer->object().ToWorld(vertex.position)};
                bounds = bounds.value_or(corner).Union(corner);
            }
    if (!bounds)
        Log::Warning(name() + " No renderers found for " + subject.name() + " to standardize size", this);
    return bounds;
}

void ScreenshotAutomator::StandardizeSize(SceneObject& game_object) {
    // The larger of width and height decides, and depth is ignored. At scale 1, an object 4 wide
    // and 2 high has halves 2 and 1; with an _object_size of 1 it gets the scale 1 / 4 and ends up
    // 1 wide.
    if (const std::optional<Box> bounds = BoundsOf(game_object))
        game_object.SetLocalScale(_object_size / (2 * std::max(bounds->half.x, bounds->half.y)));
}

void ScreenshotAutomator::LookAtObject(SceneObject& object_to_look_at) {
    const std::optional<Box> bounds = BoundsOf(object_to_look_at);
    if (!bounds)
        return;
    Vec3 middle = bounds->center;
    if (const SceneObject* pelvis = object_to_look_at.FindBelow("Bip001 Pelvis"))  // whatever a figure holds out
        middle.x = pelvis->position().x;
    // The target is made under the subject and belongs to this one picture. Its position is set in
    // the world, after the subject got its scale.
    _virtual_camera->look_at = SceneObject::New("Look At Controls", &object_to_look_at);
    _virtual_camera->look_at->SetPosition(middle);
}

void ScreenshotAutomator::FitObjectInCamera(SceneObject& object_to_fit) {
    const std::optional<Box> bounds = BoundsOf(object_to_fit);
    if (!bounds)
        return;
    const auto [center, half] = *bounds;
    Log::Message(
        Format("{0} {1} {2} {3} {4}", this, &object_to_fit, InWords(center), InWords(2.0f * half), InWords(half)),
        this);
    SceneObject& eye = _virtual_camera->object();
    eye.SetPosition({center.x, center.y, eye.position().z});
    const float screen_aspect = _camera->Aspect();
    // The size is half the height of the view. With an aspect of 0.5 and halves of 1 and 1, the
    // width is what limits, so 1 / 0.5 gives 2, and a border of 0.1 makes it 2.2.
    const float fitting = screen_aspect >= half.x / half.y ? std::max(half.x, half.y) : half.x / screen_aspect;
    _virtual_camera->orthographic_size = fitting * (1 + _border_percentage);
}

void ScreenshotAutomator::DisableImmatureChildren(SceneObject& game_object) {
    // Only the first match is switched off, together with what hangs below it.
    if (SceneObject* immature = FindImmature(game_object))
        immature->SetActive(false);
}

std::string ScreenshotAutomator::AdjustmentFile(const std::string& name) const {
    // The picture's folder starts from ScreenshotTaker's base path instead, so the two files lie
    // side by side only if that base is the images folder of this project.
    return _project_folder + "/" + kImagesFolder + "/" + _directory + "/" + name + ".json";
}

void ScreenshotAutomator::SaveAdjustment(const std::string& name,
                                         const ScreenshotAdjustmentData& adjustment_data) const {
    JSONLoader::Save(AdjustmentFile(name), JSONLoader::ToJson(adjustment_data), false);
}

ScreenshotAdjustmentData ScreenshotAutomator::LoadAdjustment(const std::string& name) const {
    // A FileError costs only the saved framing: the subject is then taken as Frame left it.
    try {
        return JSONLoader::LoadDataFromFilePath<ScreenshotAdjustmentData>(AdjustmentFile(name), false)
            .value_or(ScreenshotAdjustmentData());
    } catch (const FileError& error) {
        Log::Warning(error.what(), this);
        return {};
    }
}

void ManualScreenshot::TakeScreenshot(int resolution, const std::string& project_folder) {
    // The name is exact to the second, so two pictures within one second get the same path.
    const std::string file = Format("Assets/Design/Editor/screenshot_{0:yyyy-MM-dd_HH-mm-ss}.png", Clock::LocalNow());
    SaveWithFolder(Drawing::TakePicture(float(resolution)), project_folder + "/" + file);
    Log::Message("Screenshot saved to: " + file);
}
