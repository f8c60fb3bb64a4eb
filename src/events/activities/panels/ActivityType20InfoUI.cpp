/*
 * Presents a titan's skin with a live model of the titan, and tells the player whether it is won,
 * can be drawn or is sold by traders. ShowActivity finds the row _appearance, which the other
 * steps rely on; ShowAnswer derives the texts and buttons from that row, the activity's record and
 * the bag, and runs again when a refresh message arrives. ShowTitan directs the model viewer into
 * a texture of this panel and OnDisable releases it, with showsTitan_ pairing the two. The cell
 * for the recruiting window opens a tips window about the same activity.
 */
#include "events/activities/panels/ActivityType20InfoUI.h"

#include "city/bag/BagModel.h"
#include "city/buildings/BuildingInfoModel.h"
#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/RawImage.h"
#include "engine/render/Camera.h"
#include "events/activities/centre/ActivityTypeTips.h"
#include "gds/HeroNew.h"
#include "gds/TitanAppearance.h"
#include "hero/roster/DisplayModel.h"
#include "hero/titan/TitanBaseUIInfo.h"
#include "hero/titan/TitanModel.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(ActivityType20InfoUI, activityName, activityDesc, activityTime, DrawCardNumber, ItemInfoDataCell, markGo,
     HadGotten, ToSee, ToDraw, ToTraders, traderPrice, rawImage, GoToSee, GotoDraw, GoToTraders, OnSetMark)
BIND(ActivityButtonInDrawCardCell, Icon, activityName, OnClickTips)

static constexpr float kTitanFadesIn = 0.5f, kSkinTipRoom = 0.8f;
static constexpr int kTitanPixels = 640;

// Makes the model viewer draw into this texture. If `texture` is nothing, the viewer draws onto the screen again.
static void LetViewerDrawInto(const Ref<RenderTexture>& texture) {
    const auto viewer = UIManager::Instance() ? Cast<DisplayModel>(UIManager::GetDisplayModel()) : nullptr;
    if (viewer) viewer->DrawInto(texture);
}

void ActivityType20InfoUI::InitUIData(const Values& parameters) {
    _appearance = nullptr;  // otherwise OnEnable would show the skin of the activity that was chosen before
    ActivityPanel::InitUIData(parameters);
}

void ActivityType20InfoUI::ShowActivity() {
    _appearance = ActivityTitanAppearanceManager::Instance()->GetDataByID(activityInfo->id);
    // Without a row there is nothing to show, and leaving here keeps ShowAnswer and ShowTitan from
    // reading an empty _appearance.
    if (!_appearance) {
        OvrenDebug::LogError(fmt::format("activity {} has no skin", activityInfo->id));
        return Hide();
    }
    OnSetMark();
    activityName->SetText(Word(activityCenter->GetActivityTitle()));
    activityDesc->SetText(Word(activityCenter->GetActivityDesc()));
    ItemInfoDataCell->SetItem(0, ItemInfoEntity::Of(_appearance->GetTitanAppearanceId(), 1));
    // Draws the record at hand first, so the panel has its texts before an answer to the request
    // below.
    ShowAnswer();
    GetActivityInfo();
    ShowTitan();
}

void ActivityType20InfoUI::UpdateDrawCardSkin(const Value& obj) {
    if (obj.Is<Ref<Msg::ActivityInfo>>()) activityInfo = obj.As<Ref<Msg::ActivityInfo>>();
    // The message can arrive while _appearance is empty, between InitUIData and ShowActivity or
    // after a failed lookup, and ShowAnswer needs the row.
    if (_appearance) ShowAnswer();
}

void ActivityType20InfoUI::ShowAnswer() {
    DrawCardNumber->SetText(
        Word(activityInfo->isFinish ? "UI.AlReadyGetReward" : "UI.DrawCardNumber",
             {activityInfo->cuRewardCount, _appearance->GetUpperLimit(),
              OvrenUtils::GetEffectDataForType(_appearance->GetProbability(), EffectDataType::PercentNumber)}));
    // The skin counts as won if the activity is finished or if the item is in the bag, whichever
    // way it came there.
    const bool isWon =
        activityInfo->isFinish || Model<BagModel>()->GetBagInfoForId(_appearance->GetTitanAppearanceId())->count >= 1;
    HadGotten->SetActive(isWon);
    ToSee->SetActive(isWon);
    ToDraw->SetActive(!isWon);
    const auto offer = OfferOfTraders();
    // The traders are offered beside the draw, not instead of it: a player without the skin sees
    // ToDraw in either case, and ToTraders only if there is an offer.
    ToTraders->SetActive(!isWon && offer);
    if (offer) traderPrice->SetText(Word("UI.TradersSellSkin", {offer->GetExchangeItems().at(0).at(1)}));
    ShowTimeLimit(activityTime);
}

void ActivityType20InfoUI::GetActivityInfo() {
    // Lets through at most one request per second. lastTime starts at -1 so that even a first call
    // at time 0 passes: 0 - (-1) is 1, which is not below 1.
    if (Clock::RealTime() - lastTime < 1) return;
    lastTime = Clock::RealTime();
    ActivityPanel::GetActivityInfo();
}

void ActivityType20InfoUI::ShowTitan() {
    // Both ShowActivity and OnEnable come here, and only the first call after an OnDisable sets up
    // the model.
    if (std::exchange(showsTitan_, true)) return;
    UIManager::GetModelObject();  // creates the model viewer if the scene has none
    int& onTrial = Model<TitanModel>()->SetDisplayTitanSkinID;
    // The skin on trial is in the model only while the message below is being sent, and the former
    // value returns right after. The handler of Display_Model therefore has to read it before
    // SendMessage returns. onTrial must stay a reference, or the model would never see the change.
    const int before = std::exchange(onTrial, TitanModel::SkinOfItem(_appearance->GetTitanAppearanceId()));
    OvrenEventManager::SendMessage(EventName::Display_Model,
                                   HeroNewManager::Instance()->GetDataByID(TitanModel::TITANID));
    onTrial = before;
    const auto CameraTexture = MakeRef<RenderTexture>(kTitanPixels, kTitanPixels);
    LetViewerDrawInto(CameraTexture);
    rawImage->SetTexture(CameraTexture);
    // Starts fully transparent, so that the fade to 1 over half a second begins from nothing.
    rawImage->SetColor({1, 1, 1, 0});
    Tweener::Fade(rawImage, 1, kTitanFadesIn);
}

void ActivityType20InfoUI::OnEnable() {
    OvrenEventManager::RegisterMessage(EventName::DrawCardSkinRefesh, this, &ActivityType20InfoUI::UpdateDrawCardSkin);
    // OnDisable removed the titan, so it is built again when the panel comes back. Before
    // ShowActivity has found a row there is no skin to show.
    if (_appearance) ShowTitan();
}

void ActivityType20InfoUI::OnDisable() {
    OvrenEventManager::UnRegisterMessage(EventName::DrawCardSkinRefesh, this,
                                         &ActivityType20InfoUI::UpdateDrawCardSkin);
    // If this panel has shown no titan, the viewer is left alone and no message goes out.
    if (!std::exchange(showsTitan_, false)) return;
    OvrenEventManager::SendMessage(EventName::Destory_Model);
    LetViewerDrawInto(nullptr);
}

void ActivityType20InfoUI::GoToSee() { TitanBaseUIInfo::SeeSkin(_appearance->GetTitanAppearanceId()); }

void ActivityType20InfoUI::GotoDraw() {
    UIManager::CloseUI();
    UIManager::OpenMenuUI(UIName::UI_Gacha);
}

void ActivityType20InfoUI::GoToTraders() {
    const auto offer = OfferOfTraders();
    if (!offer) return ShowAnswer();  // they have left meanwhile
    const int traders = offer->GetActId();
    UIManager::CloseUI();
    UIManager::OpenMenuUI(UIName::UI_Activity, {Model<ActivityModel>()->GroupOf(traders), traders});
}

// Returns the first exchange offer whose first reward is this skin, whose second parameter is a
// ship level that the player has reached, and whose activity the model knows. With an 8 as that
// parameter, a ship of level 7 gets nothing. The search runs anew on each call, so GoToTraders may
// find nothing although ShowAnswer showed the button.
Ref<Ovren::GDS::ActTask> ActivityType20InfoUI::OfferOfTraders() const {
    const int ship = Model<BuildingInfoModel>()->GetShipLevel();
    for (const auto& [id, offer] : ActTaskManager::Instance()->GetAllDataDict())
        if (offer->GetActType() == ActivityType::ExChangeActivity &&
            offer->GetReward().at(0).at(0) == _appearance->GetTitanAppearanceId() &&
            offer->GetParameter().at(1) <= ship && Model<ActivityModel>()->GetActivityInfo(offer->GetActId()))
            return offer;
    return nullptr;
}

void ActivityType20InfoUI::OnSetMark() {
    // Only displays the mark that the model holds; nothing is marked here.
    if (markGo) markGo->SetActive(Model<ActivityModel>()->GetIsMarked(activityInfo->id));
}

void ActivityButtonInDrawCardCell::ChangeData(int /*index*/, const Value& item) {
    info = item.As<Ref<Msg::ActivityInfo>>();
    const auto row = ActivityCenterManager::Instance()->GetDataByID(info->id);
    if (!row) return;
    Icon->SetSprite(
        AssetManager::Instance()->LoadSpriteFromAtlas(row->GetActivityIcon(), AssetManager::Atlas_Activity));
    activityName->SetText(Word(row->GetActivityTitle()));
}

// The tips open beside the rectangle of `go`, and the window receives the record that ChangeData
// stored last.
void ActivityButtonInDrawCardCell::OnClickTips(Handle<SceneObject> go) {
    const auto request = ActivityTipsBase::Beside(*go->Rect(), MaskClickEvent);
    request->BackGroundSizeFix = kSkinTipRoom;
    UIManager::OpenMenuUI(UIName::UI_ActivityTypeInfo, {request, info});
}
