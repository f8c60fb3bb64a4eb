/*
 * Raises the strength of a distortion from 0 to ChangeDisort and lowers it again, then hides the
 * object. The strength is kept in the image's material, so ChangeEffect has to set that before the
 * value is read or written.
 */
#include "ui/effects/DisortMetails.h"

BIND(DisortMetails, EffectUi, ChangeTime, ChangeDisort, ChangeEffect)

namespace {
constexpr const char* kStrength = "ThermalDisturbance";
}

void DisortMetails::ChangeEffect() {
    if (!EffectUi) EffectUi = GetComponent<Image>();
    EffectUi->SetMaterial(MakeRef<Material>("Korvex/Effect/Distortion(GrabPass)"));
    SetDisortValue(0);
    // Otherwise an earlier run would hide the object in the middle of the new one.
    mScoreSequence.Kill();
    mScoreSequence = Tweener::Change(Handle(this), &DisortMetails::DisortValue, &DisortMetails::SetDisortValue,
                                     ChangeDisort, ChangeTime / 2);
    // Two loops of half the time each: with the defaults, one second up to 0.2 and one back.
    mScoreSequence.SetLoops(2, LoopKind::Yoyo).OnComplete(this, [this] { Owner().SetActive(false); });
}

void DisortMetails::SetDisortValue(float val) { EffectUi->GetMaterial()->values.Set(kStrength, val); }
float DisortMetails::DisortValue() const { return EffectUi->GetMaterial()->values.Get<float>(kStrength); }
