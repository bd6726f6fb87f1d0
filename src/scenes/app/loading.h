// What the player sees while the game starts and while worlds load.
#pragma once

class LoadingPanelController;
class SceneObject;

LoadingPanelController& AddLoadingScreen(SceneObject& scene);
