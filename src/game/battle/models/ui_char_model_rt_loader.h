#pragma once
#include "engine/object/component.h"
#include "game/assets/loading/asset_use.h"

#include <functional>
#include <memory>

class Camera;
class CharBaseInfo;
class Unit;
struct NetUnitInfo;

// Shows a machine in a screen: its model from the battle, filmed by a camera of its own. Requests to move are ignored
// while it is moving.
class UICharModelRTLoader : public Component {
public:
    void SetCharInfo(CharBaseInfo* targetInfo, float scale = 1); // none removes the present model
    void SetCharAttrib(std::shared_ptr<NetUnitInfo> targetAttrib, float scale = 1);
    void SetEnableModelOffset(bool isEnable); // shows floating machines higher
    void DestroyCharModel();

    bool IsReady() const;
    SceneObject* m_UnitTransform() const { return m_Model.get(); }
    bool m_CanAcceptAction() const { return m_AcceptsAction; }
    CharBaseInfo* m_TargetInfo() const { return m_Info.get(); }
    const std::shared_ptr<NetUnitInfo>& m_TargetAttrib() const { return m_Attrib; }
    float showModelOffsetY() const;

    void ModelAnimation(); // one of its attacks
    void PlayReadyAnimation(float delaySecond);
    void PlayHoverAnimation(float delaySecond);

protected:
    void enabled() override;
    void disabled() override;
    void destroyed() override { DestroyCharModel(); }

private:
    void Show(CharBaseInfo* info, std::shared_ptr<NetUnitInfo> attrib);
    void Remove();
    void StandBack();
    void EndAnimation();
    bool MayMove() const { return m_AcceptsAction && isActiveAndEnabled(); }
    Unit* unit() const;
    Task Create();
    void Quieten(Unit& unit);
    Task PlayAttack();
    Task PlayReady(float delaySecond);
    Task PlayHover(float delaySecond);

    Ref<Camera> m_ModelCam;
    float m_FieldOfViewBig = 50; // for large machines
    Ref<SceneObject> m_PlayerUnitPrefab, m_npcUnitPrefab;
    Ref<SceneObject> m_ModelBase;
    bool m_EnableOffset = true;
    bool isDisplayModel = true;

    Ref<CharBaseInfo> m_Info;
    std::shared_ptr<NetUnitInfo> m_Attrib;
    Ref<SceneObject> m_Model;
    std::shared_ptr<std::vector<AssetUse>> m_Uses; // the model's files, released when it is destroyed
    bool m_IsCreating = false;                     // or waits until this object is shown
    bool m_AcceptsAction = false;

    DESCRIBED(UICharModelRTLoader, Component)
};
