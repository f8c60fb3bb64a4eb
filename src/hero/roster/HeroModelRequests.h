#pragma once
// How the files of HeroModel ask the server.
#include "core/OvrenUtils.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"

template <Msg::Message Request>
void HeroModel::AskOnce(std::string_view route, const Request& request, Agreed agreed) {
    unanswered.Ask(this, route, request, [agreed](const Msg::Result& answer) {
        answer.errorCode == 0 ? agreed(answer) : OvrenUtils::ErrorCodeShow(answer.errorCode);
    });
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
