/*
 * Keeps a list of the jobs inside a character's sphere and picks from it. Entered and Left
 * maintain the list; CleanNodes prunes it and derives the shortlist of jobs he could take.
 * GetNextObject reads only that shortlist, so HasNextObject has to be called before it.
 */
#include "workers/sensors.h"

#include <algorithm>
#include <limits>

#include "engine/core/random.h"

void Sensor::Setup(std::string new_tag, float new_radius) {
    // Set before the radius, so that whatever the resized sphere meets is judged by the new tag.
    _tag = std::move(new_tag);
    SetInteractionColliderRadius(new_radius);
    _is_setup = true;
}

void InteractionColliderInteractableObject::Entered(Collider& collider) {
    if (!Notices(collider))
        return;
    // One object may carry several jobs; each is listed on its own.
    for (Component* component : collider.object().components())
        if (auto* job = dynamic_cast<InteractableObject*>(component))
            interactable_objects.emplace_back(job);
}

void InteractionColliderInteractableObject::Left(Collider& collider) {
    if (!Notices(collider))
        return;
    // Removes one entry per job, so an object that entered with two colliders stays listed until
    // both have left. A job that CleanNodes has already dropped is passed over.
    for (Ref<InteractableObject> job : collider.object().GetAll<InteractableObject>())
        if (auto listed = std::ranges::find(interactable_objects, job); listed != interactable_objects.end())
            interactable_objects.erase(listed);
}

void InteractionColliderInteractableObject::CleanNodes() {
    unoccupied_valid_interactable_objects.clear();
    const SceneObject* character = object().parent();
    std::erase_if(interactable_objects, [&](const Ref<InteractableObject>& listed) {
        InteractableObject* job = listed;
        if (!job || !job->object().awake())
            return true;
        if (job->IsInteractable() && job->IsBetterTargeter(character))
            unoccupied_valid_interactable_objects.push_back(listed);
        // A job that is taken stays listed, as it may be free at the next look; only those gone or
        // asleep are dropped.
        return false;
    });
}

bool InteractionColliderInteractableObject::HasNextObject() {
    if (!_is_setup)
        return false;
    CleanNodes();
    return !unoccupied_valid_interactable_objects.empty();
}

// Null if the shortlist is empty. On equal scores the earlier job wins. Entries are checked again
// because a job may have vanished since the shortlist was made.
InteractableObject* InteractionColliderInteractableObject::GetNextObject() const {
    const Vec3 here = object().position();
    InteractableObject* best = nullptr;
    float best_score = std::numeric_limits<float>::lowest();
    for (InteractableObject* job : unoccupied_valid_interactable_objects) {
        if (!job)
            continue;
        if (float score = GetPriorityAndDistanceFromPosition(*job, here); score > best_score) {
            best = job;
            best_score = score;
        }
    }
    return best;
}

bool InteractionColliderInteractableObject::HasAnyObject() {
    if (!_is_setup)
        return false;
    CleanNodes();
    return !interactable_objects.empty();
}

InteractableObject* InteractionColliderInteractableObject::GetAnyRandomObject() {
    if (interactable_objects.empty())
        return nullptr;
    const Vec3 here = object().position();
    // Draws a rank from 0 to at most 5, kept inside the list, and nth_element brings the job of
    // that rank to its place, farthest first. With distances 2, 9 and 5, rank 1 gives the one at
    // 5. Vanished jobs count as -1 and so rank last. The list is reordered on the way.
    auto drawn = interactable_objects.begin() + Random::Range(0, std::min(int(interactable_objects.size()) - 1, 5));
    std::ranges::nth_element(interactable_objects, drawn, std::greater(),
                             [here](InteractableObject* job) { return job ? job->GetDistance(here) : -1; });
    return *drawn;
}

InteractableObject* InteractionColliderInteractableObject::GetObjectWithName(std::string_view name) {
    // Also prunes the list, which is why the loop can use each job unchecked.
    if (!HasAnyObject())
        return nullptr;
    for (InteractableObject* job : interactable_objects)
        if (job->name() == name)
            return job;
    return nullptr;
}

float InteractionColliderInteractableObject::GetPriorityDifference(
    const InteractableObject& interactable_object1, const InteractableObject& interactable_object2) const {
    const float first = GetPriorityAndDistanceFromPosition(interactable_object1, object().position());
    const float second = GetPriorityAndDistanceFromPosition(interactable_object2, object().position());
    // Scores of 2 and 3 give 0.5, and 4 and 3 give -0.25. A first score of 0 cannot be divided by,
    // so the second counts as infinitely better, even if it is 0 too.
    return first == 0 ? std::numeric_limits<float>::infinity() : (second - first) / first;
}

float InteractionColliderInteractableObject::GetPriorityAndDistanceFromPosition(
    const InteractableObject& interactable_object, Vec3 position) {
    // Priority 10 scores 12.5 at distance 4 and loses to priority 7 at distance 1, which scores
    // 14. The floor of 0.2 avoids dividing by zero and caps the factor at 6.
    return interactable_object.GetPriority() * (1 + 1 / std::max(interactable_object.GetDistance(position), 0.2f));
}
