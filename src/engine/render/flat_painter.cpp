/*
 * Draws a whole batch with one instanced call: a FlatQuad is one instance, the vertex shader
 * spreads it into four corners, and the fragment shader works out how much of a pixel it covers.
 * Draw gets the vertex array from Keep, which uploads the quads again when the batch's version
 * differs from the uploaded one. FlatQuad, the table in Keep and the inputs of the vertex shader
 * describe the same bytes, so a change to one needs the others.
 */
#include "engine/render/flat_painter.h"

#include <cstddef>

namespace {

// gl_VertexID 0 to 3 gives the corners (-1,-1), (1,-1), (-1,1) and (1,1). Bytes and shorts arrive
// scaled to 0..1, so kind and texels are multiplied back. A shape is drawn larger than its
// rectangle, or its soft edge would be cut off: with a half width of 50 pixels, grown.x is 1 +
// 1/50 = 1.02, plus the blur. in_batch drops z, which is why a clip suits only what lies flat.
const Glsl kVertex = R"(
    layout(location = 0) in vec3 center;
    layout(location = 1) in vec3 right;
    layout(location = 2) in vec3 up;
    layout(location = 3) in vec2 half_size;
    layout(location = 4) in vec4 look;
    layout(location = 5) in vec4 clip;
    layout(location = 6) in vec2 corners; // of the clip, and its own
    layout(location = 7) in vec4 color;
    layout(location = 8) in vec4 foot_color;
    layout(location = 9) in vec4 texels;
    layout(location = 10) in vec4 kind;

    uniform mat4 to_clip;
    uniform vec2 pixels;

    out vec2 own;      // from the middle of the quad
    out vec2 in_batch; // from the middle of what it is cut off by
    out vec2 texel;
    out vec4 ink;
    flat out vec3 box_of; // half size and corner
    flat out vec4 look_of;
    flat out vec3 clip_of;
    flat out ivec4 kind_of;

    vec2 OnScreen(vec3 point) {
        vec4 there = to_clip * vec4(point, 1.0);
        return there.xy / there.w * pixels * 0.5;
    }

    void main() {
        vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0 - 1.0;
        kind_of = ivec4(kind * 255.0 + 0.5);
        vec2 grown = vec2(1.0);
        if (kind_of.x == 0) {
            // A pixel more on every side, for the soft edge.
            vec2 middle = OnScreen(center);
            vec2 reach = vec2(length(OnScreen(center + right) - middle), length(OnScreen(center + up) - middle));
            grown += 1.0 / max(reach, 0.01) + look.z / half_size;
        }
        vec3 point = center + corner.x * grown.x * right + corner.y * grown.y * up;
        gl_Position = to_clip * vec4(point, 1.0);

        own = corner * grown * half_size;
        in_batch = point.xy - clip.xy;
        vec4 edges = texels * 65535.0;
        texel = mix(edges.xw, edges.zy, corner * 0.5 + 0.5);
        ink = mix(foot_color, color, clamp(corner.y * grown.y * 0.5 + 0.5, 0.0, 1.0));
        box_of = vec3(half_size, corners.y);
        look_of = look;
        clip_of = vec3(clip.zw, corners.x);
    })";

// Everything multiplies into seen, the covered share of the pixel. A bar is cut by its own box
// shifted left: filled to 0.25 with a half width of 100, the shift is 150, so its round end lies
// at -50. Dashes are stretched to fit: a quarter of 100 with dash 10 gives floor(5.88 + 0.5) = 6
// steps of 16.7. Up to half a turn the clock fill needs both half planes, beyond it either one.
// Pictures must come with colours already multiplied by alpha, as the last step does that just for
// shapes and letters.
const Glsl kFragment = R"(
    precision highp sampler2DArray;
    uniform sampler2DArray fields;
    uniform sampler2DArray pictures;

    in vec2 own;
    in vec2 in_batch;
    in vec2 texel;
    in vec4 ink;
    flat in vec3 box_of;
    flat in vec4 look_of;
    flat in vec3 clip_of;
    flat in ivec4 kind_of;
    out vec4 result;

    const float kTurn = 6.2831853;

    // How large a pixel is along both axes of what is measured so.
    vec2 PixelOf(vec2 point) {
        return vec2(length(vec2(dFdx(point.x), dFdy(point.x))), length(vec2(dFdx(point.y), dFdy(point.y))));
    }

    // x: how far a point is outside of a rectangle with round corners, below 0 inside. y: a pixel in that direction.
    vec2 Outside(vec2 point, vec3 box, vec2 pixel) {
        vec2 over = abs(point) - box.xy + box.z, beyond = max(over, 0.0);
        float way = length(beyond);
        vec2 direction = way > 0.0 ? beyond / way : vec2(over.x > over.y, over.x <= over.y);
        return vec2(way + min(max(over.x, over.y), 0.0) - box.z, length(direction * pixel));
    }

    // 1 inside, 0 outside; at the edge, how much of the pixel is inside.
    float Inside(vec2 outside) {
        return clamp(0.5 - outside.x / max(outside.y, 1e-6), 0.0, 1.0);
    }

    // Dashes run around the edge, so that each quarter holds whole ones.
    float Dashes(float dash, vec2 pixel) {
        float corner = box_of.z;
        vec2 straight = box_of.xy - corner, at = abs(own);
        float bend = corner * kTurn * 0.25, quarter = straight.x + bend + straight.y;
        vec2 over = at - straight;
        float way = over.x > over.y && over.y <= 0.0 ? at.y
                  : over.x > 0.0 && over.y > 0.0     ? straight.y + corner * atan(over.y, over.x)
                                                     : straight.y + bend + straight.x - at.x;
        float each = quarter / max(1.0, floor(quarter / (dash * 1.7) + 0.5));
        return Inside(vec2(abs(fract(way / each + 0.5) - 0.5) * each - dash * 0.5, max(pixel.x, pixel.y)));
    }

    void main() {
        float seen = 1.0;
        vec2 pixel = PixelOf(own);
        result = ink;
        if (kind_of.x == 0) {
            vec2 outside = Outside(own, box_of, pixel);
            if (kind_of.w > 0) {
                float way = length(own), each = kTurn / float(kind_of.w);
                float from_beam = abs(fract(atan(own.x, own.y) / each + 0.5) - 0.5) * each * way;
                seen = Inside(vec2(from_beam - each * way * 0.25, pixel.x)) * max(1.0 - way / box_of.x, 0.0);
            } else if (look_of.z > 0.0) {
                seen = clamp(0.5 - outside.x / look_of.z * 0.5, 0.0, 1.0);
                seen *= seen;
            } else {
                seen = Inside(outside);
                if (look_of.x > 0.0)
                    seen *= Inside(vec2(-outside.x - look_of.x, outside.y));
                if (look_of.y > 0.0)
                    seen *= Dashes(look_of.y, pixel);
                // The end of a bar is as round as the bar.
                if (look_of.w < 1.0 && kind_of.z == 0)
                    seen *= Inside(Outside(own + vec2((1.0 - look_of.w) * 2.0 * box_of.x, 0.0), box_of, pixel));
            }
        } else {
            vec3 place = vec3(texel / kPage, kind_of.y);
            vec2 right = dFdx(texel), up = dFdy(texel);
            float texels = sqrt(abs(right.x * up.y - right.y * up.x)); // in a pixel
            if (kind_of.x == 1) {
                float inside = (texture(fields, place).r * 255.0 - 128.0) / 127.0 * kReach + look_of.x * kLetterSize * 0.5;
                float soft = max(texels, look_of.z * kLetterSize * 2.0);
                seen = clamp(inside / soft + 0.5, 0.0, 1.0);
            } else {
                vec4 picture = textureLod(pictures, place, clamp(log2(texels) - 0.5, 0.0, 3.0));
                result = kind_of.x == 2 ? vec4(picture.rgb * ink.rgb, picture.a) : vec4(ink.rgb * picture.a, picture.a);
                seen = ink.a;
            }
            if (look_of.w < 1.0 && kind_of.z == 0)
                seen *= Inside(vec2(own.x - (look_of.w * 2.0 - 1.0) * box_of.x, pixel.x));
        }
        if (kind_of.z == 1 && look_of.w < 1.0) {
            // Between the line straight up and the hand of the clock.
            vec2 hand = vec2(sin(look_of.w * kTurn), cos(look_of.w * kTurn));
            float behind_start = own.x, before_hand = hand.x * own.y - hand.y * own.x;
            float inside = look_of.w <= 0.5 ? min(behind_start, before_hand) : max(behind_start, before_hand);
            seen *= Inside(vec2(-inside, max(pixel.x, pixel.y)));
        }
        seen *= Inside(Outside(in_batch, clip_of, PixelOf(in_batch)));
        if (kind_of.x < 2)
            result = vec4(ink.rgb * ink.a, ink.a);
        result *= seen;
    })";

// GLSL ES turns no int into a float by itself, hence the ".0" behind the numbers. This piece has
// to come before kFragment, which uses the names.
const std::string kAtlas = "const float kPage = " + std::to_string(AtlasPages::kSize) +
                           ".0, kReach = " + std::to_string(Atlas::kReach) +
                           ".0, kLetterSize = " + std::to_string(Atlas::kLetterSize) + ".0;\n";

}  // namespace

// The program remembers the units of its samplers, so setting them once is enough. They must match
// the units that Draw binds.
FlatPainter::FlatPainter() : program_({kVertex}, {kAtlas.c_str(), kFragment}) {
    program_.SetSampler("fields", 0);
    program_.SetSampler("pictures", 1);
    to_clip_ = program_.Uniform("to_clip");
    pixels_ = program_.Uniform("pixels");
}

// Blending stays on and culling off afterwards. The depth test and the framebuffer are used as the
// caller left them.
void FlatPainter::Draw(const FlatBatch& batch, const Mat4& to_clip, Vec2 pixels) {
    if (batch.quads().empty())
        return;
    Keep(batch).vertices.Bind();
    program_.Use();
    glUniformMatrix4fv(to_clip_, 1, GL_FALSE, &to_clip[0][0]);
    glUniform2f(pixels_, pixels.x, pixels.y);
    fields_.Bind(0);
    pictures_.Bind(1);
    glEnable(GL_BLEND);
    // The source counts in full because its colour already contains its alpha: half-covered white
    // arrives as (0.5, 0.5, 0.5, 0.5), and half of what lies behind is added.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    // A mirrored place turns the corners the other way round, and culling could then drop the
    // quads.
    glDisable(GL_CULL_FACE);
    glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, 4, GLsizei(batch.quads().size()));
}

// Entries are found by the batch's address. If a new batch takes the address of one that is gone,
// its version differs, so the old entry is filled anew.
FlatPainter::Kept& FlatPainter::Keep(const FlatBatch& batch) {
    // Sweeping only when an unknown batch turns up spares the usual draw a walk through the map.
    if (!kept_.contains(&batch))
        std::erase_if(kept_, [](const auto& entry) { return entry.second.life.expired(); });
    Kept& kept = kept_[&batch];
    if (kept.version != batch.version()) {
        kept.life = batch.life();
        kept.version = batch.version();
        kept.quads.Set(batch.quads());
        // Read ties the attributes to the buffer that is bound at that moment.
        kept.quads.Bind();
        // Some attributes take neighbouring members at once: 4 reads line, dash, blur and fill, 10
        // reads kind, page, around and rays. Reordering these in FlatQuad would mix them up
        // without an error. The last argument makes the values advance once per quad, not per
        // corner.
        kept.vertices.Read({{0, 3, GL_FLOAT, offsetof(FlatQuad, center)},
                            {1, 3, GL_FLOAT, offsetof(FlatQuad, right)},
                            {2, 3, GL_FLOAT, offsetof(FlatQuad, up)},
                            {3, 2, GL_FLOAT, offsetof(FlatQuad, half)},
                            {4, 4, GL_FLOAT, offsetof(FlatQuad, line)},
                            {5, 4, GL_FLOAT, offsetof(FlatQuad, clip)},
                            {6, 2, GL_FLOAT, offsetof(FlatQuad, clip_corner)},
                            {7, 4, GL_UNSIGNED_BYTE, offsetof(FlatQuad, color)},
                            {8, 4, GL_UNSIGNED_BYTE, offsetof(FlatQuad, foot_color)},
                            {9, 4, GL_UNSIGNED_SHORT, offsetof(FlatQuad, texels)},
                            {10, 4, GL_UNSIGNED_BYTE, offsetof(FlatQuad, kind)}},
                           sizeof(FlatQuad), 0, true);
    }
    return kept;
}
