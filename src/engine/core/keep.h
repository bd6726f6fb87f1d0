// Keeps a lambda or a record of any type as long as somebody holds the pointer. Used where there are hundreds of types:
// std::make_shared would be compiled anew for each.
#pragma once

#include <memory>
#include <utility>

std::shared_ptr<void> KeepPointer(void* thing, void (*free)(void*));

template <class T>
std::shared_ptr<void> Keep(T thing) {
    return KeepPointer(new T(std::move(thing)), [](void* kept) { delete static_cast<T*>(kept); });
}
