#include "city/bag/BuffModel.h"

#include "city/screen/EffectModel.h"
#include "city/tech/TechModel.h"
#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "gds/PlayerActiveSkill.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"

std::string BuffOrSkillData::GetName() const {
    if (buffType == Kind::Buff)
        return LocalizationMgr::GetTextForKey(BuffStateManager::Instance()->GetDataByID(BuffId)->GetName());
    const auto skill = PlayerActiveSkillManager::Instance()->GetDataByID(BuffId);
    return LocalizationMgr::GetTextForKey(skill->GetPlayerActiveSkillName());
}

void BuffOrSkillData::SetSprite(const Handle<Image>& image) const {
    const auto assets = AssetManager::Instance();
    if (buffType == Kind::Buff)
        image->SetSprite(assets->LoadSpriteFromAtlas(BuffStateManager::Instance()->GetDataByID(BuffId)->GetIcon(),
                                                     AssetManager::Atlas_Item));
    else
        image->SetSprite(assets->LoadSpriteFromAtlas(
            PlayerActiveSkillManager::Instance()->GetDataByID(BuffId)->GetIcon(), AssetManager::Atlas_SkillIcon));
}

void BuffModel::InitAddServerMsgHandler() { RegisterWebSocketHandler(&BuffModel::ReceiveBuffDatas); }

void BuffModel::ReceiveBuffDatas(const Msg::BuffList& list) {
    buffDict = {};
    for (const auto& buff : list.buffList) buffDict.Set(buff->buffId, buff);
    OvrenEventManager::SendMessage(EventName::ChangeBuff);
}

Ref<Msg::Buff> BuffModel::GetBuffForId(int buffId) const {
    const auto* buff = buffDict.Find(buffId);
    return buff ? *buff : nullptr;
}

bool BuffModel::IsBuffExist(int buffId) const {
    const auto buff = GetBuffForId(buffId);
    return buff && buff->endTime >= OvrenUtils::GetCurrentSeverTime();
}

std::vector<BuffModel::Running> BuffModel::GetAllOpenBuff() const {
    using Kind = BuffOrSkillData::Kind;
    const int64_t now = OvrenUtils::GetCurrentSeverTime();
    std::vector<Running> running;
    const auto add = [&](Kind kind, int id, int start, int end) {
        if (start <= now && now < end) running.push_back(MakeRef(BuffOrSkillData{kind, id, start, end}));
    };
    for (const auto& [id, buff] : buffDict)
        if (BuffStateManager::Instance()->GetDataByID(id)) add(Kind::Buff, id, buff->startTime, buff->endTime);
    for (const auto& [id, skill] : PlayerActiveSkillManager::Instance()->GetAllDataDict()) {
        const auto [state, left] = Model<TechModel>()->GetActiveSkillCd(id);
        const int end = static_cast<int>(now) + left;
        if (state == TechModel::SkillState::InEffect) add(Kind::Skill, id, end - skill->GetLastTime(), end);
    }
    std::ranges::stable_sort(running, std::greater(), [](const Running& each) { return each->StartTime; });
    return running;
}

void BuffModel::InitBuffStateData() {
    buffStates.Sort(BuffStateManager::Instance()->GetAllDataDict(), &Ovren::GDS::BuffState::GetBuffType);
}

std::vector<BuffModel::Row> BuffModel::GetBuffListForBuffType(BuffStateType type) const {
    return buffStates.Of(static_cast<int>(type));
}

std::string BuffModel::TextOf(const Ovren::GDS::BuffState& buff, const std::string& key) {
    return Word(key, EffectModel::GetEffectTexts(buff.GetEffect()));
}

std::string BuffModel::TextOfItem(int itemId) {
    for (const auto& [id, buff] : BuffStateManager::Instance()->GetAllDataDict())
        if (std::ranges::count(buff->GetCanUseItem(), itemId) > 0) return TextOf(*buff, buff->GetDes());
    return "";
}
