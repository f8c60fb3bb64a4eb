#pragma once
#include "net/OvrenNetworkManager.h"

// What the client knows of one part of the player's game. It is filled by the server's answers and pushes,
// and tells the screens that show it about every change.
class BaseModel : public Object {
public:
    using UpdataDataNotify = Delegate<void()>;
    using UpdataDataTipNotify = Delegate<void(int)>;

    // Binds the pushes that this model lives on, each with RegisterWebSocketHandler.
    virtual void InitAddServerMsgHandler() = 0;
    // The tables are those of this login; no earlier ones may be kept.
    virtual void OnTables() {}
    // What a text that is bound to this model shows under a name.
    virtual Value GetValueForName(const std::string& /*name*/) const { return ""; }
    // The field of that name of a message that the model holds; an empty text when it has none.
    static Value GetValueFromProperty(std::string_view name, const Value& sourceObj);

    void RegisterDataNotify(UpdataDataNotify notify) { dataNotifies.Add(std::move(notify)); }
    void UnRegisterDataNotify(const UpdataDataNotify& notify) { dataNotifies.Remove(notify); }
    void RegisterTipNotify(UpdataDataTipNotify notify) { tipNotifies.Add(std::move(notify)); }
    void UnRegisterTipNotify(const UpdataDataTipNotify& notify) { tipNotifies.Remove(notify); }

    // Tells the screens that the data has changed; the badges follow.
    void NotifyUI() {
        dataNotifies();
        Remind();
    }
    void NotifyUITip(int tipCount) { tipNotifies(tipCount); }

protected:
    virtual void Remind() {}

    template <class Model, class Argument>
    void RegisterWebSocketHandler(void (Model::*operation)(Argument)) {
        OvrenNetworkManager::Instance()->AddWebSocketHandler(static_cast<Model*>(this), operation);
    }

private:
    Signal<> dataNotifies;
    Signal<int> tipNotifies;
};
