/*
 * Collects the fields that components declare as needed while a scene or template is built, and
 * once the outermost build is done logs those that are still unset.
 */
#include "engine/scene/needs.h"

#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/class_name.h"
#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/scene/component.h"

namespace {

struct Need {
    Ref<Component> component;
    const char* names;
    int index;
    const void* field;
    bool (*is_set)(const void*);

    // Cuts the field's name out of the macro's text: for "_filled, _text" and index 1 it drops
    // everything up to the "_text".
    std::string_view Name() const {
        std::string_view rest = names;
        for (int i = 0; i < index; ++i)
            rest.remove_prefix(rest.find_first_not_of(' ', rest.find(',') + 1));
        return rest.substr(0, rest.find(','));
    }
};

std::vector<Need> needs;
bool is_building = false;

}  // namespace

// Outside a build nothing is noted, so nothing is checked.
void Needs::Note(Component& component, const char* names, int index, const void* field, bool (*is_set)(const void*)) {
    if (is_building)
        needs.push_back({component, names, index, field, is_set});
}

void Needs::Check(const std::function<void()>& build) {
    if (std::exchange(is_building, true))
        return build();
    // Clears up even when the build throws, so the next one starts with an empty list.
    struct End {
        ~End() {
            needs.clear();
            is_building = false;
        }
    } end;
    build();
    for (const Need& need : needs)
        if (Component* component = need.component; component && !need.is_set(need.field))
            Log::Error(Format("{0}: its {1} needs {2}", component->name(), ClassNameOf(*component), need.Name()),
                       component);
}
