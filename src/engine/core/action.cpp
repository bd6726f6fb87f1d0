#include "engine/core/action.h"

template class Action<>;
template class Action<bool>;
template class Event<>;
template class Event<bool>;
