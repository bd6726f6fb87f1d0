// What a phone and its shops do for the game: an account, ads, notifications … Each service is an interface in a header
// of its own, and `platform` holds those in use:
//
//     platform.review->RequestFlow({this, &ReviewManager::ShowStoreReviewPrompt});
//
// An answer comes in a later frame, never inside the call that asks, and always on the main thread. It doesn't come at
// all once its owner is gone.
#pragma once

#include <memory>

class AdNetwork;
class Analytics;
class Backend;
class Consent;
class Device;
class NotificationCenter;
class Social;
class StoreReview;

struct Platform {
    std::shared_ptr<Device> device;
    std::shared_ptr<Backend> backend;
    std::shared_ptr<Consent> consent;
    std::shared_ptr<AdNetwork> ads;
    std::shared_ptr<Analytics> analytics;
    std::shared_ptr<Social> social;
    std::shared_ptr<NotificationCenter> notifications;
    std::shared_ptr<StoreReview> review;
};

// A phone or a test fills it before the game starts. If nobody does, the game takes the LocalPlatform.
inline Platform platform;

// Stand-ins for a desktop, which has no shop and may have no network. They say in the log what they are asked.
Platform LocalPlatform();
