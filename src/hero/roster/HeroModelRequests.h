#pragma once
// How the files of HeroModel ask the server.
#include "core/OvrenUtils.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "net/OvrenNetworkManager.h"

template <Msg::Message Request>
void HeroModel::AskOnce(std::string_view route, const Request& request, Agreed agreed) {
    std::string asked;
    Msg::WriteTo(asked, request);
    asked += route;
    if (!unanswered.insert(asked).second) return;
    const Agreed answered{this, [this, asked, agreed](const Msg::Result& answer) {
                              unanswered.erase(asked);
                              answer.errorCode == 0 ? agreed(answer) : OvrenUtils::ErrorCodeShow(answer.errorCode);
                          }};
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        route, request, [answered](const Msg::Result& answer) { answered(answer); }, /*isBlock=*/true);
}

template <Msg::Message Request>
void HeroModel::AskToGrow(std::string_view route, const Request& request, Action agreed) {
    AskOnce(route, request, [agreed](const Msg::Result&) { agreed(); });
}

// Afterwards the hall may have something else to offer.
template <Msg::Message Request>
void HeroModel::AskInHall(std::string_view route, const Request& request, Agreed agreed) {
    AskOnce(route, request, {this, [this, agreed](const Msg::Result& answer) {
                                 agreed(answer);
                                 ShowTispOnBuild();
                             }});
}
