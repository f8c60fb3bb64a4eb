// Stores how far a new player has come in the opening scenes and the tutorial.
#include "gds/GuideType.h"
#include "rules/GuideId.h"
#include "server/host/Handler.h"

namespace server {
namespace {

constexpr int kTutorialIsOver = -1;

const std::vector<int32_t>& StepsOf(GuideId::Id guide) {
    return GuideTypeManager::Instance()->GetDataByID(guide)->GetStepGroup();
}

}  // namespace

// Skips the tutorial if a developer has chosen that on the login screen.
static const OnLogin withoutTutorial([](Player& player, const Msg::Login& login) {
    if (!login.fte) player.Get<Msg::PlayerInfo>().fteStep = kTutorialIsOver;
});

static const Handler onSaveFrontFteStep([](Player& player, const Msg::SaveFrontFteStep& request) {
    Require(std::ranges::count(StepsOf(GuideId::Opening), request.strpId) > 0, "ErrorCode_NoSuchThing");
    player.Get<Msg::PlayerInfo>().frontFteStep = request.strpId;
});

// Stores the step that the player has reached in the tutorial. Clients also report the steps of other guides; these are
// ignored.
static const Handler onGuideStep([](Player& player, const Msg::GuideStep& request) {
    int32_t& reached = player.Get<Msg::PlayerInfo>().fteStep;
    const auto& steps = StepsOf(GuideId::Tutorial);
    if (reached == kTutorialIsOver || std::ranges::count(steps, request.guideId) == 0) return;
    reached = request.guideId == steps.back() ? kTutorialIsOver : request.guideId;
});

}  // namespace server
