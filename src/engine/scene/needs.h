// What a component can't do without. A field that is still none, or a list that is still empty, when the scene or the
// template has been built is an error in the log, with the names of the component and the field.
//
//     class Well : public Component {
//     public:
//         GameEvent* _filled = nullptr;
//         Ref<Label> _text;
//         Sound* _splash = nullptr;  // may be none
//         NEEDS(_filled, _text);
//     };
#pragma once

#include <functional>

class Component;

#define NEEDS(...)                                      \
    [[no_unique_address]] Needs NEEDS_NAMED(__LINE__) { \
        *this, #__VA_ARGS__, __VA_ARGS__                \
    }
#define NEEDS_NAMED(line) NEEDS_JOINED(line)
#define NEEDS_JOINED(line) needs_##line

class Needs {
public:
    template <class... Fields>
    Needs(Component& component, const char* names, const Fields&... fields) {
        int index = 0;
        (Note(component, names, index++, &fields, IsSet<Fields>), ...);
    }

    // Tells what the components lack that were made meanwhile. What is built inside another build may still be given
    // something, and waits for the end of that one.
    static void Check(const std::function<void()>& build);

private:
    template <class Field>
    static bool IsSet(const void* field) {
        if constexpr (requires(Field list) { list.empty(); })
            return !static_cast<const Field*>(field)->empty();
        else
            return bool(*static_cast<const Field*>(field));
    }
    static void Note(Component& component, const char* names, int index, const void* field,
                     bool (*is_set)(const void*));
};
