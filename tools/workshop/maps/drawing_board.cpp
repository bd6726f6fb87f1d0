/*
 * Builds a scene with the map generator, the stages, the board, the editor and the creator, and
 * joins them by events. Open raises the map's data, which sets off generation and the laying out
 * of cells; Click then works on those cells, so it needs an Open before it. What the editor and
 * the creator report comes back through channels into has_unsaved_edits_ and created_file_.
 */
#include "workshop/maps/drawing_board.h"

#include "engine/device/files.h"
#include "engine/engine.h"
#include "gridmap/generation/generation_methods.h"
#include "gridmap/generation/map_initializer.h"
#include "gridmap/tile_grid_manager.h"
#include "persistence/execution_states.h"
#include "scenes/shared/gridmap.h"
#include "scenes/shared/input.h"
#include "scenes/wiring.h"
#include "ui/panels/modal_window.h"
#include "workshop/trial_garden.h"
#include "worlds/worlds.h"

namespace {

SharedString* NewText(std::string name, const std::string& text) {
    auto* shared = Assets::Create<SharedString>(std::move(name));
    shared->SetValue(text);
    return shared;
}

// Makes a channel together with the listener that hears it, so a part that raises it reaches plain
// code here.
template <class Channel, class Function>
Channel* NewChannel(SceneObject& scene, std::string name, Function hear) {
    auto& listener = scene.Add<typename Channel::OwnListener>();
    auto* channel = Assets::Create<Channel>(std::move(name));
    listener.Event = channel;
    listener.Response.Wire(&listener, std::move(hear));
    return channel;
}

}  // namespace

DrawingBoard::DrawingBoard(Call& call)
    : call_(call),
      bench_(call),
      world_(*ChosenWorld(call).gameplay_data),
      edit_mode_(NewText("current_edit_mode", "")) {
    bench_.ShowMessages(false);
    SceneObject& scene = SceneObject::New("Drawing board");
    // Stays inactive until all three groups are in place, so the parts are switched on with their
    // fields and wires set.
    scene.SetActive(false);
    Needs::Check([&] {
        AddBoard(scene);
        AddEditor(scene);
        AddCreator(scene);
    });
    scene.SetActive(true);
}

void DrawingBoard::AddBoard(SceneObject& scene) {
    When(set_map_seed_data, Put<Generator>(scene, "Generator"), &Generator::GenerateGrid);

    stages_ = Put<MapSequenceManager>(scene, "MapSequenceManager");
    stages_->_execution_state = es_map;
    // The board shows the map as generated, not as some saved game has it.
    stages_->_ignore_save_data = true;
    When(map_sequence_ready, *stages_, &MapSequenceManager::SetupMapSequence);

    auto& board = Put<TileGridController>(scene, "Board");
    board._holder = board.object();
    board._execution_state = es_board;
    When(grid_generated, board, &TileGridController::SetupObstacles);
}

void DrawingBoard::AddEditor(SceneObject& scene) {
    editor_ = Put<MapSequenceEditor>(scene, "MapSequenceEditor");
    editor_->_current_directory = NewText("current_directory", world_.map_directory);
    editor_->_editor_tiles_holder = scene;
    // This and the creator's channels hold on to this object, so it must stay where it is while
    // they can be raised.
    editor_->_edits_made_since_last_save = NewChannel<GameEvent>(
        scene, "edits_made_since_last_save", [this](const bool& are_made) { has_unsaved_edits_ = are_made; });
    When(map_sequence_ready, *editor_, &MapSequenceEditor::SetupMapSequence);
    When(on_map_stage, *editor_, &MapSequenceEditor::SetStage);
    When(obstacles_generated, *editor_, &MapSequenceEditor::SetupEditorTiles);
}

void DrawingBoard::AddCreator(SceneObject& scene) {
    creator_ = Put<MapSeedCreator>(scene, "MapSeedCreator");
    // file() builds on this same path, so reading and creating look in one folder.
    creator_->_map_file_path = NewText("world_map_path", map_file_path->Value() + "/" + world_.map_directory);
    creator_->_pathfinder = pathfinders->Value().at(0);
    creator_->_grid_sequence = grid_sequences->Value().at(0);
    creator_->_generation_method = generation_methods->Value().at(0);
    creator_->_json_map_seed_created = NewChannel<GameEventString>(
        scene, "json_map_seed_created", [this](const std::string& file) { created_file_ = file; });

    // The call has the answer to its question.
    creator_->_show_modal_window = NewChannel<GameEventData>(scene, "ask_designer", [this](const Payload& payload) {
        const ModalWindowOptions& question = *payload.As<ModalWindowOptions>();
        // Confirms at once, while the creator is still asking. Otherwise confirm_action isn't
        // called, and the message says how to agree.
        if (call_.Has("--overwrite"))
            question.confirm_action();
        else
            call_.messages << question.content_text << ". Add --overwrite for \"" << question.confirm_text << "\".\n";
    });
}

// Falls back on the world's first map, or on an empty name if it has none. The name becomes part
// of a path, so it is checked before it is joined.
std::string DrawingBoard::file() const {
    const std::string name = call_.Text(kMapOption.name, world_.maps.empty() ? "" : world_.maps[0]->name());
    if (!Files::IsPlainName(name))
        throw WrongCall("\"" + name + "\" is no name of a map");
    return MapFiles::OnDisk(creator_->_map_file_path->Value() + "/" + name);
}

MapSeedData DrawingBoard::ReadMap() const {
    const std::optional<MapSeedData> map = MapFiles::Read(file());
    if (!map)
        throw std::runtime_error("There is no map in " + file());
    return *map;
}

void DrawingBoard::CheckName(const MapSeedData& map) const {
    // The slash makes the whole name count: for the key K, "old-K.json" doesn't pass.
    if (!file().ends_with("/" + map.key() + ".json"))
        throw WrongCall("A map is called after its seed and its method, so this one needs --map " + map.key());
}

bool DrawingBoard::IsListed(const MapSeedData& map) const {
    return std::ranges::count(world_.maps, map.key(), &TextAsset::name) > 0;
}

void DrawingBoard::Open(const MapSeedData& map, int stage) {
    set_map_seed_data->Raise("workshop", map);
    // The count is known only once the map has been raised. With 3 stages the last is 2, so 3 is
    // refused.
    if (stage >= map_sequence_data->stage_count())
        throw WrongCall(Format("The last stage of this map is {0}", map_sequence_data->stage_count() - 1));
    // Raising the map has laid out stage 0 already.
    if (stage > 0)
        stages_->GoToStage(stage);
    const std::vector<EditorTileMode*> modes = Assets::All<EditorTileMode>();
    // Done after the stage is chosen, as the cells are those of that stage. All share one edit
    // mode text, so Click sets it once for the whole board.
    for (EditorTile* cell : tile_grid_manager->parent()->GetAllBelow<EditorTile>()) {
        cell->_edit_modes = modes;
        cell->_current_edit_mode = edit_mode_;
    }
    Engine::RunFrame(Engine::kFixedStep);  // the cells start
}

void DrawingBoard::Click(Coord cell, const std::string& mode) {
    EditorTile* tile = tile_grid_manager->editor_tiles().At(cell);
    if (!tile)
        throw WrongCall("This stage has no cell " + cell.ToString());
    // Without a name the shared text stays as it is, which is empty at first.
    if (!mode.empty())
        edit_mode_->SetValue(Assets::Get<EditorTileMode>(mode)->name());
    // Kept because UpdateType replaces the type; the same pointer afterwards means that the mode
    // had nothing to change.
    const Tile* before = tile->type;
    tile->UpdateType();
    if (tile->type == before)
        Log::Warning(Format("This mode leaves the {0} at {1} alone", before->Name(), cell.ToString()));
    else
        call_.out << Format("{0}: {1} becomes {2}\n", cell.ToString(), before->Name(), tile->type->Name());
}
