#include "scenes/shared_assets.h"

#include "engine/core/format.h"
#include "engine/data/asset.h"
#include "framework/event_channels.h"

namespace {

const bool channels_need_no_file = [] {
    Assets::BeforeLoad().Add([] {
#define CHANNEL(Class, name) Assets::Create<Class>(#name);
#define ASSET(Class, name)
#define FIELD(field, name)
#include "scenes/shared_assets.inc"
#undef CHANNEL
#undef ASSET
#undef FIELD
    });
    return true;
}();

}  // namespace

void* FindSharedAsset(const NamedThings* things, const char* name) {
    void* asset = things->find(name);
    if (!asset)
        throw AssetError(Format("There is no {0} called \"{1}\"{2}", things->kind, name, things->hint(*things, name)));
    return asset;
}

void CheckSharedAssets() {
    std::string wrong;
#define CHANNEL(Class, name)
#define ASSET(Class, name)                           \
    try {                                            \
        FindSharedAsset(named_things<Class>, #name); \
    } catch (const AssetError& error) {              \
        wrong += std::string("\n") + error.what();   \
    }
#define FIELD(field, name)
#include "scenes/shared_assets.inc"
    if (!wrong.empty())
        throw AssetError("The scenes name what is not there:" + wrong);
}
