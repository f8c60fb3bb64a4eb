#include "city/bag/ItemInfoEntity.h"
#include "core/AudioManager.h"
#include "core/EventName.h"
#include "core/OvrenEventManager.h"
#include "gds/TitanEquipment.h"
#include "hero/titan/TitanModel.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kBestPlainQuality = 3;
constexpr int kLevelsBetweenPieces = 5;

// Returns an entry of the list by its number, which counts from 1, such as a part or quality; an empty text for any
// other number.
std::string EntryOf(int number, std::initializer_list<const char*> entries) {
    return number >= 1 && number <= std::ssize(entries) ? entries.begin()[number - 1] : "";
}

std::string NameOf(int number, std::initializer_list<const char*> keys) {
    const std::string key = EntryOf(number, keys);
    return key.empty() ? key : Word(key);
}

}  // namespace

void TitanModel::UpdateTitanEquip(const Msg::GetTitanEquip& news) { UpateTitanEquipment(news.equip, /*IsInit=*/false); }

void TitanModel::ForgetEquipment(const Msg::TitanInfo& titan) {
    const auto isGone = [&](int64_t id) {
        return std::ranges::none_of(titan.Equips, [id](const auto& piece) { return piece->id == id; });
    };
    for (Piece& worn : titanPutEquipment)
        if (worn && isGone(worn->EquipMsg->id)) worn = nullptr;
    std::erase_if(equipmentDic, [&](const auto& piece) { return isGone(piece.first); });
    CheckNewPart();
}

void TitanModel::UpateTitanEquipment(const Ref<Msg::TitanEquipData>& equipment, bool IsInit) {
    if (!equipment) return;
    const int64_t id = equipment->id;
    Piece piece = GetTitanEquipment(id);
    const auto row = piece ? piece->EquipData : TitanEquipmentManager::Instance()->GetDataByID(equipment->tempId);
    if (!row) return;
    const bool wasWorn = piece && piece->EquipMsg->isUse;
    int64_t& mark = newTitanEquip.at(row->GetPart());
    if (piece) {
        piece->EquipMsg = equipment;
        if (equipment->isUse && mark == id) mark = 0;
    } else {
        equipmentDic[id] = piece = MakeRef(TitanEquipmentData{!IsInit, row, equipment});
        if (!IsInit) mark = id;
    }
    if (wasWorn == equipment->isUse) return OvrenEventManager::SendMessage(EventName::UpdateTitanEquipmentAttr, id);
    // If the player replaces a worn piece, there is a push for each of the two pieces. The one about the new piece may
    // arrive first; the one about the old piece then must not empty the slot.
    Piece& slot = titanPutEquipment.at(row->GetPart());
    if (equipment->isUse)
        slot = piece;
    else if (slot == piece)
        slot = nullptr;
    OvrenEventManager::SendMessage(EventName::UpdateTitanEquipment, id);
}

TitanModel::Piece TitanModel::GetTitanEquipment(int64_t id) const {
    const auto piece = equipmentDic.find(id);
    return piece == equipmentDic.end() ? nullptr : piece->second;
}

std::vector<TitanModel::Piece> TitanModel::GetEquipments(int type) const {
    std::vector<Piece> pieces;
    for (const auto& [id, piece] : equipmentDic)
        if (type == 0 || piece->EquipData->GetPart() == type) pieces.push_back(piece);
    std::ranges::stable_sort(pieces, {}, [](const Piece& piece) {
        const auto& row = *piece->EquipData;
        return std::tuple(!piece->EquipMsg->isUse, row.GetLevel(), -row.GetQuality(), row.GetId());
    });
    return pieces;
}

void TitanModel::PutTitanEquipment(int64_t equipid) {
    SendOrder(Msg::UseTitanEquip{.id = equipid}, [] { AudioManager::PlayFrequent("gear_put_on"); });
}

void TitanModel::RefreshTitanEquipment(int64_t equipId) {
    SendOrder(Msg::RefreshTitanEffect{.id = equipId}, [] { UIManager::ShowNoticeByLangueKey("TitanQualityTips010"); });
}

// ---- Taking pieces apart ----

void TitanModel::DecompseTitanEquipment(const Ids& ids, bool onSingle) {
    if (!CheckHightQuality(ids)) return SureToDecomposeTitanEquipment(ids);
    ShowDecompseEquipTips([ids] { Model<TitanModel>()->SureToDecomposeTitanEquipment(ids); },
                          [onSingle] {
                              if (!onSingle) EndChoosing();
                          });
}

bool TitanModel::CheckHightQuality(const Ids& ids) const {
    return std::ranges::any_of(ids, [this](int64_t id) {
        const Piece piece = GetTitanEquipment(id);
        return piece && piece->EquipData->GetQuality() > kBestPlainQuality;
    });
}

void TitanModel::ShowDecompseEquipTips(Action confirm, Action cancel) {
    UIManager::OpenConfirmPopupWithTwoButtonUi({Word("UI.TitanEquipDecompseTips")}, std::move(confirm),
                                               std::move(cancel));
}

void TitanModel::SureToDecomposeTitanEquipment(const Ids& ids) {
    SendOrder(Msg::TitanEquipSplit{.id = ids}, [ids] { Model<TitanModel>()->DecomposeSuc(ids); });
}

void TitanModel::DecomposeSuc(const Ids& ids) {
    UIManager::OpenRewardsTips(GetResidue(ids));
    for (const int64_t id : ids)
        if (const Piece piece = GetTitanEquipment(id); piece && !piece->EquipMsg->isUse) equipmentDic.erase(id);
    CheckNewPart();
    OvrenEventManager::SendMessage(EventName::UpdataTitanEquipList);
}

void TitanModel::CheckNewPart() {
    for (int64_t& id : newTitanEquip)
        if (!equipmentDic.contains(id)) id = 0;
}

std::vector<Ref<ItemInfoEntity>> TitanModel::GetResidue(const Ids& ids) const {
    std::vector<Ref<ItemInfoEntity>> items;
    for (const int64_t id : ids)
        if (const Piece piece = GetTitanEquipment(id))
            items = ItemInfoEntity::Joined(items, ItemInfoEntity::OfPairs(piece->EquipData->GetPulverizeResidual()));
    return items;
}

void TitanModel::SetDecomposeChoose(int64_t id, bool IsChoose) {
    if (!IsChoose)
        std::erase(decomposeChooseDic, id);
    else if (!GetDecomposeChoose(id))
        decomposeChooseDic.push_back(id);
}

void TitanModel::QuickSetDecompose(int type, const std::vector<int>& quality, const std::vector<int>& lev) {
    for (const Piece& piece : GetEquipments(type)) {
        const auto& row = *piece->EquipData;
        const auto isItsLevel = [&](int place) { return row.GetLevel() == std::max(1, place * kLevelsBetweenPieces); };
        if (!piece->EquipMsg->isUse && std::ranges::count(quality, row.GetQuality() - 1) > 0 &&
            std::ranges::any_of(lev, isItsLevel))
            SetDecomposeChoose(piece->EquipMsg->id, true);
    }
}

void TitanModel::EndChoosing() {
    OvrenEventManager::SendMessage(EventName::QuickSelectEquipment, MakeRef<QuickSelect>());
}

// ---- Marks and names ----

void TitanModel::RemoveNewState(int64_t id) {
    if (const Piece piece = GetTitanEquipment(id)) piece->IsNew = false;
}

void TitanModel::RemoveAllNew() {
    for (const auto& [id, piece] : equipmentDic) piece->IsNew = false;
}

std::string TitanModel::GetEquipType(int quality) {
    return NameOf(quality, {"TitanQualityUI002", "TitanQualityUI003", "TitanQualityUI004", "TitanQualityUI005",
                            "TitanQualityUI006"});
}

std::string TitanModel::GetEquipTypeColor(int quality) { return Word("TitanQualityUI001", {GetEquipType(quality)}); }

std::string TitanModel::GetEquipAttrTypeColor(int quality, const std::string& pattern) {
    if (quality == 0 || quality == 1) return pattern;
    const std::string color = EntryOf(quality, {"", "#73B464", "#64AAB4", "#A664B4", "#D17C48"});
    return color.empty() ? "" : fmt::format("<color={}>{}</color>", color, pattern);
}

std::string TitanModel::GetEquipPart(int part) {
    return NameOf(part, {"UI.Weapon", "UI.Flag", "UI.PlasmaShield", "UI.PowerFurnace"});
}

std::string TitanModel::GetDefaultIcon(int part) {
    return EntryOf(part, {"TitanGear001", "TitanGear004", "TitanGear002", "TitanGear003"});
}
