// The light of the garden: what the graphics chip does with models, glows, lines and mist.
#pragma once

#include "engine/render/gpu.h"

// What all of them know about the present view. The same as FrameValues in world_renderer.cpp.
inline const Glsl kFrame = R"(
    layout(std140) uniform Frame {
        mat4 to_clip;
        mat4 to_shadow;     // from the world to the shadow map
        vec4 eye;           // w: time in seconds
        vec4 sun;           // the way to it; w: how much of it a shadow takes away
        vec4 shadow_edge;   // xy: a third of the soft edge, in the shadow map; z: how far to stay off the surface;
                            // w: the steepest slope, as a depth in the map
        vec4 shadow_size;   // of the shadow map in the world
        vec4 camera_right;  // w: width by height of the picture
        vec4 camera_up;
        vec4 mist_place;    // from the ground to the mist map: times xy, plus zw
        vec4 mist_depth;    // x: from here, y: to there the colour of the mist changes; z: how thick it gets
        vec4 mist_ground;   // the middle and half the size of the ground in view
        vec4 mist_near, mist_far;
        vec4 sunlight, light_from_above, light_from_below, light_in_clouds;
    };

    vec3 ToLinear(vec3 color) { return pow(color, vec3(2.2)); }
    vec3 ToScreen(vec3 color) { return pow(color, vec3(1.0 / 2.2)); }
)";

// Thickness follows two straight lines that meet on the border, where outside is a third and both
// give 0.25, so no step shows there. Inside the lower one is outside * 0.75, which is 0 on lit
// ground; two tiles out the other gives 0.25 + 0.6667 * 0.225 = 0.4. mist_depth.z scales the
// outcome. The colour hangs on the distance from the eye alone, the thickness on the place. These
// functions read the Frame block, so kFrame has to stand before them.
inline const Glsl kMist = R"(
    uniform sampler2D mist_map;

    // 0 a tile inside the lit ground, a third on its border, 1 two tiles outside.
    float Outside(vec3 place) { return texture(mist_map, place.xz * mist_place.xy + mist_place.zw).r; }

    vec3 MistColor(vec3 place) {
        float far = smoothstep(mist_depth.x, mist_depth.y, distance(place, eye.xyz));
        return mix(mist_near.rgb, mist_far.rgb, far);
    }

    vec3 InMist(vec3 color, vec3 place) {
        float outside = Outside(place);
        float thick = min(outside * 0.75, 0.25 + (outside - 0.3333) * 0.225);
        thick = mix(thick, 0.9, smoothstep(0.333, 0.37, outside) * smoothstep(0.5, 0.0, place.y));  // it lies low
        return mix(color, MistColor(place), thick * mist_depth.z);
    }
)";

// SunAt averages nine compared lookups, one step of shadow_edge.xy apart. Multiplying tilt twice
// by the map's size turns the normal into map coordinates, where -tilt.xy / tilt.z is the depth
// gained per unit sideways; each lookup compares with the depth the surface itself would have
// there. The min keeps the divisor below zero, the clamp stops steep surfaces from running off.
// With sun.w at 0.6 and three of nine lit, 1 - 0.6 * (1 - 3/9) = 0.6 of the sun remains. Lookups
// name level 0 because they sit behind branches, where automatic levels are undefined.
inline const Glsl kLight = R"(
    uniform highp sampler2DShadow shadow_map;

    float SunAt(vec3 place, vec3 normal) {
        if (sun.w == 0.0)
            return 1.0;
        vec3 at = (to_shadow * vec4(place + normal * shadow_edge.z, 1.0)).xyz;
        // Beside this point the surface lies nearer to the sun or further away: else it would shade itself.
        vec3 tilt = mat3(to_shadow) * normal * shadow_size.xyz * shadow_size.xyz;
        vec2 slope = clamp(-tilt.xy / min(tilt.z, -0.0001) * shadow_edge.xy, -shadow_edge.w, shadow_edge.w);
        float lit = 0.0;
        for (int x = -1; x <= 1; ++x)
            for (int y = -1; y <= 1; ++y) {
                vec2 step = vec2(x, y);
                lit += textureLod(shadow_map, vec3(at.xy + step * shadow_edge.xy, at.z + dot(step, slope)), 0.0);
            }
        return 1.0 - sun.w * (1.0 - lit / 9.0);
    }

    vec3 Light(vec3 place, vec3 normal) {
        float facing = max((dot(normal, sun.xyz) + 0.25) / 1.25, 0.0);
        vec3 light = mix(light_from_below.rgb, light_from_above.rgb, 0.5 + 0.5 * normal.y);
        if (facing > 0.0)
            light += sunlight.rgb * (facing * SunAt(place, normal));
        return light;
    }
)";

// Where a corner of a model stands, with its sway or drift.
inline const Glsl kPlaceModel = R"(
    layout(location = 4) in vec4 row_x;
    layout(location = 5) in vec4 row_y;
    layout(location = 6) in vec4 row_z;
    layout(location = 10) in vec4 direction;
    layout(location = 12) in vec4 sway;  // strength, speed, cutoff, extra time
    layout(location = 13) in vec4 more;  // size and soft edge of the hole, fill, piece
    layout(location = 14) in vec4 offset;  // and glow_heights

    #ifdef PIECES  // the corner of one that is drawn together with others
    uniform usampler2D pieces;
    vec3 position, normal;
    vec4 color;
    float glow;
    vec2 glow_heights;

    void ReadCorner() {
        ivec2 texel = ivec2(gl_VertexID * 2, int(more.w));
        uvec4 first = texelFetch(pieces, texel, 0), second = texelFetch(pieces, texel + ivec2(1, 0), 0);
        position = uintBitsToFloat(first.xyz);
        normal = uintBitsToFloat(uvec3(first.w, second.xy));
        color = vec4((uvec4(second.z) >> uvec4(0, 8, 16, 24)) & 255u) / 255.0;
        glow = uintBitsToFloat(second.w);
        glow_heights = offset.zw;
    }
    #else
    layout(location = 0) in vec3 position;
    layout(location = 1) in vec3 normal;
    layout(location = 2) in vec4 color;
    layout(location = 3) in float glow;
    uniform vec2 glow_heights;  // of the glowing parts, from the foot to the top

    void ReadCorner() {}
    #endif

    vec3 PlaceInWorld() {
        vec3 foot = vec3(row_x.w, row_y.w, row_z.w);
        float phase = dot(foot.xz, vec2(0.9, 1.7));
    #ifdef CLOUD
        vec4 own = vec4(position * (1.0 - 0.6 * sway.z), 1.0);
        vec3 place = vec3(dot(row_x, own), dot(row_y, own), dot(row_z, own));
        vec2 drift = 6.2832 * (vec2(eye.w, eye.w * 0.77) * sway.y + offset.xy + sway.w * 0.02) + phase;
        place += vec3(sin(drift.x), 0.3 * sin(drift.x + drift.y), cos(drift.y)) * 0.25;
    #else
        vec4 own = vec4(position, 1.0);
        vec3 place = vec3(dot(row_x, own), dot(row_y, own), dot(row_z, own));
        float height = max(place.y - foot.y, 0.0);
        phase += dot(position.xz, vec2(0.1, 0.2));  // a gust runs through a baked forest, which has only one foot
        float wave = sin(6.2832 * sway.y * eye.w + phase) + 0.3 * sin(15.1 * sway.y * eye.w + phase * 2.3 + height);
        place += direction.xyz * (sway.x * height * wave);
    #endif
        return place;
    }
)";

// ReadCorner has to run first: with PIECES it fills position, normal, color and glow. The columns
// of turn are the model's axes, so dividing the normal by their squared lengths keeps it upright
// on stretched models: at double width its x becomes 2 / 4 = a half. It leaves here with any
// length, and the fragment shader normalizes it. over_level stays at -1 unless a glowing part is
// less than full; with glow_heights 0 to 2 and a fill of 0.25, the level is 0.5 and a corner at
// height 1 gets 0.5. A tint darker than white lifts paint and shine a little.
inline const Glsl kModelVertex = R"(
    layout(location = 7) in vec4 tint;
    layout(location = 8) in vec4 fill_color;
    layout(location = 9) in vec4 emission;
    layout(location = 11) in vec4 hole;

    centroid out vec3 place;
    centroid out vec3 facing;
    centroid out vec3 paint;
    centroid out float shine;
    centroid out float over_level;  // of what fills the glowing parts
    centroid out float alpha;
    centroid out vec4 cut;
    centroid out float cut_edge;

    void main() {
        ReadCorner();
        place = PlaceInWorld();
        mat3 turn = transpose(mat3(row_x.xyz, row_y.xyz, row_z.xyz));
        vec3 sizes = vec3(dot(turn[0], turn[0]), dot(turn[1], turn[1]), dot(turn[2], turn[2]));
        facing = turn * (normal / max(sizes, vec3(1e-8)));

        vec3 own = ToLinear(color.rgb);
        shine = glow;
        over_level = -1.0;
        if (glow > 0.0) {
            own = mix(own, ToLinear(fill_color.rgb), fill_color.a) + emission.rgb * emission.a * 0.15;
            if (more.z < 1.0)
                over_level = position.y - mix(glow_heights.x, glow_heights.y, more.z);
        }
        vec3 dark = max(vec3(0.0), vec3(1.0 - max(tint.r, max(tint.g, tint.b))));
        paint = own * tint.rgb + dark * vec3(0.044, 0.023, 0.063);
        shine = max(shine, dark.r);
        alpha = tint.a * color.a;
        cut = vec4(hole.xyz, more.x);
        cut_edge = more.y;
        gl_Position = to_clip * vec4(place, 1.0);
    }
)";

// A hole is measured in picture widths, which is why y is divided by the aspect: it stays round.
// Below its radius kept is negative and every pixel goes; over the soft edge a fixed pattern of
// noise decides, so solid models need no blending. With radius 0.1 and edge 0.05, about half the
// pixels remain at distance 0.125. Light is worked out in linear colour, mist is mixed in after
// ToScreen. For SEE_THROUGH the whole colour, mist included, is multiplied by alpha, so blending
// must add it without multiplying again.
inline const Glsl kModelFragment = R"(
    centroid in vec3 place;
    centroid in vec3 facing;
    centroid in vec3 paint;
    centroid in float shine;
    centroid in float over_level;
    centroid in float alpha;
    centroid in vec4 cut;
    centroid in float cut_edge;
    out vec4 result;

    void main() {
    #ifdef HOLES
        vec4 clip = to_clip * vec4(place, 1.0);
        vec2 on_screen = (clip.xy / clip.w * 0.5 + 0.5) * vec2(1.0, 1.0 / camera_right.w);
        float kept = (distance(on_screen, cut.xy) - cut.w) / max(cut_edge, 0.0001);
        if (cut.w > 0.0 && kept < fract(52.983 * fract(dot(gl_FragCoord.xy, vec2(0.06711, 0.00584)))))
            discard;
    #endif
        vec3 color = paint;
        float lit = shine;
        if (over_level > 0.0) {  // empty glass
            color = mix(paint, vec3(0.5, 0.55, 0.62), 0.75);
            lit = 0.25;
        }
    #ifdef CLOUD
        color *= mix(Light(place, normalize(facing)), light_in_clouds.rgb, 0.4);
    #else
        if (lit < 1.0)
            color *= mix(Light(place, normalize(facing)), vec3(1.0), lit);
    #endif
        color = ToScreen(color);
    #ifdef CLOUD
        color = mix(color, InMist(color, place), 0.5);  // it is mist itself
    #else
        color = InMist(color, place);
    #endif
    #ifdef SEE_THROUGH
        result = vec4(color, 1.0) * alpha;
    #else
        result = vec4(color, 1.0);
    #endif
    }
)";

// It goes through the same PlaceInWorld as the visible model, so a shadow sways with what casts
// it. to_clip comes from whichever Frame is bound, which must hold the sun's view for a shadow
// map.
inline const Glsl kShadowVertex = R"(
    void main() {
        ReadCorner();
        gl_Position = to_clip * vec4(PlaceInWorld(), 1.0);
    }
)";

// Depth alone is written. Neither holes nor alpha are looked at, so a model with a hole cut into
// it still casts its full shadow.
inline const Glsl kShadowFragment = R"(
    void main() {}
)";

// Four corners are made from gl_VertexID, 0 to 3 giving (-1,-1), (1,-1), (-1,1) and (1,1), so the
// order fits a triangle strip and the attributes must advance per instance. ball.w is half the
// side. The colour is already multiplied by its alpha; a shine of 1 sets the outgoing alpha to 0,
// so that with premultiplied blending the glow only adds light, while 0 lets it cover what is
// behind.
inline const Glsl kGlowVertex = R"(
    layout(location = 0) in vec4 ball;
    layout(location = 1) in vec4 color;
    layout(location = 2) in vec2 kind;  // shine, lies flat

    out vec2 corner;
    out vec4 tint;

    void main() {
        corner = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0 - 1.0;
        vec3 right = mix(camera_right.xyz, vec3(1.0, 0.0, 0.0), kind.y), up = mix(camera_up.xyz, vec3(0.0, 0.0, 1.0), kind.y);
        tint = vec4(color.rgb * color.a, color.a * (1.0 - kind.x));
        gl_Position = to_clip * vec4(ball.xyz + (right * corner.x + up * corner.y) * ball.w, 1.0);
    }
)";

// Fades smoothly from 1 in the middle to 0 at the rim, with 0.5 halfway. The max matters in the
// corners of the square, which lie 1.41 away: a near of -0.41 would come out of the curve as about
// 0.66 and light them up.
inline const Glsl kGlowFragment = R"(
    in vec2 corner;
    in vec4 tint;
    out vec4 result;

    void main() {
        float near = max(1.0 - length(corner), 0.0);
        result = tint * (near * near * (3.0 - 2.0 * near));
    }
)";

// Corners arrive in world coordinates, so no model matrix is applied. The colour is multiplied by
// alpha here, as the glows do it, and the fragment shader passes it on without light or mist.
inline const Glsl kLineVertex = R"(
    layout(location = 0) in vec3 position;
    layout(location = 1) in vec4 color;

    out vec4 tint;

    void main() {
        tint = vec4(color.rgb * color.a, color.a);
        gl_Position = to_clip * vec4(position, 1.0);
    }
)";

inline const Glsl kLineFragment = R"(
    in vec4 tint;
    out vec4 result;
    void main() { result = tint; }
)";

// Two flat sheets over the ground that is not lit: the feet of the trees sink into them.
inline const Glsl kSheetVertex = R"(
    out vec3 place;
    void main() {
        vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0 - 1.0;
        place = vec3(mist_ground.xy + corner * mist_ground.zw, 0.3 + 0.15 * float(gl_InstanceID)).xzy;
        gl_Position = to_clip * vec4(place, 1.0);
    }
)";

// The sheets start at 0.35, just beyond the border's third, so lit ground stays free of them. One
// reaches an alpha of 0.33, and where both overlap they hide 1 - 0.67 * 0.67, about 0.55.
// MistColor gives them the same colour that InMist gives the models standing in them.
inline const Glsl kSheetFragment = R"(
    in vec3 place;
    out vec4 result;
    void main() {
        float alpha = 0.33 * smoothstep(0.35, 0.75, Outside(place));
        result = vec4(MistColor(place), 1.0) * alpha;
    }
)";
