#pragma once
#include <typeindex>

#include "net/BaseModel.h"

// The client's models, one of each class. They are found by class or by the name of the class.
class ModelManager {
public:
    static ModelManager& GetInstance();

    void RegisterModel(Ref<BaseModel> model);
    // Returns the model of the class `T`, or nothing if none is registered.
    template <class T>
    Ref<T> GetModel() const {
        const auto found = byType_.find(typeid(T));
        return found == byType_.end() ? nullptr : Ref<T>(found->second, static_cast<T*>(found->second.Get()));
    }
    Ref<BaseModel> GetModelForName(const std::string& name) const;

    // Registers a callback that is called after each change of the model with this class name. Before InitFinish the
    // model need not exist yet.
    void AddDataNotify(const std::string& modelName, BaseModel::UpdataDataNotify notify);
    void RemoveDataNotifyToModel(const std::string& modelName, const BaseModel::UpdataDataNotify& notify);

    // Call it when all models are registered. Each model then registers for the pushes that it needs, in the order in
    // which the models were registered.
    void InitFinish();
    void OnTables();         // call it when the tables of a login are loaded; each model then reads those that it needs
    void UnRegisterModel();  // removes all models

private:
    struct EarlyNotify {
        std::string modelName;
        BaseModel::UpdataDataNotify notify;
    };

    std::vector<Ref<BaseModel>> mModelDict;
    std::unordered_map<std::type_index, Ref<BaseModel>> byType_;
    std::vector<EarlyNotify> dataNotifies;
    bool mInitServicesFinish = false;
};

// Returns the model of the class `T`: Model<BagModel>()->GetCount(id). If none is registered, using the result throws
// NullReference.
template <class T>
Ref<T> Model() {
    return ModelManager::GetInstance().GetModel<T>();
}
