/*
 * Sends waiting characters one by one from the line to free spots. Setup fills
 * available_npc_queue_spots and starts a routine that four times a second pairs the head of queue
 * with the first free spot. The spot stays his until the done callback, or InterruptNPCInQueue,
 * leads to Finish, which puts it back among the free ones. Setup must come first, as it stores the
 * callbacks that serving uses.
 */
#include "workers/npc_queue.h"

#include <algorithm>

#include "workers/npc_controllers.h"

void NPCQueueSpot::Occupy(NPCController* character) {
    npc_controller = character;
    is_occupied = true;
}

void NPCQueueSpot::Clear() {
    npc_controller = nullptr;
    is_occupied = false;
}

void NPCQueue::Setup(int num_spots, const Arrival& action_on_arrival,
                     const Callback<NPCController*>& action_on_removal) {
    for (NPCQueueSpot& spot : queue_spots) {
        spot.position_transform->SetActive(false);
        spot.Clear();
    }
    // UpdateSpots below appends from index 0 again, so the free list has to start empty.
    available_npc_queue_spots.clear();  // or two would be sent to one spot
    _num_spots = 0;
    UpdateSpots(num_spots);
    initial_queue_transform->SetActive(num_spots > 0);
    _action_on_arrival = action_on_arrival;
    _action_on_removal = action_on_removal;
    _check_npc_waiting.Stop();
    _check_npc_waiting = StartRoutine(CheckNPCWaiting());
}

void NPCQueue::IncreaseSpots() {
    UpdateSpots(_num_spots + 1);
}

// Only adds spots, and a smaller number changes nothing. With 5 spots, 3 of them in use, a request
// for 9 opens indexes 3 and 4 and stops.
void NPCQueue::UpdateSpots(int num_spots) {
    for (; _num_spots < std::min(num_spots, int(queue_spots.size())); ++_num_spots)
        available_npc_queue_spots.emplace_back(&queue_spots[size_t(_num_spots)])->position_transform->SetActive(true);
}

void NPCQueue::AddToQueue(NPCController& character) {
    // The size before he is added is his own index: the third to come gets index 2, two offsets
    // behind the head.
    character.fsm_controller->MoveToPositionForce(WaitingPlace(queue.size()));
    queue.emplace_back(character);
}

bool NPCQueue::InterruptNPCInQueue(NPCController& character) {
    if (std::erase(queue, &character) > 0) {
        UpdateQueuePositions();
        return true;
    }
    for (NPCQueueSpot& spot : queue_spots)
        if (spot.npc_controller == &character) {
            Finish(spot);
            return true;
        }
    return false;
}

void NPCQueue::UpdateQueuePositions() {
    for (size_t i = 0; i < queue.size(); ++i)
        queue[i]->fsm_controller->MoveToPositionForce(WaitingPlace(i));
}

Routine NPCQueue::CheckNPCWaiting() {
    while (_should_check_npc_waiting) {
        // Empty references go first, because ServeNext uses the front one unchecked.
        std::erase(queue, nullptr);
        if (!queue.empty() && !available_npc_queue_spots.empty())
            ServeNext();
        co_await Wait::Seconds(0.25);
    }
}

void NPCQueue::ServeNext() {
    Ref<NPCController> character = queue.front();
    NPCQueueSpot* spot = available_npc_queue_spots.front();
    queue.pop_front();
    available_npc_queue_spots.pop_front();
    spot->Occupy(character);

    // He may have been interrupted meanwhile, and the spot be another's.
    auto is_still_his = [=] { return spot->is_occupied && spot->npc_controller == character; };
    Callback<> done(this, [=, this] {
        if (is_still_his())
            Finish(*spot);
    });
    Callback<> arrived(this, [=, this] {
        if (is_still_his())
            _action_on_arrival(character, done);
    });
    character->fsm_controller->MoveToPositionForce(spot->position_transform->position(), arrived);
    UpdateQueuePositions();
}

// The removal callback needs the character, so it runs before Clear. The spot joins the back, so
// those free for longer are used first.
void NPCQueue::Finish(NPCQueueSpot& spot) {
    _action_on_removal(spot.npc_controller);
    spot.Clear();
    available_npc_queue_spots.push_back(&spot);
}
