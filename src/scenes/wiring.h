// What scenes are put together with.
//
//     auto& saves = Put<SaveManager>(scene, "SaveManager");
//     auto& worlds = Put<WorldManager>(scene, "WorldManager");
//     When(app_loaded, saves, &SaveManager::Load).Then(worlds, &WorldManager::LoadCurrentWorld);
//     When(go_to_world, worlds, &WorldManager::GoToWorld);
//     When(game_over, panel, &CanvasGroupController::SetActiveFromInspector, true);
#pragma once

#include "framework/event_listeners.h"
#include "scenes/shared/app.h"
#include "scenes/shared/screens.h"

// Adds a component that holds the shared assets of its fields' names, of whichever subject. The object must sleep, as
// it does while a scene or a template is being built. What the component NEEDS and still lacks by then is an error.
template <class T>
T& Put(SceneObject& object) {
    T& component = object.Add<T>();
    GiveSharedAssets(component);
    return component;
}
// On a new object below this one. Saves may know it by its name.
template <class T>
T& Put(SceneObject& parent, std::string name) {
    return Put<T>(SceneObject::New(std::move(name), &parent));
}

// The calls that a channel causes, one after the other. A method takes
//     what the channel carries: a flag, a text or a payload
//     a value or a thing, from a data channel: T& is called only with a payload of this kind, T* also with none
//     values that are given here
//     nothing
template <class Channel>
class Wiring {
public:
    explicit Wiring(typename Channel::OwnListener& listener) : listener_(listener) {}

    template <class Owner, class Method, class... Values>
    Wiring& Then(Owner& owner, Method method, Values... values) {
        using Carried = typename Channel::Carried;
        if constexpr (sizeof...(Values) > 0 || std::is_invocable_v<Method, Owner&, const Carried&> ||
                      std::is_invocable_v<Method, Owner&>)
            listener_.Response.Wire(&owner, method, std::move(values)...);
        else
            WireUnpacked(&owner, method);
        return *this;
    }
    template <class Asset, class Method, class... Values>
    Wiring& Then(const SharedAsset<Asset>& asset, Method method, Values... values) {
        return Then(*static_cast<Asset*>(asset), method, std::move(values)...);
    }

private:
    template <class Owner, class Class, class Result, class Taken>
    void WireUnpacked(Owner* owner, Result (Class::*method)(Taken)) {
        listener_.Response.Wire(owner, [=](const Payload& payload) {
            auto* taken = payload.As<std::remove_cvref_t<std::remove_pointer_t<Taken>>>();
            if constexpr (std::is_pointer_v<Taken>) {
                if (taken || payload.IsNone())
                    (owner->*method)(taken);
            } else if (taken) {
                (owner->*method)(*taken);
            }
        });
    }

    typename Channel::OwnListener& listener_;
};

// Whoever registers last hears a channel first. Where the order counts, go on with Then.
template <class Channel>
Wiring<Channel> When(const SharedAsset<Channel>& channel, SceneObject& object) {
    auto& listener = object.Add<typename Channel::OwnListener>();
    listener.Event = channel;
    return Wiring<Channel>(listener);
}
// The listener sits on the component's object, and hears as long as that is awake.
template <class Channel, class Owner, class Method, class... Values>
Wiring<Channel> When(const SharedAsset<Channel>& channel, Owner& owner, Method method, Values... values) {
    return When(channel, owner.object()).Then(owner, method, std::move(values)...);
}
