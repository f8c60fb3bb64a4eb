/*
 * Chooses, creates and replaces the notices for march results. A battle result becomes a kind of
 * notice and a sound; the kind is looked up among the registered makers, and the new control gets
 * its object from loopSource under the parent. While there is no parent, one result waits in
 * missed_.
 */
#include "ui/tips/SlideTipManager.h"

#include "core/AudioManager.h"
#include "core/OvrenUtils.h"

namespace {

constexpr int kByPlayer = 1;  // value of `attackType` if the player's march has attacked
enum MarchType { Attack = 0, Scouting = 1, Collecting = 9 };

bool IsMonster(GameDataType type) {
    return type == GameDataType::World_Monster || type == GameDataType::World_Monster_Boss ||
           type == GameDataType::World_GroupBoss || type == GameDataType::World_GroupBoss_Smaller;
}

}  // namespace

std::map<SlideTipType, SlideTipManager::Maker>& SlideTipManager::Kinds() {
    // A static inside the function exists as soon as the first kind registers, whatever the order
    // in which the files' static variables are initialised.
    static std::map<SlideTipType, Maker> kinds;
    return kinds;
}

void SlideTipManager::Init() {
    trans = nullptr;
    preSlide = nullptr;
    missed_ = nullptr;
}

void SlideTipManager::SetParent(Handle<SceneObject> parent) {
    trans = std::move(parent);
    preSlide = nullptr;
    loopSource = CellSource("CityUIMessageExpress_area", 3);
}

void SlideTipManager::ShowSlideTip(const Ref<Msg::PushWorldMarchBattle>& battle) {
    if (!battle) return;
    if (!trans) {
        // A kept attack on the player, with an attackType other than 1, isn't replaced by a later
        // result with attackType 1. In all other cases the newer result wins.
        const bool isLess = missed_ && missed_->attackType != kByPlayer && battle->attackType == kByPlayer;
        if (!isLess) missed_ = battle;
        return;
    }
    const int march = battle->marchType;
    if (march == Scouting) ShowSlideTip(SlideTipType::Scout, {battle});
    if (march == Attack || march == Collecting)
        ShowSlideTip(
            IsMonster(OvrenUtils::GetGameDataTypeById(battle->desType)) ? SlideTipType::Monster : SlideTipType::Battle,
            {battle});
    AudioManager::PlaySfx(march == Scouting ? AudioManager::TipsOpenSound  // a battle's sound would alarm the player
                          : battle->result == 1 ? AudioManager::BattleWon
                                                : AudioManager::BattleLost);
}

// Empties missed_ before the call, so a result is shown once. If there is still no parent, the
// call stores it again.
void SlideTipManager::ShowMissed() { ShowSlideTip(std::exchange(missed_, nullptr)); }

void SlideTipManager::ShowSlideTip(SlideTipType type, const Values& parameters) {
    const auto kind = Kinds().find(type);
    if (!trans || kind == Kinds().end()) return;
    // The old notice must go before the assignment below destroys its control, which the notice
    // calls when tapped.
    if (preSlide) preSlide->CancleSlide();
    preSlide = kind->second();
    if (preSlide->InitSlideTipControl(loopSource, trans)) preSlide->InitData(parameters);
}
