// Services of which there is exactly one, reachable from anywhere without being wired.
#pragma once

#include "engine/core/class_name.h"
#include "engine/core/log.h"
#include "engine/scene/scenes.h"

//     class AlertSystem : public Singleton<AlertSystem> { … };
//     if (auto* alerts = AlertSystem::Instance()) alerts->Show(text);
//
// The instance is the one that stands in a scene, or else made on demand. Once it has been destroyed there is none, so
// that nothing brings a service back while the game is ending; a new one that wakes lifts that.
template <class T>
class Singleton : public Component {
public:
    static T* Instance() {
        if (m_ShuttingDown == Scenes::Game()) {
            Log::Warning("[Singleton] Instance '" + ClassName<T>() + "' already destroyed. Returning null.");
            return nullptr;
        }
        if (!m_Instance)
            m_Instance = Scenes::Find<T>();
        if (!m_Instance) {
            SceneObject& object = SceneObject::New(ClassName<T>() + " (Singleton)");
            m_Instance = object.Add<T>();
            Scenes::KeepForever(object);
        }
        return m_Instance;
    }

protected:
    // Services with such hooks of their own call these too.
    void Enabled() override { m_ShuttingDown = 0; }
    void Destroyed() override { m_ShuttingDown = Scenes::Game(); }

private:
    static inline int m_ShuttingDown = 0;  // the game in which it was destroyed, until another wakes
    static inline Ref<T> m_Instance;
};
