// The plants.
#include "flora/flora_lines.h"
#include "scenes/garden/garden.h"
#include "scenes/shared/flora.h"
#include "scenes/wiring.h"

void AddFlora(Garden& garden) {
    When(save_notification, Put<FloraLineManager>(garden.scene, "Flora lines"), &FloraLineManager::Save);
}
