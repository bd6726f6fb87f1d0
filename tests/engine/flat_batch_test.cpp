/*
 * Checks how shapes and sprites gathered in a FlatBatch come out as pixels, which of them the
 * batch leaves out, and how the atlas behind the sprites packs and grows. The pixel tests render a
 * batch into a small GpuTarget and read it back; Picture boils the result down to one character a
 * pixel, so that an expected shape can be read in the source. Tests that draw create an
 * OffscreenGl first, because painter, target and textures need a GL context. The tests of culling
 * and packing do without one.
 */
#include "engine/render/flat_batch.h"

#include <gtest/gtest.h>

#include "engine/offscreen_gl.h"
#include "engine/render/atlas.h"
#include "engine/render/atlas_texture.h"
#include "engine/render/flat_painter.h"
#include "engine/render/sprite.h"

namespace {

constexpr Rect kWhole{Vec2(0), Vec2(8)};

// A batch of 8 x 8 units, a pixel each.
Pixels Draw(FlatPainter& painter, const FlatBatch& batch) {
    GpuTarget target(8, 8);
    target.Use();
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    // Scaling by 0.25 and then moving by -1 takes 0..8 to -1..1, the whole of clip space. Batch y
    // runs upward while row 0 of the pixels is the top, so a rect from y 0 to 4 fills the last
    // four rows.
    painter.Draw(batch, glm::translate(Mat4(1), Vec3(-1, -1, 0)) * glm::scale(Mat4(1), Vec3(0.25f)), Vec2(8));
    return target.Read();
}

// # where it covers all of a pixel, + where a part.
std::string Picture(FlatPainter& painter, const FlatBatch& batch) {
    const Pixels pixels = Draw(painter, batch);
    std::string picture;
    for (int y = 0; y < 8; ++y) {
        // Alpha 251 to 255 counts as covered and 0 to 5 as empty, which leaves room for rounding
        // at both ends.
        for (int x = 0; x < 8; ++x)
            picture += pixels.At(x, y)[3] > 250 ? '#' : pixels.At(x, y)[3] > 5 ? '+' : '.';
        picture += ' ';
    }
    return picture;
}

}  // namespace

TEST(FlatBatch, ShapesCoverWhatTheyShould) {
    OffscreenGl gl;
    FlatPainter painter;
    FlatBatch batch;
    auto draw = [&](const FlatShape& shape) {
        batch.Clear();
        batch.Add(shape);
        return Picture(painter, batch);
    };
    // A corner of 99 is far more than half the side, yet a disc of radius 4 is expected: the
    // radius is held to what the rect allows.
    EXPECT_EQ(draw({.rect = kWhole, .corner = 99}),
              ".++++++. ++####++ +######+ +######+ +######+ +######+ ++####++ .++++++. ");
    EXPECT_EQ(draw({.rect = kWhole, .line = 1}),
              "######## #......# #......# #......# #......# #......# #......# ######## ");
    // Half of the width of 8 is filled, and the cut end is rounded like the other.
    EXPECT_EQ(draw({.rect = {Vec2(0), Vec2(8, 4)}, .corner = 2, .fill = {0.5f}}),
              "........ ........ ........ ........ ++++.... +##+.... +##+.... ++++.... ");
    // With true the fill runs round the middle, clockwise from the top, so three quarters leave
    // the upper left empty.
    EXPECT_EQ(draw({.rect = kWhole, .fill = {0.75f, true}}),
              "....#### ....#### ....#### ....#### ######## ######## ######## ######## ");

    // The same batch is drawn again as it was, and a new one in its place as it is.
    EXPECT_EQ(Picture(painter, batch).substr(0, 9), "....#### ");
    batch.Clear();
    batch.SetClip({Vec2(2), Vec2(6)}, 2);
    batch.Add({.rect = kWhole});
    EXPECT_EQ(Picture(painter, batch), "........ ........ ..++++.. ..+##+.. ..+##+.. ..++++.. ........ ........ ");
    EXPECT_EQ(glGetError(), GLenum(GL_NO_ERROR));
}

TEST(FlatBatch, APaintedPictureCanBeReplaced) {
    OffscreenGl gl;
    FlatPainter painter;
    FlatBatch batch;
    // The second pass adds other pixels under the same name, so a stale copy in the atlas would
    // still show 250 instead of 90.
    for (uint8_t red : {250, 90}) {
        Pixels portrait(8, 8);
        for (int i = 0; i < 64; ++i)
            std::copy_n(std::array<uint8_t, 4>{red, 0, 100, uint8_t(i < 32 ? 255 : 0)}.data(), 4,
                        &portrait.bytes[i * 4]);
        batch.Clear();
        batch.Add(kWhole, Sprites::Add("portrait of a test", std::move(portrait)));
        batch.Add({Vec2(-4), Vec2(4)}, *Sprites::Find("close"), {0, 0, 1});  // its middle is at the lower left
        Pixels drawn = Draw(painter, batch);
        // The portrait is transparent in its lower half, so blue here can come from the tinted
        // sprite alone.
        EXPECT_EQ(drawn.At(0, 7)[2], 255) << "letters and pictures that are new in the same frame";
        EXPECT_EQ(drawn.At(4, 1)[0], red);
        EXPECT_EQ(drawn.At(4, 6)[3], 0) << "the top row comes first";
    }
}

TEST(Atlas, KeepsWhatIsPaintedWhenItGrows) {
    OffscreenGl gl;
    AtlasLayer layer(4, 8);
    AtlasTexture texture(layer);
    int times_painted = 0;
    const AtlasPlace place = layer.Add(64, 64, [&] {
        ++times_painted;
        return std::vector<uint8_t>(64 * 64 * 4, 200);
    });
    texture.Bind(0);
    // A whole page can't fit beside the 64 x 64 place, so the atlas needs another page and the
    // next Bind must enlarge the texture without calling the paint function again.
    layer.pages.Take(AtlasPages::kSize, AtlasPages::kSize);
    texture.Bind(0);
    EXPECT_EQ(times_painted, 1);

    GLint name = 0;
    glGetIntegerv(GL_TEXTURE_BINDING_2D_ARRAY, &name);
    GpuTarget reader(1, 1);
    // When attachments differ in size only the area they share is defined, so a 1 x 1 depth buffer
    // would put the texels read below outside it.
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, 0);
    for (int level : {0, Atlas::kSmallerCopies}) {
        glFramebufferTextureLayer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GLuint(name), level, place.page);
        uint8_t texel[4] = {};
        // Positions halve with each level: x = 64 is read at 16 on level 2.
        glReadPixels(place.x >> level, place.y >> level, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, texel);
        EXPECT_EQ(texel[0], 200) << level;
    }
    EXPECT_EQ(glGetError(), GLenum(GL_NO_ERROR));
}

TEST(FlatBatch, LeavesOutWhatCannotBeSeen) {
    FlatBatch batch;
    auto added = [&](const FlatShape& shape) {
        const size_t before = batch.quads().size();
        batch.Add(shape);
        return batch.quads().size() > before;
    };
    batch.SetClip({Vec2(0), Vec2(100)});
    EXPECT_TRUE(added({.rect = {Vec2(-10), Vec2(1)}}));
    EXPECT_FALSE(added({.rect = {Vec2(-10), Vec2(-1)}}));
    EXPECT_TRUE(added({.rect = {Vec2(-10), Vec2(-1)}, .blur = 5})) << "its shadow reaches in";
    // The turn comes first, then the move, so (x, y) lands at (50 - y, x). The next rect spans x
    // -10 to 10 and touches the clip, the one after it -20 to -10 and misses.
    batch.place = glm::translate(Mat4(1), Vec3(50, 0, 0)) * glm::rotate(Mat4(1), glm::radians(90.f), Vec3(0, 0, 1));
    EXPECT_TRUE(added({.rect = {Vec2(10, 40), Vec2(20, 60)}})) << "turned, it lies at the left edge";
    EXPECT_FALSE(added({.rect = {Vec2(10, 60), Vec2(20, 70)}}));
    batch.EndClip();
    EXPECT_TRUE(added({.rect = {Vec2(10, 60), Vec2(20, 70)}}));
    EXPECT_FALSE(added({.rect = kWhole, .fill = {0}}));
    batch.alpha = 0;
    EXPECT_FALSE(added({.rect = kWhole}));
}

TEST(Atlas, PlacesNeverOverlap) {
    AtlasPages pages;
    std::vector<AtlasPlace> places;
    // A fixed start makes the sizes the same on every run, so a failure can be repeated.
    uint32_t chance = 7;
    auto draw = [&](int below) {
        chance = chance * 1664525 + 1013904223;
        return int(chance >> 16) % below;
    };
    double area = 0;
    for (int i = 0; i < 1500; ++i) {
        const int size = i % 10 ? 20 + draw(60) : 100 + draw(500);  // letters, and now and then a picture
        // The height lies between three quarters and nearly five quarters of the width: 75 to 124
        // for a width of 100.
        places.push_back(pages.Take(size, size * 3 / 4 + draw(size / 2)));
        area += places.back().width * places.back().height;
    }
    for (size_t i = 0; i < places.size(); ++i) {
        const AtlasPlace& a = places[i];
        ASSERT_TRUE(a.page < pages.count() && a.x + a.width <= AtlasPages::kSize &&
                    a.y + a.height <= AtlasPages::kSize);
        for (size_t j = 0; j < i; ++j) {
            const AtlasPlace& b = places[j];
            ASSERT_TRUE(a.page != b.page || a.x + a.width <= b.x || b.x + b.width <= a.x || a.y + a.height <= b.y ||
                        b.y + b.height <= a.y);
        }
    }
    // On average more than 60% of a page must be in use, or the packing wastes too much.
    EXPECT_GT(area / pages.count(), 0.6 * AtlasPages::kSize * AtlasPages::kSize);
    EXPECT_THROW(pages.Take(AtlasPages::kSize + 1, 1), std::runtime_error);
}
