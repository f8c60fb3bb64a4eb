/*
 * Compares the requested type with that of each squad, so a single call shows the match and hides
 * the squads left from an earlier call.
 */
#include "city/scene/props/TrainTroopAnimation.h"

#include "rules/BuildType.h"

BIND(TrainTroopAnimation, destoryTime, assault, wiseMan, shooting, mechanical, auxiliary)

void TrainTroopAnimation::ShowTroopByType(int buildType) {
    const std::pair<int, const Handle<SceneObject>*> squads[] = {{BuildType::Assault, &assault},
                                                                 {BuildType::WiseMan, &wiseMan},
                                                                 {BuildType::Shooting, &shooting},
                                                                 {BuildType::Mechanical, &mechanical},
                                                                 {BuildType::Auxiliary, &auxiliary}};
    // A type that isn't in the table hides all five squads.
    for (const auto& [type, squad] : squads) (*squad)->SetActive(type == buildType);
}
