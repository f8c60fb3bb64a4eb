/*
 * Shows one model under `parent` for the node in a display message: the node's type picks a table,
 * the row there names the asset, and Place instantiates it on the "Unit" layer. A monster's
 * template loads at once, while a deposit's arrives later through a callback. DestroyModel raises
 * `request_`, which lets that callback notice that its request has been replaced or cancelled.
 */
#include "world/map/entities/DisplayUIModel.h"

#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "engine/Layers.h"
#include "gds/CollectPoint.h"
#include "gds/MapModelConfig.h"
#include "gds/Monster.h"

BIND(DisplayUIModel, parent)

static constexpr int kTriesToLoad = 3;

void DisplayUIModel::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::Display_Model, this, &DisplayUIModel::InitStarModel);
    OvrenEventManager::RegisterMessage(EventName::Destory_Model, this, &DisplayUIModel::DestroyModel);
}

void DisplayUIModel::InitStarModel(const Value& payload) {
    if (!payload.Is<Ref<Msg::WorldNodeData>>()) return;
    const auto node = payload.As<Ref<Msg::WorldNodeData>>();
    // Runs before the kind is known, so a node of another kind or without a row leaves the window
    // empty. It must also precede LoadDeposit, which captures the raised `request_`.
    DestroyModel();

    const GameDataType kind = OvrenUtils::GetGameDataTypeById(node->type);
    if (kind == GameDataType::Resource) {
        const auto deposit = CollectPointManager::Instance()->GetDataByID(node->cid);
        if (!deposit) return OvrenDebug::Log(fmt::format("Resource  model not exist:{}", node->cid));
        LoadDeposit(deposit->GetModel(), kTriesToLoad);
    } else if (kind == GameDataType::World_Monster) {
        const auto monster = MonsterManager::Instance()->GetDataByID(node->cid);
        if (!monster) return OvrenDebug::Log(fmt::format("World_Monster  model not exist:{}", node->cid));
        const auto look = MapModelConfigManager::Instance()->GetDataByID(monster->GetMapModel());
        if (!look) return;
        if (const auto model = AssetManager::Instance()->LoadPrefab(look->GetModel(), AssetManager::Art_ShipNPC_Path))
            Place(*model);
    }
}

void DisplayUIModel::LoadDeposit(const std::string& model, int triesLeft) {
    const auto loaded = [this, model, triesLeft, request = request_](Ref<Template> found) {
        // Without this test, a slow load could add a second model beside a newer one, or show one
        // after the window was cleared.
        if (request != request_) return;
        if (found) return Place(*found);
        // With 3 tries, loads run with `triesLeft` 3, 2 and 1; a failure at 1 ends the attempts
        // without a model.
        if (triesLeft > 1) LoadDeposit(model, triesLeft - 1);
    };
    AssetManager::Instance()->LoadPrefabAsync({this, loaded}, model, AssetManager::Art_WorldResource_Path);
}

void DisplayUIModel::Place(const Template& model) {
    modelGo = model.Instantiate(parent);
    ChangeLayerForObject(Layers::Find("Unit"));
}

void DisplayUIModel::DestroyModel() {
    ++request_;
    if (modelGo) modelGo->DestroyNow();
}

void DisplayUIModel::ChangeLayerForObject(int layer) {
    if (modelGo) modelGo->SetLayer(layer, /*childrenToo=*/true);
}
