#pragma once
// How the files of HeroModel ask the server.
#include "hero/roster/HeroModel.h"
#include "net/ServerRequests.h"

// Afterwards the hall may have something else to offer.
template <Msg::Message Request>
void HeroModel::AskInHall(std::string_view route, const Request& request, Agreed agreed, Action refused) {
    SendUnlessPending(route, request, {this, [=, this](const Msg::Result& answer) {
                                           if (answer.errorCode != 0) {
                                               OvrenUtils::ErrorCodeShow(answer.errorCode);
                                               return refused();
                                           }
                                           agreed(answer);
                                           ShowTispOnBuild();
                                       }});
}
