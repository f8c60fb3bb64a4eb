#pragma once
#include "net/OvrenNetworkManager.h"

// Base class of the client's models. Each model holds one kind of the player's data, for example the bag. Responses and
// pushes from the server change the data; the model then notifies the screens that show it.
class BaseModel : public Object {
public:
    using UpdataDataNotify = Delegate<void()>;
    using UpdataDataTipNotify = Delegate<void(int)>;

    // Override it to register for the server's pushes that the model needs: call RegisterWebSocketHandler for each.
    virtual void InitAddServerMsgHandler() {}
    // Override it to read values from the tables, which are loaded again at each login. A model must not keep rows of
    // earlier tables.
    virtual void OnTables() {}
    // Returns the value called `name`, so that a window's texts can show it by this name.
    virtual Value GetValueForName(const std::string& /*name*/) const { return ""; }
    // Returns the value of the field `name` in the message `sourceObj`; an empty text if there is none.
    static Value GetValueFromProperty(std::string_view name, const Value& sourceObj);

    void RegisterDataNotify(UpdataDataNotify notify) { dataNotifies.Add(std::move(notify)); }
    void UnRegisterDataNotify(const UpdataDataNotify& notify) { dataNotifies.Remove(notify); }
    void RegisterTipNotify(UpdataDataTipNotify notify) { tipNotifies.Add(std::move(notify)); }
    void UnRegisterTipNotify(const UpdataDataTipNotify& notify) { tipNotifies.Remove(notify); }

    // Notifies the screens that show the data, and updates the badges that call attention to it.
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
