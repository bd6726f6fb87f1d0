// A line in which characters wait to be served at one of a few spots.
#pragma once

#include <deque>
#include <vector>

#include "engine/core/action.h"
#include "engine/scene/routine.h"
#include "engine/scene/scene_object.h"

class NPCController;

struct NPCQueueSpot {
    Ref<SceneObject> position_transform;  // shows while the spot is in use
    Ref<NPCController> npc_controller;
    bool is_occupied = false;

    void Occupy(NPCController* character);
    void Clear();
};

// In no scene.
class NPCQueue : public Component {
public:
    using Arrival = Callback<NPCController*, const Callback<>&>;  // call the second when he has been served

    std::vector<NPCQueueSpot> queue_spots;
    Ref<SceneObject> initial_queue_transform;  // the head of the line
    Vec3 queue_offset{0, 0, 1};                // from one who waits to the next
    bool _should_check_npc_waiting = true;
    NEEDS(initial_queue_transform);

    std::deque<Ref<NPCController>> queue;
    std::deque<NPCQueueSpot*> available_npc_queue_spots;

    void Setup(int num_spots, const Arrival& action_on_arrival, const Callback<NPCController*>& action_on_removal);
    // No more than there are.
    void IncreaseSpots();
    void UpdateSpots(int num_spots);

    void AddToQueue(NPCController& character);
    // Out of the line, or off his spot. False when he is in neither.
    bool InterruptNPCInQueue(NPCController& character);
    void UpdateQueuePositions();

private:
    Routine CheckNPCWaiting();
    void ServeNext();
    void Finish(NPCQueueSpot& spot);
    Vec3 WaitingPlace(size_t index) const { return initial_queue_transform->position() + queue_offset * float(index); }

    Routine _check_npc_waiting;
    int _num_spots = 0;  // in use
    Arrival _action_on_arrival;
    Callback<NPCController*> _action_on_removal;
};
