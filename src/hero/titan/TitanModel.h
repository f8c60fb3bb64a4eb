#pragma once
#include "city/bag/ItemInfoEntity.h"
#include "core/OvrenUtils.h"
#include "engine/OrderedMap.h"
#include "gds/TitanAppearance.h"
#include "gds/TitanEquipment.h"
#include "gds/TitanLevelUp.h"
#include "msg/common.h"
#include "msg/titan.h"
#include "net/BaseModel.h"
#include "rules/HeroValues.h"
#include "ui/tips/Tiptip.h"

class TitanSkin;
namespace engine {
class Image;
}

enum class EquipmentType : int32_t { All = 0, LeftHand = 1, RightHand = 2, Armor = 3, NuclearPower = 4 };

// A piece of the titan's equipment that the player holds.
struct TitanEquipmentData {
    bool IsNew = false;  // he has not looked at it yet
    Ref<Ovren::GDS::TitanEquipment> EquipData;
    Ref<Msg::TitanEquipData> EquipMsg;
};

// What EventName::QuickSelectEquipment carries: the places of the toggles that are on. Without lists, choosing ends.
struct QuickSelect {
    std::optional<std::vector<int>> levIndex, typeIndex;
};

// The player's one titan: level, energy, skins and equipment. Requests only ask; all changes come by pushes.
class TitanModel : public BaseModel {
public:
    static constexpr int TITANID = HeroValues::kTitan;
    using Level = Ref<Ovren::GDS::TitanLevelUp>;
    using Piece = Ref<TitanEquipmentData>;
    using Ids = std::vector<int64_t>;
    using Effects = OrderedMap<int32_t, int32_t>;
    using Lines = std::vector<TipTipString>;
    using Action = Delegate<void()>;

    // ---- He himself (TitanModel.cpp)

    const Ref<Msg::TitanInfo>& TitanData() const { return titanData; }  // nothing until it has come
    bool TitanIsOpen() const { return titanData && titanData->level != 0; }
    int GetTitanCurEnergy() const { return titanData ? titanData->energy : 0; }
    int MaxEnergy() const { return maxEnergy; }
    static int TitanEnergyRefreshTime();  // seconds for a point
    int64_t GetTitanPower() const { return titanData ? titanData->power : 0; }
    Level GetLevelRow(int above = 0) const;  // nothing without a record, or beyond the table
    static void ShowIcon(const Handle<Image>& image);

    Effects GetTitanEquipAttr() const;                                            // of all that he wears
    Effects GetTitanInfoAttr() const;                                             // and of his level as well
    static Lines TitanAttr(const Level& levelUp, const Level& nextLevUp);         // one level beside the next
    static Lines TitanLevelUpAttr(const Level& levelUp, const Level& nextLevUp);  // what is gained between them
    Lines GetLevelLines() const;                                                  // his level, and what it gives

    void OnLevelUp(int id, int count);
    void OnLevelUp(const std::vector<ItemInfoEntity>& entities);

    // ---- Skins

    int GetCurTitanSkin() const {
        return CurTitanSkin == 0 || CurTitanSkin == kNoSkin ? TitanDefaultSkin() : CurTitanSkin;
    }
    int TitanDefaultSkin() const;
    Ref<Ovren::GDS::TitanAppearance> GetCurTitanSkinData() const;
    Ref<Ovren::GDS::TitanAppearance> GetDisplayTitanSkinData() const;  // the one on trial, or else the worn one
    Ref<TitanSkin> GetTitanSkin(int id) const;
    int GetActiveTime(int id) const;
    void UpdateTitanSkins(int id);
    void UpdateAllTitanSkins();
    void OnChangeTitanSkin(int id);
    static void ShowModel();  // behind the windows

    static constexpr int kNoSkin = -1;
    int SetDisplayTitanSkinID = kNoSkin;
    std::map<int, Ref<TitanSkin>> TitanSkins;

    // ---- Equipment (TitanModelEquipment.cpp). Parts count from 1; 0 stands for all of them.

    static constexpr int kParts = static_cast<int>(EquipmentType::NuclearPower);
    Piece GetTitanEquipment(int64_t id) const;
    std::vector<Piece> GetEquipments(int type) const;
    void PutTitanEquipment(int64_t equipid);  // or takes it off
    void RefreshTitanEquipment(int64_t equipId);
    std::array<Piece, kParts + 1> titanPutEquipment;

    void DecompseTitanEquipment(const Ids& ids, bool onSingle);  // asks first about precious pieces
    bool CheckHightQuality(const Ids& ids) const;
    static void ShowDecompseEquipTips(Action confirm, Action cancel);
    void SureToDecomposeTitanEquipment(const Ids& ids);
    std::vector<Ref<ItemInfoEntity>> GetResidue(const Ids& ids) const;  // what is left of them then

    void SetDecomposeChoose(int64_t id, bool IsChoose);
    bool GetDecomposeChoose(int64_t id) const { return std::ranges::count(decomposeChooseDic, id) > 0; }
    bool IsHasDecomposedChoose() const { return !decomposeChooseDic.empty(); }
    const Ids& GetChosen() const { return decomposeChooseDic; }
    void ClearAllSelect() { decomposeChooseDic.clear(); }
    void QuickSetDecompose(int type, const std::vector<int>& quality, const std::vector<int>& lev);
    static void EndChoosing();  // tells the equipment window to
    bool ShowDecomposeChoose = false, NotComfirDecompose = false;

    bool IsEquipPartNew(int part) const { return newTitanEquip.at(part) != 0; }
    void ClearAllEquipPart() { newTitanEquip = {}; }
    void RemoveNewState(int64_t id);
    void RemoveAllNew();

    static std::string GetEquipType(int quality);
    static std::string GetEquipTypeColor(int quality);
    static std::string GetEquipAttrTypeColor(int quality, const std::string& pattern);
    static std::string GetEquipPart(int part);
    static std::string GetDefaultIcon(int part);

    void InitAddServerMsgHandler() override;

private:
    void InitTitanInfo(const Ref<Msg::TitanInfo>& info);
    void UpdateTitanInfo(const Msg::UpdateTitanData& news);
    void UpdateTitanEquip(const Msg::GetTitanEquip& news);
    void UpdatePower(const Msg::UpdateTitanPower& news);
    void UpdateEnergy(const Msg::UpdateTitanEnergy& news);
    void ResetMaxEnergy();
    void InitTitanSkins();
    void InitTitanSkinData(const Msg::TitanInfo& titan);
    void TitanSkinChange(int curSkinID);
    static void ChangeCityModel();
    void ForgetEquipment(const Msg::TitanInfo& titan);  // what he no longer has
    void UpateTitanEquipment(const Ref<Msg::TitanEquipData>& equipment, bool IsInit);
    void DecomposeSuc(const Ids& ids);
    void CheckNewPart();

    Ref<Msg::TitanInfo> titanData;
    int maxEnergy = 0;
    int CurTitanSkin = kNoSkin;
    mutable int defaultSkin = kNoSkin;
    std::map<int64_t, Piece> equipmentDic;
    Ids decomposeChooseDic;
    std::array<int64_t, kParts + 1> newTitanEquip{};  // the newest piece of each part that he has not seen
};
