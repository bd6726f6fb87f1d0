// What cameras see of the world.
#include "engine/canvas/canvas.h"
#include "engine/canvas/image.h"
#include "engine/offscreen_gl.h"
#include "engine/render/animator.h"
#include "engine/render/camera.h"
#include "engine/render/drawing.h"
#include "engine/render/gpu.h"
#include "engine/render/line_renderer.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/shapes.h"
#include "engine/render/sight.h"
#include "engine/render/world_sprite.h"
#include "support/engine_test.h"

namespace {

const Color kGrey = Color::Hex(0xB0B0B0), kRed = Color::Hex(0xE02020);

// One mesh serves all blocks, so that they can be drawn as one group. The test of what is in view
// finds that group by the address of this mesh.
const Mesh& Block() {
    static const Mesh mesh = BuildMesh("block", {{.foot = kGrey, .tip = kGrey}});
    return mesh;
}

struct RenderTest : EngineTest {
    // The camera looks down at 55 degrees and stands 30 units back along its own line of sight, so
    // the origin lies in the middle of its picture. The window is twice as high as it is wide,
    // which the pixel numbers in the tests below rely on.
    void Start() override {
        Window::SetSize({200, 400});
        SceneObject& object = SceneObject::New("Camera");
        object.SetRotation(FromEuler({55, 0, 0}));
        object.SetPosition(object.forward() * -30.0f);
        camera = &object.Add<Camera>();
    }
    static MeshRenderer& Add(Vec3 place, Vec3 size, const char* material = "model") {
        SceneObject& object = SceneObject::New("Block");
        object.SetLocalPosition(place);
        object.SetLocalScale(size);
        auto& renderer = object.Add<MeshRenderer>();
        renderer.SetMesh(&Block());
        renderer.SetMaterial(Material::Get(material));
        return renderer;
    }

    Camera* camera = nullptr;
};

TEST_F(RenderTest, PointsGoToTheScreenAndBack) {
    for (bool orthographic : {false, true}) {
        camera->orthographic = orthographic;
        // The camera fills the lower right quarter of the window, pixels 100 to 200 across and 0
        // to 200 up. Its middle is therefore at 150, 100, and z is the distance of 30 along the
        // line of sight.
        camera->part = {0.5f, 0, 0.5f, 0.5f};
        Vec3 middle = camera->WorldToScreen({0, 0, 0});
        EXPECT_NEAR(middle.x, 150, 0.01);
        EXPECT_NEAR(middle.y, 100, 0.01);
        EXPECT_NEAR(middle.z, 30, 0.01);
        EXPECT_GT(camera->WorldToScreen({1, 0, 0}).x, 150);
        EXPECT_GT(camera->WorldToView({0, 0, 1}).y, 0.5f) << "what lies further away is higher up";
        EXPECT_LT(camera->WorldToScreen(camera->object().position() - camera->object().forward()).z, 0) << "behind it";
        for (Vec3 point : {Vec3(2, 0, -3), Vec3(-1, 4, 5)}) {
            Vec3 seen = camera->WorldToScreen(point);
            EXPECT_LT(glm::distance(camera->ScreenToWorld(seen), point), 0.001f);
            EXPECT_LT(glm::distance(camera->ViewToWorld(camera->WorldToView(point)), point), 0.001f);
            Ray ray = camera->RayThrough(seen);
            // The cross product is zero just when the point lies on the line of the ray, wherever
            // along it that may be.
            EXPECT_LT(glm::length(glm::cross(point - ray.origin, ray.direction)), 0.001f) << "the ray meets the point";
        }
    }
}

TEST_F(RenderTest, OnlyWhatIsInViewIsDrawnAndOnlyWhatChangesIsGathered) {
    MeshRenderer& near = Add({0, 0, 0}, Vec3(1));
    MeshRenderer& wide = Add({500, 0, 0}, Vec3(1));
    MeshRenderer& hidden = Add({1, 0, 0}, Vec3(1));
    hidden.object().SetLayer(kHiddenLayer);
    Sight sight;
    // Gives the number of blocks in view and whether their group was gathered anew, or -1 if there
    // is no such group. ShowChanges has to run first, since no frame runs here to hand the changes
    // of the objects on to Visuals.
    auto seen = [&] {
        Visual::ShowChanges();
        View view = camera->view();
        sight.Update(Visuals::World(), view, view.ToClip(), camera->layers);
        for (const Sight::Group& group : sight.groups)
            if (group.batch && group.batch->mesh == &Block())
                return std::pair(int(group.places.size()), group.is_new);
        return std::pair(-1, false);
    };
    EXPECT_EQ(seen(), std::pair(1, true));
    EXPECT_EQ(seen(), std::pair(1, false));
    wide.object().SetPosition({2, 0, 0});
    EXPECT_EQ(seen(), std::pair(2, true));
    // Setting the scale it already has is no change, so the group is kept.
    wide.object().SetLocalScale(Vec3(1, 1, 1));
    EXPECT_EQ(seen(), std::pair(2, false));
    // One block comes and another goes, so the count stays at 2. Only the second value shows that
    // the group was gathered again.
    hidden.object().SetLayer(kDefaultLayer);
    near.object().SetActive(false);
    EXPECT_EQ(seen(), std::pair(2, true));
    Destroy(&wide.object());
    hidden.SetEnabled(false);
    // The group outlives its last block: it is there with no places, which gives 0 and not -1.
    EXPECT_EQ(seen(), std::pair(0, true));
    near.object().SetActive(true);
    camera->object().SetPosition(camera->object().position() + Vec3(1, 0, 0));
    EXPECT_EQ(seen(), std::pair(1, true));
    camera->object().SetPosition(camera->object().position() + Vec3(100, 0, 0));
    EXPECT_EQ(seen(), std::pair(0, true));
}

TEST_F(RenderTest, SpritesAreDrawnFromFarToNear) {
    const Sprite* cross = Sprites::Find("close");
    // The signs are made out of order, and two of them lie just 0.05 apart, so neither the order
    // of making nor a coarse sorting by depth gives the expected list.
    for (float depth : {1.0f, -2.0f, 3.0f, 0.95f}) {
        SceneObject& object = SceneObject::New("Sign");
        object.SetPosition({0, 0, depth});
        object.Add<WorldSprite>().SetSprite(cross);
    }
    Sight sight;
    auto order = [&] {
        Visual::ShowChanges();
        const View view = camera->view();
        sight.Update(Visuals::World(), view, view.ToClip(), camera->layers);
        std::vector<float> depths;
        for (const FlatQuad& quad : sight.sprites.quads())
            depths.push_back(quad.center.z);
        return depths;
    };
    EXPECT_EQ(order(), (std::vector<float>{3, 1, 0.95f, -2}));
    // The position is worked out from the new forward, so the turn must come first. The camera
    // then looks at the origin from the other side, and near and far change places.
    camera->object().SetRotation(FromEuler({55, 180, 0}));
    camera->object().SetPosition(camera->object().forward() * -30.0f);
    EXPECT_EQ(order(), (std::vector<float>{-2, 0.95f, 1, 3})) << "from the other side";
}

TEST_F(RenderTest, OwnMaterialsLeaveTheSharedOneAlone) {
    // The copy keeps the changes below away from the material that Material::Get hands to other
    // tests.
    auto shared = Material::Get("model")->Copy();
    MeshRenderer& one = Add({0, 0, 0}, {2, 4, 2});
    MeshRenderer& other = Add({0, 0, 0}, Vec3(1));
    one.SetMaterial(shared);
    other.SetMaterial(shared);
    // Asking for the own material parts this renderer from the shared one. From then on its
    // shared_material is that same own copy, while the other renderer still reads the old value of
    // 1.
    one.own_material().Set("_Fill", 0.25f);
    // A name the material does not know is no error, and reading one gives 0.
    one.own_material().Set("_no_such_value", 3);
    EXPECT_EQ(&one.own_material(), one.shared_material().get());
    EXPECT_EQ(one.own_material().GetFloat("_Fill"), 0.25f);
    EXPECT_EQ(other.shared_material()->GetFloat("_Fill"), 1);
    EXPECT_EQ(shared->GetFloat("_no_such_value"), 0);

    one.object().SetActive(false);
    // A size of 2, 4, 2 has halves of 1, 2, 1. The quarter turn changes x with z, which are equal,
    // so the expected box stays the same.
    one.object().SetEuler({0, 90, 0});
    EXPECT_LT(glm::distance(one.bounds().half, Vec3(1, 2, 1)), 0.001f) << "also while it sleeps";
}

TEST_F(RenderTest, LinesCoverWhatTheirWidthSays) {
    // The areas follow from plain geometry. The square is 2.2 squared less 1.8 squared, 4.84 -
    // 3.24 = 1.6. Round ends add two half circles of radius 0.5, together pi / 4. The round corner
    // has two legs of 4 by 1, less the 0.5 by 0.5 they share, plus a quarter circle of pi / 16
    // outside the corner and 4 pi / 16 for both ends.
    struct {
        const char* what;
        std::vector<Vec3> points;
        bool closed;
        float width;
        int roundness;
        float area;
    } cases[] = {
        {"a square", {{0, 0, 0}, {2, 0, 0}, {2, 0, 2}, {0, 0, 2}}, true, 0.2f, 0, 1.6f},
        {"a rectangle in one stroke", {{-1, 0, 0}, {1, 0, 0}}, false, 3, 0, 6},
        {"round ends", {{-1, 0, 0}, {1, 0, 0}}, false, 1, 30, 2 + float(M_PI) / 4},
        {"a round corner", {{0, 0, 0}, {4, 0, 0}, {4, 0, -4}}, false, 1, 30, 8 - 0.25f + float(M_PI) / 16 * 5},
    };
    SceneObject& object = SceneObject::New("Line");
    object.SetLocalEuler({90, 0, 0});  // flat on the ground
    auto& line = object.Add<LineRenderer>();
    for (const auto& each : cases) {
        line.SetPoints(each.points);
        line.SetClosed(each.closed);
        line.SetWidth(each.width);
        line.SetRoundness(each.roundness, each.roundness);
        Visual::ShowChanges();
        const std::vector<LineCorner>& corners = *Visuals::World().lines[0];
        float area = 0;
        // Three corners in a row make a triangle, whose area is half the length of the cross
        // product. Triangles that overlap would count twice, so the sum also shows that none do to
        // a degree that matters. The tolerance leaves room for arcs made of straight pieces.
        for (size_t i = 0; i < corners.size(); i += 3)
            area += glm::length(glm::cross(corners[i + 1].position - corners[i].position,
                                           corners[i + 2].position - corners[i].position)) /
                    2;
        EXPECT_NEAR(area, each.area, 0.01f) << each.what;
    }
}

TEST_F(RenderTest, CharactersMoveTheirPartsAndNotThemselves) {
    SceneObject& worker = SceneObject::New("Worker");
    // The worker sleeps until its parts and its animator are both there, so the animator first
    // wakes with a whole body below it.
    worker.SetActive(false);
    SceneObject& whole = AddModelParts(worker, "worker_red");
    auto& animator = worker.Add<Animator>();
    worker.SetActive(true);
    SceneObject* foot = whole.FindBelow("left_foot");
    // The widest turn away from no rotation within 60 frames. It looks at a whole second because a
    // swinging part passes through its resting place again and again.
    auto farthest = [&](SceneObject* part) {
        float angle = 0;
        for (int i = 0; i < 60; ++i) {
            RunFrame();
            angle = std::max(angle, glm::degrees(glm::angle(part->local_rotation())));
        }
        return angle;
    };
    animator.SetFloat("height", 9);
    EXPECT_LT(farthest(foot), 0.1f) << "it stands";
    animator.SetFloat("speed", 2);
    EXPECT_GT(farthest(foot), 15) << "it walks";
    animator.SetBool("digs", true);
    // The speed is still 2 here, so digging has to win over walking. The half second lets the feet
    // come to rest before they are measured.
    RunSeconds(0.5);
    EXPECT_LT(farthest(foot), 0.1f) << "it works where it stands";
    EXPECT_GT(farthest(whole.FindBelow("right_hand")), 60);
    EXPECT_EQ(worker.local_position(), Vec3(0));
    EXPECT_EQ(worker.local_rotation(), kNoRotation);
}

// The member gl is made before the body of the constructor runs and goes after the body of the
// destructor, so Drawing has its GL context at both its begin and its end.
struct PictureTest : RenderTest {
    PictureTest() { Drawing::Begin(); }
    ~PictureTest() override { Drawing::End(); }

    // The mean colour about a point of the world.
    Color At(const Pixels& picture, Vec3 point) const {
        Vec3 seen = camera->WorldToView(point);
        Color sum{0, 0, 0, 0};
        // Nine pixels in a square of 3 by 3 are added up. The divisor 2295 is 9 times 255, which
        // gives the mean and brings it to 0 to 1 in one step. Views count upwards and pictures
        // downwards, hence 1 - y. The point has to lie at least one pixel inside the picture.
        for (int i = 0; i < 9; ++i) {
            const uint8_t* pixel = picture.At(int(seen.x * float(picture.width)) + i % 3 - 1,
                                              int((1 - seen.y) * float(picture.height)) + i / 3 - 1);
            sum = {sum.r + float(pixel[0]) / 2295, sum.g + float(pixel[1]) / 2295, sum.b + float(pixel[2]) / 2295,
                   sum.a + float(pixel[3]) / 2295};
        }
        return sum;
    }

    OffscreenGl gl{{200, 400}};
};

TEST_F(PictureTest, LightShadowTintAndSeeThrough) {
    Add({0, -0.1f, 0}, {20, 0.1f, 20});                        // the ground
    Add({0, 0, 0}, {1, 3, 1});                                 // throws a shadow
    Add({0, 0, -4}, {2, 1, 1}).own_material().SetColor(kRed);  // is seen through the next one
    Add({0, 0, -5}, {1, 3, 0.2f}, "ghost");
    Pixels picture = camera->TakePicture(200, 400);
    ASSERT_EQ(glGetError(), GLenum(GL_NO_ERROR));

    // The differences of the three colours are added up and alpha is left out.
    auto near = [](Color color, Color wanted) {
        return std::abs(color.r - wanted.r) + std::abs(color.g - wanted.g) + std::abs(color.b - wanted.b) < 0.05f;
    };
    EXPECT_TRUE(near(At(picture, {-2, 0, 0}), kGrey)) << "lit ground shows its own colour";
    Color shadow = At(picture, {1.8f, 0, 0.8f});
    EXPECT_TRUE(shadow.r < kGrey.r * 0.8f && shadow.b > shadow.r) << "cool shadows fall to the right";
    // The red block reaches from -1 to 1 across and the ghost before it from -0.5 to 0.5. So -0.8
    // shows the red alone and 0 shows it through the ghost, where the mixed-in ghost lowers the
    // wanted ratio from 2 to 1.3.
    Color red = At(picture, {-0.8f, 1, -4}), behind_ghost = At(picture, {0, 1, -4});
    EXPECT_TRUE(red.r > 2 * red.g);
    EXPECT_TRUE(behind_ghost.r > 1.3f * behind_ghost.g && behind_ghost.g > red.g) << "red shines through the ghost";
    EXPECT_EQ(picture.At(0, 0)[3], 0) << "nothing there";
}

TEST_F(PictureTest, ManyLookLikeFew) {
    Add({0, -0.1f, 0}, {20, 0.1f, 20});
    Material& tint = Add({0, 0, 0}, {1, 3, 1}).own_material();
    tint.SetColor(kRed);
    const Pixels few = camera->TakePicture(200, 400);
    // All 600 are hidden within the tall red block, so not one byte of the picture may change,
    // however many blocks are drawn together. The tint must also stay with the block that owns it.
    for (int i = 0; i < 600; ++i)
        Add({0, 0, 0}, Vec3(0.1f));  // inside of the first one
    const Pixels many = camera->TakePicture(200, 400);
    EXPECT_TRUE(few.bytes == many.bytes);
}

TEST_F(PictureTest, HolesShowWhatStandsBehindAndCloseByThemselves) {
    Add({0, 0, 0}, Vec3(1)).own_material().SetColor(kRed);
    Material& wall = Add({0, 0, -3}, {6, 5, 0.5f}).own_material();
    auto shows_red = [&] {
        Color seen = At(camera->TakePicture(200, 400), {0, 1, 0});
        return seen.r > 2 * seen.g;
    };
    EXPECT_FALSE(shows_red());
    Vec3 place = camera->WorldToView({0, 1, 0});
    // Dividing the height by the aspect brings it to the same unit as x, so the hole is as high as
    // it is wide. The third value is the distance from the camera.
    wall.Set("_cutout_position", Vec4(place.x, place.y / camera->Aspect(), place.z, 0));
    wall.Set("_cutout_size", 0.1f);
    wall.Set("_falloff_size", 0.05f);
    EXPECT_TRUE(shows_red());
    // A hole lasts only as long as somebody sets it again. Nobody does so in these two frames, so
    // the wall is whole once more.
    RunFrame();
    RunFrame();
    EXPECT_FALSE(shows_red()) << "nobody wants it any more";
}

TEST_F(PictureTest, OverlaysDrawOverTheWindowAtEveryQuality) {
    const Layer kPortraits = 20;
    // The main camera leaves out the layer that the portrait camera alone draws, so the face can
    // reach the window only by way of the overlay.
    camera->layers = LayerSet::AllVisible().Without(kPortraits);
    camera->background = kGrey;
    Camera& portrait = SceneObject::New("Portrait camera").Add<Camera>();
    portrait.is_overlay = true;
    portrait.layers = kPortraits;
    // This is the lower left quarter of the window. Pixel rows count from the top, so it covers
    // rows 200 to 400 and columns 0 to 100, with its middle at 50, 300. The pixel at 5, 205 lies
    // in its corner, beside the face, and must still show the background of the main camera.
    portrait.part = {0, 0, 0.5f, 0.5f};
    portrait.object().SetPosition({0, 0.5f, 97});
    camera->overlays.push_back(&portrait);
    MeshRenderer& face = Add({0, 0, 100}, Vec3(1));
    face.own_material().SetColor(kRed);
    face.object().SetLayer(kPortraits);

    for (size_t level = 0; level < Drawing::QualityLevels().size(); ++level) {
        Drawing::SetQuality(int(level));
        RunFrame();
        Pixels window = Gpu::Read(200, 400);
        const uint8_t *corner = window.At(190, 10), *middle = window.At(50, 300);
        EXPECT_NEAR(corner[0], 0xB0, 2);
        EXPECT_GT(middle[0], 2 * middle[1]);
        EXPECT_EQ(window.At(5, 205)[0], corner[0]) << "the overlay leaves the rest as it is";
    }
    // The pixel at 190, 10 lies outside the overlay and was grey before. Now it has the red of the
    // image, 0xE0, so the part of the last camera does not limit the interface.
    ScreenCanvas::New("Screen").Add<Image>().SetColor(kRed);
    RunFrame();
    EXPECT_EQ(Drawing::TakePicture().At(190, 10)[0], 0xE0) << "the interface still covers all of the window";
}

}  // namespace
