#include "net/ModelManager.h"

#include "core/OvrenDebug.h"

ModelManager& ModelManager::GetInstance() {
    static ModelManager instance;
    return instance;
}

void ModelManager::RegisterModel(Ref<BaseModel> model) {
    if (!byType_.emplace(typeid(*model), model).second) return OvrenDebug::LogError("register model id is existed....");
    mModelDict.push_back(std::move(model));
}

Ref<BaseModel> ModelManager::GetModelForName(const std::string& name) const {
    for (const auto& model : mModelDict)
        if (ReadableName(typeid(*model)) == name) return model;
    return nullptr;
}

void ModelManager::AddDataNotify(const std::string& modelName, BaseModel::UpdataDataNotify notify) {
    if (!mInitServicesFinish)
        dataNotifies.push_back({modelName, std::move(notify)});
    else if (const auto model = GetModelForName(modelName))
        model->RegisterDataNotify(std::move(notify));
}

void ModelManager::RemoveDataNotifyToModel(const std::string& modelName, const BaseModel::UpdataDataNotify& notify) {
    if (const auto model = GetModelForName(modelName)) model->UnRegisterDataNotify(notify);
    std::erase_if(dataNotifies,
                  [&](const EarlyNotify& early) { return early.modelName == modelName && early.notify == notify; });
}

void ModelManager::InitFinish() {
    mInitServicesFinish = true;
    for (EarlyNotify& early : std::exchange(dataNotifies, {})) AddDataNotify(early.modelName, std::move(early.notify));
    for (size_t i = 0; i < mModelDict.size(); ++i) {
        const Ref<BaseModel> model = mModelDict[i];
        if (!Guarded(*model, "InitAddServerMsgHandler", [&] { model->InitAddServerMsgHandler(); })) return;
    }
}

void ModelManager::OnTables() {
    for (const auto& model : mModelDict) model->OnTables();
}

void ModelManager::UnRegisterModel() {
    mModelDict.clear();
    byType_.clear();
    dataNotifies.clear();
    if (const auto network = OvrenNetworkManager::Instance()) network->ClearHandler();
}
