#include "flora/flora_controller.h"

#include "flora/flora_manager.h"
#include "flora/flora_requests.h"
