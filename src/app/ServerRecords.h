#pragma once
#include <tuple>

#include "net/BaseModel.h"

// A model that only keeps what the server sends, the newest record of each kind:
//
//     Model<NoticeModel>()->Get<Msg::NoticeList>()
//
// A part of the game that wants more of its model gives it a file of its own.
template <Msg::Message... Records>
class RecordsModel : public BaseModel {
public:
    template <class Record>
    const Ref<Record>& Get() const {
        return std::get<Ref<Record>>(records_);  // nothing until it has come
    }
    void InitAddServerMsgHandler() override {
        (RegisterWebSocketHandler(&RecordsModel::template Receive<Records>), ...);
    }

private:
    template <class Record>
    void Receive(const Ref<Record>& record) {
        std::get<Ref<Record>>(records_) = record;
        NotifyUI();
    }
    std::tuple<Ref<Records>...> records_;
};

// ---- The world map
class PlanetBattleModel : public RecordsModel<> {};
