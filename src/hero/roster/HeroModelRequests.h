#pragma once
// The function with which the files of HeroModel send requests for the heroes' hall.
#include "hero/roster/HeroModel.h"
#include "net/ServerRequests.h"

// Sends a request of the heroes' hall. If the server agrees, calls `agreed` and refreshes the hall's bubble. Otherwise
// shows the error and calls `refused`.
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
