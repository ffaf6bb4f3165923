/*
 * Keeps track of the one current instance and registers the handlers that can be called by name.
 */
#include "game/battle/minds/ui_scene_battle.h"

#include "engine/object/static.h"

DESCRIBE(UISceneBattle)
{
    OPERATIONS(OnJoystickValueChanged, OnJoystickQuickDrag, OnAttackButtonPressed, OnAttackButtonOneTimePressed);
    OPERATIONS(OnBtnSkillOnePressed, OnBtnSkillTwoPressed, OnBtnSkillThreePressed, OnBtnTransformPressed,
               OnBtnDashPressed);
    OPERATIONS(OnBtnShipSkillPressed, OnControlMemberChanged, OnExitGamePressed, DisableControl, EnableControl);
}

static Static<Ref<UISceneBattle>> s_Instance;

UISceneBattle* UISceneBattle::I() { return s_Instance->get(); }

void UISceneBattle::created()
{
    if (UISceneBattle* older = I()) older->destroy();
    // Set after the older instance was told to go. Its destroyed() compares the pointer with
    // itself, so it can't clear the newer one.
    s_Instance = this;
}

void UISceneBattle::destroyed()
{
    if (s_Instance->get() == this) s_Instance = nullptr;
}

void UISceneBattle::DisableControl()
{
    // The release must go out first, because pass() drops it once control is disabled.
    OnAttackButtonPressed(false);
    enableControl = false;
}

void UISceneBattle::OnBtnShipSkillPressed(bool bPressed)
{
    if (!bPressed) pass(shipSkillButtonPressedEvent);
}
