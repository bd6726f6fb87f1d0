/*
 * Compiles the hash table behind maps with text keys once, here.
 */
#include "engine/data/ordered_map.h"

template class std::unordered_map<std::string_view, void*>;
