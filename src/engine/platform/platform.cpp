/*
 * Builds the services that a desktop run uses in place of a phone's. Requests are noted in the log
 * and answered through StandIn::Answer, thus in a later frame, mostly as if all had gone well;
 * loading an ad is the exception. What has to last lies in files in or beside the data folder, and
 * LocalPlatform decides on their paths.
 */
#include "engine/platform/platform.h"

#include <fstream>

#include "engine/core/format.h"
#include "engine/core/random.h"
#include "engine/data/json.h"
#include "engine/device/facts.h"
#include "engine/device/files.h"
#include "engine/device/preferences.h"
#include "engine/platform/ads.h"
#include "engine/platform/analytics.h"
#include "engine/platform/consent.h"
#include "engine/platform/device.h"
#include "engine/platform/local_backend.h"
#include "engine/platform/local_notification_center.h"
#include "engine/platform/review.h"
#include "engine/platform/social.h"

namespace {

class LocalDevice : public Device {
public:
    // It is the key to the player's account, so it is kept twice, and either copy brings back the other.
    std::string Id() override {
        const std::string file = Files::DataFolder() + "/device_id.json";
        std::string copy;
        try {
            if (Files::FileExists(file))
                copy = Json::Read<std::string>(Files::Read(file));
        } catch (const std::runtime_error& error) {
            // An unreadable file counts as a missing one: the copy stays empty, and the
            // preferences decide.
            Log::Warning(Format("{0} can't be read: {1}", file, error.what()));
        }
        // The preferences win over the file. If they have lost the id and the file holds "a1",
        // "a1" is used and stored in both again; a new id is made only when neither has one.
        std::string id = Preferences::GetText("device_id", copy);
        if (id.empty())
            id = Random::NewId();
        Preferences::Set("device_id", id);
        try {
            // Writes only if the file is missing, unreadable or different. If that fails, the id
            // is still returned, and the next call tries again.
            if (id != copy)
                Files::Write(file, Json::Write(id));
        } catch (const FileError& error) {
            Log::Warning(error.what());
        }
        return id;
    }
    std::string Region() override { return Facts::Get().region; }
};

// Consent is never required here and ads may always be requested, whatever has been called before.
// The flows show nothing and end without an error; Reset changes no state.
class LocalConsent : public Consent, public StandIn {
public:
    LocalConsent() : StandIn("consent") {}
    void Update(Callback<const MaybeError&> then) override {
        Note("update");
        Answer(then, MaybeError());
    }
    void ShowFormIfRequired(Callback<const MaybeError&> then) override {
        Note("show the form if it is required");
        Answer(then, MaybeError());
    }
    void ShowPrivacyOptions(Callback<const MaybeError&> then) override {
        Note("show the privacy options");
        Answer(then, MaybeError());
    }
    ConsentStatus Status() const override { return ConsentStatus::kNotRequired; }
    bool CanRequestAds() const override { return true; }
    void Reset() override { Note("reset"); }
};

// Starts without trouble but has no ads to give, so a desktop run takes the game's path for a
// failed load.
class LocalAdNetwork : public AdNetwork, public StandIn {
public:
    LocalAdNetwork() : StandIn("ads") {}
    void Start(Callback<> ready) override {
        Note("start");
        Answer(ready);
    }
    // The callback for a loaded ad has no name because it is never called; each load ends in
    // `failed`.
    void Load(const std::string& unit_id, const TextMap& extras, Callback<std::shared_ptr<NetworkAd>>,
              Callback<const ServiceError&> failed) override {
        Note(Format("load an ad for \"{0}\" {1}", unit_id, Json::Write(extras)));
        Answer(failed, ServiceError{kNoAd, "There is no ad"});
    }

private:
    static constexpr int kNoAd = 3;
};

class LocalAnalytics : public Analytics, public StandIn {
public:
    explicit LocalAnalytics(std::string file) : StandIn("analytics"), file_(std::move(file)) {}
    void CheckReady(Callback<bool> then) override {
        Note("check readiness");
        Answer(then, true);
    }
    void SetCollection(bool on) override {
        Note(on ? "collect" : "don't collect");
        collects_ = on;
    }
    void LogEvent(const std::string& name, const TextMap& parameters) override {
        // Events that come while collection is off are dropped, not kept for later: they reach
        // neither the log nor the file.
        if (!collects_)
            return;
        std::string event = Format("{0} {1}", Json::Write(name), Json::Write(parameters));
        Note(event);
        // The first event of a run empties the file and later ones are appended, so a run without
        // events leaves the previous run's lines in place. The file is closed after each event,
        // which hands its line over at once instead of leaving it in a buffer.
        std::ofstream file(file_, is_new_ ? std::ios::trunc : std::ios::app);
        file << Clock::UtcNow().ToIso() << ' ' << event << '\n';
        is_new_ = false;
    }

private:
    std::string file_;
    bool is_new_ = true;  // in each run
    bool collects_ = true;
};

class LocalSocial : public Social, public StandIn {
public:
    explicit LocalSocial(std::string login_file) : StandIn("social"), login_file_(std::move(login_file)) {}
    void Start(Callback<> then) override {
        Note("start");
        // The flag is set in the answer itself, just before `then` runs: IsStarted is false until
        // that frame and already true inside `then`. Answer ties the lambda to this object, so its
        // use of `this` ends with the object.
        Answer(Callback<>([this, then] {
            is_started_ = true;
            then();
        }));
    }
    bool IsStarted() const override { return is_started_; }
    void ActivateApp() override { Note("the app is in use"); }
    void LogEvent(const std::string& name, const std::string& content_id, const std::string& description,
                  const std::string& success) override {
        Note(Format("event {0} ({1}, {2}, {3})", name, content_id, description, success));
    }
    void SetAutomaticEvents(bool on) override { Note(on ? "automatic events on" : "automatic events off"); }
    void SetAdvertiserId(bool on) override { Note(on ? "advertiser id on" : "advertiser id off"); }
    std::string Token() const override {
        std::string member;
        // Read anew on each call, so an edit to the file takes effect while the game runs. Reading
        // stops at white space: "anna test" gives "anna". A missing or empty file gives an empty
        // token, which means that nobody is logged in.
        std::ifstream(login_file_) >> member;
        return member;
    }

private:
    std::string login_file_;  // its first word names who is logged in
    bool is_started_ = false;
};

// Both flows succeed without showing anything, and LaunchFlow doesn't check that a review was
// requested first.
class LocalStoreReview : public StoreReview, public StandIn {
public:
    LocalStoreReview() : StandIn("review") {}
    void RequestFlow(Callback<const MaybeError&> then) override {
        Note("request a review");
        Answer(then, MaybeError());
    }
    void LaunchFlow(Callback<const MaybeError&> then) override {
        Note("launch the review");
        Answer(then, MaybeError());
    }
};

}  // namespace

// Creates new services on each call. The notification center reads its file while it is
// constructed, so the data folder has to be known by then.
Platform LocalPlatform() {
    const std::string& folder = Files::DataFolder();
    return {
        .device = std::make_shared<LocalDevice>(),
        // Beside the data folder: what the server keeps outlives the game's own files.
        .backend = std::make_shared<LocalBackend>(folder + "-backend"),
        .consent = std::make_shared<LocalConsent>(),
        .ads = std::make_shared<LocalAdNetwork>(),
        .analytics = std::make_shared<LocalAnalytics>(folder + "/analytics.txt"),
        .social = std::make_shared<LocalSocial>(folder + "/social_login.txt"),
        .notifications = std::make_shared<LocalNotificationCenter>(folder + "/notifications.json"),
        .review = std::make_shared<LocalStoreReview>(),
    };
}
