// The limits of the ads as they stand in the content: where a designer starts who wants the server to send others.
#include "engine/scene/scene_object.h"
#include "scenes/services/ads.h"
#include "services/ads/ads_manager.h"
#include "workshop/workbench.h"

namespace {

bool ShowAdSettings(Call& call) {
    Workbench bench(call);
    SceneObject& app = SceneObject::New("App");
    app.SetActive(false);  // so that no service starts
    AddAdNetwork(app);
    call.out << app.GetBelow<AdsManager>(true)->OutputAdSettingsJson() << "\n";
    return bench.is_in_order();
}

const Command ads("ads", "prints the ads' limits in the form of the server's title data", {kContentOption},
                  ShowAdSettings);

}  // namespace
