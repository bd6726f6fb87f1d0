// What the game tells the analytics service and the social network.
#pragma once

class SceneObject;

// Once for all worlds.
void AddAnalyticsServices(SceneObject& app);
void AddAnalyticsEvents(SceneObject& world);
