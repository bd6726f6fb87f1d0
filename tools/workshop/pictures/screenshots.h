// Pictures of single things on a clear ground, all of one size and framed alike, and pictures of the whole screen.
#pragma once

#include <string>
#include <vector>

#include "engine/core/action.h"
#include "engine/render/camera.h"
#include "engine/scene/routine.h"

class MeshRenderer;
class SharedString;

// Below the project's folder.
inline constexpr char kImagesFolder[] = "Assets/Design/Images";

// How one picture was framed. It lies beside the picture, and holds for the next one of that name.
struct ScreenshotAdjustmentData {
    Vec3 look_at_offset{0};  // in the world
    float orthographic_size = 0;

    bool IsEmpty() const { return look_at_offset == Vec3(0) && orthographic_size == 0; }
    void Fields(FieldList& field);
};

// Aims the camera on its object. In a window, a drag moves what it looks at, and the wheel zooms.
class FramingCamera : public Component {
public:
    Ref<SceneObject> look_at;
    float orthographic_size = 1;

    void Aim();

private:
    void LateUpdate() override;
};

class ScreenshotTaker : public Component {
public:
    Int2 _size{256, 256};
    std::string _file_name;
    std::string _directory;
    std::string _base_file_path_string;
    SharedString* _base_file_path = nullptr;  // in place of the text
    Ref<Camera> _camera;                      // else that of its object

    // All of these throw when the file can't be written.
    void Screenshot(std::string directory, std::string file_name, Int2 size);
    void TakeScreenshotWithInspectorSettings() { Screenshot(_directory, _file_name, _size); }
    void TakeScreenshot(const std::string& full_path);
    // Whatever looks nearly as it would without any object is clear, and all else is solid.
    void TakeTransparentScreenshotWithPostProcessing(int width, int height, const std::string& full_path);

    // In red, green and blue.
    static bool ApproximatelyEqual(const Color& a, const Color& b, float threshold);
};

// Puts one thing after the other before the camera, and has its picture taken.
class ScreenshotAutomator : public Component {
public:
    bool _insantiate_objects = true;  // takes copies; else the listed objects are used up
    bool _use_auto_frame = true;
    bool _use_look_at = true;
    bool _standardize_size = true;
    bool _test = false;   // when it starts, takes only the first
    bool _pause = false;  // until the space key, before each picture
    bool _reset_save_data = false;
    bool _automate = false;  // when it starts, takes all
    Int2 _size{0};
    Vec3 _object_size{0};
    std::string _file_name_prefix, _file_name_suffix, _directory;
    Ref<ScreenshotTaker> _screen_shot_taker;
    Vec3 _object_position{0}, _object_rotation{0};  // of copies
    Ref<FramingCamera> _virtual_camera;
    Ref<Camera> _camera;
    float _border_percentage = 0.1f;
    std::vector<Ref<SceneObject>> _objects_to_take_screenshots_of;  // to be copied, they must be made from templates
    std::vector<std::string> _file_names;                           // where it ends, the objects' own names serve
    std::string _project_folder = ".";
    NEEDS(_screen_shot_taker, _virtual_camera, _camera);

    Action<const std::string&> on_taken;  // with the file's name

    void Setup(bool use_auto_frame, bool use_look_at, bool standardize_size, bool instantiate_objects, Int2 icon_size,
               std::string file_name_prefix, std::string file_name_suffix, std::string directory, Vec3 object_position,
               Vec3 object_rotation, Vec3 object_size, float border_percentage, bool pause, bool reset_save_data);
    void TakeScreenshots(std::vector<Ref<SceneObject>> game_objects, std::vector<std::string> file_names,
                         Callback<> on_complete);
    // Also false after a failure, which the log tells.
    bool is_shooting() const { return _shooting.IsRunning(); }
    std::string FileNameOf(size_t index) const;

    std::vector<MeshRenderer*> GetRenderers(SceneObject& game_object) const;
    // These three only warn when nothing of the object can be seen.
    void StandardizeSize(SceneObject& game_object);
    void LookAtObject(SceneObject& object_to_look_at);
    void FitObjectInCamera(SceneObject& object_to_fit);
    static void DisableImmatureChildren(SceneObject& game_object);
    static void DisableParticleEffects(SceneObject&) {}

    void SaveAdjustment(const std::string& name, const ScreenshotAdjustmentData& adjustment_data) const;
    // An empty one when the file is missing or can't be read.
    ScreenshotAdjustmentData LoadAdjustment(const std::string& name) const;

private:
    void Started() override;
    void Update() override;

    Routine Shoot(Callback<> on_complete);
    SceneObject& Place(SceneObject& listed) const;
    void Frame(SceneObject& subject);
    SceneObject* look_at_target() const { return _use_look_at ? _virtual_camera->look_at : nullptr; }
    std::optional<Box> BoundsOf(SceneObject& subject) const;
    std::string AdjustmentFile(const std::string& name) const;

    bool _screenshot_ready = false;
    Routine _shooting;
};

namespace ManualScreenshot {

// At so many times the screen's size, into a file that is called after the time.
void TakeScreenshot(int resolution, const std::string& project_folder = ".");

}  // namespace ManualScreenshot
