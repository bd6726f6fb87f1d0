/*
 * Keeps the register behind the assets that scenes know by name. Each CHANNEL, NOTICE, ASSET and
 * FIELD line enters itself while the program's globals are set up. Before the assets load,
 * MakeChannels creates the event channels; once the data is read, Check looks up every name and
 * reports the failures together. Find turns a name into its asset, and ForField does so for a
 * component's field. The subjects' headers are included here so that their lines are registered
 * and checked.
 */
#include "scenes/shared_assets.h"

#include <unordered_map>

#include "engine/core/format.h"
#include "engine/data/asset.h"
#include "framework/event_channels.h"
#include "scenes/shared/app.h"
#include "scenes/shared/boosts.h"
#include "scenes/shared/buildings.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/flora_screens.h"
#include "scenes/shared/gridmap.h"
#include "scenes/shared/input.h"
#include "scenes/shared/inventory.h"
#include "scenes/shared/minigames.h"
#include "scenes/shared/quests.h"
#include "scenes/shared/screens.h"
#include "scenes/shared/services.h"
#include "scenes/shared/workers.h"
#include "scenes/shared/worlds.h"

namespace {

// A local static, because constants in other source files register during start-up, perhaps before
// a global list here would exist.
std::vector<const SharedAssetName*>& All() {
    static std::vector<const SharedAssetName*> all;
    return all;
}

// By the names of their fields, without the first underscore.
std::unordered_multimap<std::string_view, const SharedAssetName*>& ByField() {
    static std::unordered_multimap<std::string_view, const SharedAssetName*> by_field;
    return by_field;
}

std::string_view Bare(std::string_view field) {
    return field.substr(field.starts_with('_'));
}

}  // namespace

// Keeps a reference to the class's pointer and not its value, which may still be unset this early.
SharedAssetName::SharedAssetName(const char* name, const NamedThings* const& things, Kind kind)
    : name_(name), things_(things), kind_(kind) {
    All().push_back(this);
    SharedAssets::AddField(name, *this);
}

// Nothing is remembered, so each use of a shared asset looks its name up anew and can throw.
void* SharedAssetName::Find() const {
    if (!things_)
        throw AssetError(Format("The class of \"{0}\" lacks its line ASSET_CLASS", name_));
    void* asset = things_->find(name_);
    if (!asset)
        throw AssetError(
            Format("There is no {0} called \"{1}\"{2}", things_->kind, name_, things_->hint(*things_, name_)));
    return asset;
}

bool SharedAssets::AddField(std::string_view field, const SharedAssetName& asset) {
    ByField().emplace(Bare(field), &asset);
    return true;
}

// Compares the addresses of the pointers, not their values: classes that lack ASSET_CLASS would
// all have none there and look alike.
void* SharedAssets::ForField(std::string_view field, const NamedThings* const& things) {
    for (auto [found, end] = ByField().equal_range(Bare(field)); found != end; ++found)
        if (&found->second->things_ == &things)
            return found->second->Find();
    return nullptr;
}

bool SharedAssets::NeedsListener(const Asset& channel) {
    auto [first, end] = ByField().equal_range(channel.name());
    // A further field name may lead to a channel called otherwise, as notification_game_event does
    // to show_notification, so the entry's own name must match, too.
    return std::any_of(first, end, [&](const auto& entry) {
        return entry.second->kind_ == SharedAssetName::kChannel && entry.second->name_ == channel.name();
    });
}

void SharedAssets::MakeChannels() {
    for (const SharedAssetName* shared : All()) {
        if (shared->kind_ == SharedAssetName::kAsset)
            continue;
        // The address of named_things tells the class. Whatever is not one of the first two is
        // made a GameEvent, so a further class of events needs its own branch.
        if (&shared->things_ == &named_things<GameEventData>)
            Assets::Create<GameEventData>(shared->name_);
        else if (&shared->things_ == &named_things<GameEventString>)
            Assets::Create<GameEventString>(shared->name_);
        else
            Assets::Create<GameEvent>(shared->name_);
    }
}

const bool SharedAssets::channels_are_made = (Assets::BeforeLoad().Add([] { MakeChannels(); }), true);

void SharedAssets::Check() {
    std::string wrong;
    for (const SharedAssetName* shared : All()) {
        try {
            shared->Find();
        } catch (const AssetError& error) {
            wrong += std::string("\n") + error.what();
        }
    }
    // Different classes may share a field name, since ForField goes by class as well. Within one
    // class it could not tell which is meant: _shared_is for both player_inventory and
    // store_inventory would be reported.
    for (const auto& [field, shared] : ByField())
        if (auto first = ByField().find(field)->second; first != shared && &first->things_ == &shared->things_)
            wrong += Format("\nFields called {0} can't get both {1} and {2}", field, first->name_, shared->name_);
    if (!wrong.empty())
        throw AssetError("The scenes name what is not there:" + wrong);
}
