/*
 * Reads lists of shapes from JSON files and turns them into meshes when they are asked for. Read()
 * only stores shapes and colours; Get() and Parts() run a Translation, which follows the names of
 * other models, puts in replaced words and checks the numbers, and then build and keep the result.
 * A mistake in a model travels as a ModelError up to Get(), which logs it and keeps a ball
 * instead. The models and colours are shared by all calls, without a lock.
 */
#include "engine/render/models.h"

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <map>
#include <memory>
#include <set>
#include <stdexcept>

#include "engine/core/content.h"
#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/data/json.h"
#include "engine/data/ordered_map.h"
#include "engine/render/shapes.h"

namespace {

using Words = OrderedMap<std::string, std::string>;

// A shape as it stands in a file.
struct ModelShape {
    // An entry that names no shape is a group. Check() then wants something inside it, or a part.
    Shape shape{.kind = ShapeKind::kGroup};
    std::string color;
    std::string model;
    Words with;
    std::string part;
    std::vector<ModelShape> shapes;

    // The quoted names are the keys in the files. Foot and tip have none: Plain() works them out
    // from "color".
    void Fields(FieldList& field) {
        field("part", part);
        field("shape", shape.kind);
        field("model", model);
        field("with", with);
        field("around", shape.around);
        field("sides", shape.sides);
        field("rows", shape.rows);
        field("size", shape.size);
        field("turn", shape.turn);
        field("place", shape.place);
        field("corner", shape.corner);
        field("bevel", shape.bevel);
        field("top", shape.top);
        field("profile", shape.profile);
        field("rough", shape.rough);
        field("bend", shape.bend);
        field("fold", shape.fold);
        field("color", color);
        field("glow", shape.glow);
        field("shapes", shapes);
    }
};

// Mesh and parts stay empty until they are first asked for, and emptiness is how Get() and Parts()
// know that they must build them.
struct Model {
    std::string file;  // none for one that nobody has made
    std::vector<ModelShape> shapes;
    std::unique_ptr<Mesh> mesh;
    std::vector<ModelPart> parts;
};

struct ModelError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

OrderedMap<std::string, Model> models;
Words colors;

// Turns what the files say into plain shapes.
class Translation {
public:
    // Begins with a made-up shape that only names the model, so the outermost model takes the same
    // path through Enter() as one inside another.
    std::vector<Shape> Whole(std::string_view name) {
        std::vector<Shape> shapes;
        Enter({.model = std::string(name)}, {}, {},
              [&](const ModelShape& inner, const Words& words, std::string where) {
                  shapes.push_back(Plain(inner, words, where));
              });
        return shapes;
    }

    struct Piece {
        ModelPart part;
        std::vector<Shape> shapes;
    };
    std::vector<Piece> Pieces(std::string_view name) {
        // The first piece is the model itself. Shapes that belong to no part gather there.
        std::vector<Piece> pieces{{.part = {.parent = -1}}};
        Split({.model = std::string(name)}, {}, {}, 0, pieces);
        return pieces;
    }

private:
    // Calls `visit` for each shape that stands in this one: its own, then those of the model that it names.
    template <class Visit>
    void Enter(const ModelShape& shape, const Words& words, const std::string& where, Visit visit) {
        // These see the words from outside: a "with" holds only inside the model that it is
        // written beside.
        for (size_t i = 0; i < shape.shapes.size(); ++i)
            visit(shape.shapes[i], words, Format("{0}.shapes[{1}]", where, i));
        if (shape.model.empty())
            return;
        const std::string name = Meaning(shape.model, words);
        const Model* model = models.Find(name);
        // Find() also keeps entries for names that nobody has made. They have no file and must not
        // pass for models here.
        if (!model || model->file.empty())
            throw ModelError(Format("{0}: there is no model called \"{1}\": add it, or name another",
                                    SaidAt(name, where + ".model"), name));
        // Without a limit, a model that names itself, directly or through others, would recurse
        // until the stack runs out. Up to 20 models can stand inside each other, the outermost
        // included.
        if (depth_ == 20)
            throw ModelError(Format("{0}.model: \"{1}\" contains itself: name another", where, name));
        Words inner = words;
        for (const auto& [word, meaning] : shape.with) {
            // Looked up in the outer words, so replacements pass through several levels: if "wood"
            // means "#E0607A" outside, {"glow": "wood"} makes "glow" mean "#E0607A" inside.
            inner[word] = Meaning(meaning, words);
            said_at_.try_emplace(meaning, Format("{0}.with.{1}", where, word));
        }
        // Starts an empty set, so that the check below sees only words used inside this model.
        // Merging afterwards gives them to the outer model too: a "with" may name a word that
        // turns up only deeper down. A throw skips the restoring, which does no harm, as each
        // Translation serves one request.
        std::set<std::string> met_before = std::exchange(met_, {});
        ++depth_;
        for (size_t i = 0; i < model->shapes.size(); ++i)
            visit(model->shapes[i], inner, Format("{0}: {1}[{2}]", model->file, name, i));
        --depth_;
        for (const auto& [word, meaning] : shape.with)
            if (!met_.contains(word))
                throw ModelError(Format("{0}.with: there is no colour or model \"{1}\" in \"{2}\"", where, word, name));
        met_.merge(met_before);
    }

    // Makes a shape with everything inside it, recursively. A model that it names dissolves into
    // child shapes, so the result no longer refers to words or other models. "part" plays no role
    // here.
    Shape Plain(const ModelShape& from, const Words& words, const std::string& where) {
        Check(from, where);
        Shape shape = from.shape;
        if (!from.color.empty()) {
            shape.foot = ColorOf(from.color, &FirstWord, words, where);
            shape.tip = ColorOf(from.color, &LastWord, words, where);
        }
        Enter(from, words, where, [&](const ModelShape& inner, const Words& words, std::string where) {
            shape.shapes.push_back(Plain(inner, words, where));
        });
        return shape;
    }

    // Sorts the shapes of a model into pieces. A shape with a "part" opens a new piece whose
    // parent is the present one; as it is appended at once, parents come before their children,
    // which AddModelParts() relies on.
    void Split(const ModelShape& from, const Words& words, const std::string& where, int part,
               std::vector<Piece>& pieces) {
        Enter(from, words, where, [&](const ModelShape& inner, const Words& words, std::string where) {
            const Shape& shape = inner.shape;
            int its_part = part;
            if (!inner.part.empty()) {
                its_part = int(pieces.size());
                pieces.push_back({.part = {inner.part, nullptr, part, shape.place, shape.turn}});
            }
            // A group that neither scales nor repeats can be opened, so that parts inside it
            // become pieces of their own. If it is placed but is no part, it stays whole, since
            // its place would otherwise be lost.
            const bool is_frame = shape.kind == ShapeKind::kGroup && shape.size == Vec3(1) && shape.around == 1;
            const bool is_placed = shape.place != Vec3(0) || shape.turn != Vec3(0);
            if (is_frame && (its_part != part || !is_placed)) {
                Split(inner, words, where, its_part, pieces);
                return;
            }
            Shape plain = Plain(inner, words, where);
            // The part has taken over place and turn. Left in the shape they would count twice: a
            // part at height 1 would show its shape at height 2.
            if (its_part != part)
                plain.place = plain.turn = Vec3(0);
            pieces[size_t(its_part)].shapes.push_back(std::move(plain));
        });
    }

    std::string Meaning(const std::string& word, const Words& words) {
        // Noted whether or not it is replaced: Enter() compares these words with those of "with".
        met_.insert(word);
        const std::string* meaning = words.Find(word);
        return meaning ? *meaning : word;
    }
    // A "with" may have put it in place of another word.
    std::string SaidAt(const std::string& word, const std::string& here) const {
        const auto found = said_at_.find(word);
        return found == said_at_.end() ? here : found->second;
    }
    // With a single word there is no space to find, and both functions give the whole text. So one
    // colour serves foot and tip.
    static std::string FirstWord(const std::string& text) { return text.substr(0, text.find(' ')); }
    static std::string LastWord(const std::string& text) { return text.substr(text.rfind(' ') + 1); }

    Color ColorOf(const std::string& text, std::string (*pick)(const std::string&), const Words& words,
                  const std::string& where) {
        // Picks before and after each lookup, since a meaning can itself be two words. With "glow"
        // standing for "#E0607A #F08A70", the foot gets "#E0607A" and the tip "#F08A70". A name
        // such as "wood" goes on to the colours of the files.
        std::string word = pick(Meaning(pick(text), words));
        if (colors.empty())  // their file can't be read, which the log has told
            return {};
        word = pick(Meaning(word, colors));
        Color color;
        if (!Color::Parse(word, color))
            throw ModelError(Format("{0}: there is no colour \"{1}\": add it to colors.json, or write #RRGGBB",
                                    SaidAt(word, where + ".color"), word));
        return color;
    }

    static void Check(const ModelShape& from, const std::string& where) {
        const Shape& shape = from.shape;
        auto need = [&](bool holds, const char* field, const char* remedy) {
            if (!holds)
                throw ModelError(Format("{0}.{1}: {2}", where, field, remedy));
        };
        // A part alone is enough: it gives a mere place without a mesh.
        need(shape.kind != ShapeKind::kGroup || !from.model.empty() || !from.shapes.empty() || !from.part.empty(),
             "shape", "say which shape this is, or give it \"shapes\" or a \"model\"");
        need(shape.size.x != 0 && shape.size.y != 0 && shape.size.z != 0, "size", "no side can be 0");
        need(shape.around >= 1 && shape.around <= 100, "around", "take 1 to 100");
        need(shape.sides >= 3 && shape.sides <= 60, "sides", "take 3 to 60");
        need(shape.rows >= 2 && shape.rows <= 60, "rows", "take 2 to 60");
        need(shape.profile.size() != 1, "profile", "give 2 widths and heights or more");
        // Negative sizes are allowed, so limits are taken from their absolute values. For a size
        // of 1, 0.3, 1 the corner may be up to 0.5, but the bevel must stay below 0.3, the height.
        const Vec3 size = glm::abs(shape.size);
        need(shape.corner >= 0 && shape.corner <= std::min(size.x, size.z) / 2, "corner",
             "take at most half the width");
        need(shape.bevel >= 0 && shape.bevel < std::min({size.x / 2, size.y, size.z / 2}), "bevel",
             "take less than half the width, and less than the height");
    }

    int depth_ = 0;
    std::set<std::string> met_;                   // the words in the present model, and in those that it names
    std::map<std::string, std::string> said_at_;  // of what "with" has put in
};

Mesh StandIn(std::string_view name) {
    const Color color = Color::Hex(0xC9ABC2);
    return BuildMesh(std::string(name), {{.kind = ShapeKind::kBall, .foot = color, .tip = color}});
}

// Pieces that look the same, such as the hands of all workers, are one mesh: so they are drawn together.
const Mesh* SharePiece(Mesh mesh) {
    // Each mesh has its own allocation, so the pointers given out survive the growth of the list.
    // Nothing is ever removed from it.
    static std::vector<std::unique_ptr<const Mesh>> pieces;
    // The counts are compared before the bytes, or memcmp could read past the end of the shorter
    // list. On a match the new mesh is dropped.
    for (const auto& piece : pieces)
        if (piece->indices == mesh.indices && piece->vertices.size() == mesh.vertices.size() &&
            std::memcmp(piece->vertices.data(), mesh.vertices.data(), mesh.vertices.size() * sizeof(MeshVertex)) == 0)
            return piece.get();
    return pieces.emplace_back(std::make_unique<const Mesh>(std::move(mesh))).get();
}

void NeedTheGamesModels() {
    // The static makes this happen once, at the first need. Read() must therefore not call Find()
    // or Names(), which would enter this initialization again while it runs.
    [[maybe_unused]] static const bool are_read = (Models::Read(ContentFolder() + "models"), true);
}

Model& Find(std::string_view name) {
    NeedTheGamesModels();
    Model* model = models.Find(name);
    if (!model) {
        Log::Error(Format("There is no model called \"{0}\": add it to a file in content/models/", name));
        // Keeping an entry without a file means that the error is logged once for each name, and
        // later calls find the ball.
        model = &models[name];
        model->mesh = std::make_unique<Mesh>(StandIn(name));
    }
    return *model;
}

}  // namespace

const Mesh& Models::Get(std::string_view name) {
    Model& model = Find(name);
    if (!model.mesh) {
        try {
            model.mesh = std::make_unique<Mesh>(BuildMesh(std::string(name), Translation().Whole(name)));
        } catch (const ModelError& error) {
            static std::set<std::string> told;  // one wrong shape may stand in many models
            if (told.insert(error.what()).second)
                Log::Error(error.what());
            // Kept like a proper mesh, so a broken model is not translated again at each call.
            model.mesh = std::make_unique<Mesh>(StandIn(name));
        }
    }
    return *model.mesh;
}

const std::vector<ModelPart>& Models::Parts(std::string_view name) {
    Model& model = Find(name);
    if (!model.parts.empty())
        return model.parts;
    try {
        for (auto& [part, shapes] : Translation().Pieces(name)) {
            // A piece without shapes keeps its null mesh and serves as a place only.
            if (!shapes.empty()) {
                const bool is_model = part.parent < 0;
                Mesh mesh =
                    BuildMesh(is_model ? std::string(name) : Format("{0}.{1}", name, part.name), shapes, is_model);
                part.mesh = SharePiece(std::move(mesh));
            }
            model.parts.push_back(part);
        }
    } catch (const ModelError&) {
        // The error comes from Pieces(), before any part is stored. The whole mesh, or its ball,
        // then becomes the only part, so the list is never empty.
        model.parts = {{.mesh = &Get(name), .parent = -1}};  // which tells what is wrong
    }
    return model.parts;
}

std::vector<std::string> Models::Names() {
    NeedTheGamesModels();
    std::vector<std::string> names;
    for (const auto& [name, model] : models)
        if (!model.file.empty())
            names.push_back(name);
    return names;
}

void Models::Read(const std::string& from) {
    const std::filesystem::path folder(from);
    std::error_code error;
    std::vector<std::filesystem::path> files;
    // With the error code, a folder that can't be opened gives an empty list instead of an
    // exception, and the log tells of it below.
    for (const auto& entry : std::filesystem::directory_iterator(folder, error))
        if (entry.path().extension() == ".json")
            files.push_back(entry.path());
    // Folders are listed in no certain order. Sorting settles which file keeps a name that two of
    // them use: the first.
    std::sort(files.begin(), files.end());
    if (files.empty())
        Log::Error(Format("There are no models in {0}", folder.string()));

    for (const auto& path : files) {
        const std::string file = (folder.filename() / path.filename()).generic_string();
        std::vector<std::string> wrong;
        if (path.filename() == "colors.json") {
            Words more;
            wrong = Json::ReadFile(path, more);
            // Unlike models, a colour read later replaces an earlier one of the same name.
            for (const auto& [name, color] : more)
                colors[name] = color;
        } else {
            OrderedMap<std::string, std::vector<ModelShape>> more;
            wrong = Json::ReadFile(path, more);
            for (auto& [name, shapes] : more) {
                Model& model = models[name];
                if (!model.file.empty()) {
                    wrong.push_back(Format("{0}: there is one in {1} already: give it another name", name, model.file));
                    continue;
                }
                model.file = file;
                model.shapes = std::move(shapes);
            }
        }
        for (const std::string& what : wrong)
            Log::Error(Format("{0}: {1}", file, what));
    }
}
