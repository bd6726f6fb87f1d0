/*
 * Ties a pointer to its deleter, which runs when the last holder lets go.
 */
#include "engine/core/keep.h"

std::shared_ptr<void> KeepPointer(void* thing, void (*free)(void*)) {
    return {thing, free};
}
