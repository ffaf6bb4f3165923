#pragma once
#include "engine/event/event.h"
#include "game/workbench/demo/bs_skill_info.h"

class BSBattleUnitAttrib;
class Shader;

// Shows whether a machine of the turn-based battle is the one to command or can be chosen as a target, and tells when
// the player touches it.
class BattleUnitSelectTrigger : public Component {
public:
    // Where the machine stands that was chosen.
    static Event<SideIndex, PositionIndex>& onBattleUnitClicked();

    void SetTargetable(bool canTarget);
    void SetPlayerTurn();
    void SetCanTarget(bool canTarget) { m_CanTarget = canTarget; } // it looks as before
    void EnableOutline(bool isEnable);
    void OnPress();

    bool m_CanTarget = false;

private:
    void MakeOutlines(SceneObject& body);

    Ref<Shader> m_HighlightShader;
    Ref<BSBattleUnitAttrib> unitAttrib;
    Ref<SceneObject> playerIndicator, targetIndicator;
    struct Outline {
        Ref<SceneObject> rim, part; // a part that is put away has none
    };
    std::vector<Outline> m_HighlightRendererList; // from the first time on

    DESCRIBED(BattleUnitSelectTrigger, Component)
};
