#pragma once
#include "alliance/members/AllianceModel.h"
#include "net/AskOnce.h"
#include "net/ModelManager.h"

// AskOnce for whatever the player does in his alliance.
template <Msg::Message Request>
void AskAlliance(std::string_view route, const Request& request, Delegate<void()> done = {},
                 Delegate<void()> refused = {}) {
    const auto model = Model<AllianceModel>();
    AskOnce(model->Unanswered, model.Get(), route, request, std::move(done), std::move(refused));
}
