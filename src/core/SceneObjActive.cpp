/*
 * Compares the object's bound scene with the player's; if the latter is Both, parts bound to one
 * scene are hidden.
 */
#include "core/SceneObjActive.h"

BIND(SceneObjActive, ButtonActiveSate)

void SceneObjActive::SetActive(SceneObjActiveSate place) {
    Owner().SetActive(ButtonActiveSate == SceneObjActiveSate::Both || ButtonActiveSate == place);
}
