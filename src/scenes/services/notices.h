// What the game tells and asks the player of its own accord: reminders, news, an update, a review.
#pragma once

class SceneObject;
struct Garden;

// In the base scene.
void AddNoticesToApp(SceneObject& scene);
void AddNotices(Garden& garden);
