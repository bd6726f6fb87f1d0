/*
 * Keeps one copy of a chosen beam template and plays states on its Animator; before the first
 * CreateBeam, Play does nothing.
 */
#include "effects/beam_selector.h"

#include "engine/render/animator.h"

void BeamSelector::CreateBeam(int index) {
    Destroy(beam.get());
    beam = templates.at(size_t(index))->Copy(&object());
}

void BeamSelector::Play(const char* state) {
    if (beam)
        beam->Get<Animator>()->Play(state);
}
