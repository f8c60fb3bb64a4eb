#pragma once
#include <string>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "net/BaseModel.h"

// All models, one of each class. They are found by class or by name.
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

    // Listens to a model by name. Before InitFinish the model need not exist yet.
    void AddDataNotify(const std::string& modelName, BaseModel::UpdataDataNotify notify);
    void RemoveDataNotifyToModel(const std::string& modelName, const BaseModel::UpdataDataNotify& notify);

    // Called when all models are registered. Each model then registers for its pushes, in the order of registration.
    void InitFinish();
    void OnTables();         // call when the newest tables are loaded; each model then reads its part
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

// Returns the model of the class `T`: Model<BagModel>()->GetCount(id). If it isn't registered, using the result throws
// NullReference.
template <class T>
Ref<T> Model() {
    return ModelManager::GetInstance().GetModel<T>();
}
