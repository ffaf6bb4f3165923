#include "game/scenes/ui_scene_select_server_page.h"

#include "engine/device/log.h"
#include "engine/object/scene_object.h"
#include "engine/ui/label.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/toggle.h"
#include "game/account/server_state.h"
#include "game/account/server_status_data.h"
#include "game/scenes/ui_scene_login_page.h"
#include "game/ui/framework/ui_fade_panel.h"

DESCRIBE(UISelectServerBtn)
{
    FIELDS(m_Btn_NotOpen, m_Btn_Normal, m_Btn_Full, m_Chosen, m_BtnText_Normal);
    OPERATIONS(OnNormalBtnPress, OnFullBtnPress, OnNotOpenBtnPress, OnSelectBtnPress);
}
DESCRIBE(UIServerListBtn) { FIELDS(m_ListText, m_ToggleBtn, m_Arrow); }
DESCRIBE(UISceneSelectServerPage) { FIELDS(m_ServerBtnPrefab, m_ServerBtnScrollGrid); }

void UISelectServerBtn::SetupBtn(const ServerListData& data, int index)
{
    m_Index = index;
    m_BtnText_Normal->setText(data.Name);
    m_Status = data.StatusFlag;
    m_BtnText_Normal->setStyle(m_Status == ServerListData::CLOSED ? "quiet" : "");
    m_Btn_NotOpen->setOn(m_Status == ServerListData::CLOSED);
    m_Btn_Full->setOn(m_Status == ServerListData::FULL);
    m_Btn_Normal->setOn(m_Status == ServerListData::OPEN);
}

void UISelectServerBtn::ShowChosen(bool chosen) { m_Chosen->setOn(chosen); }

void UISelectServerBtn::OnNormalBtnPress()
{
    OnSelectServerBtnPress(m_Index);
    Log::info("Index =  " + std::to_string(m_Index));
}

void UISelectServerBtn::OnSelectBtnPress()
{
    if (m_Status != ServerListData::CLOSED) OnNormalBtnPress();
}

void UIServerListBtn::SetupBtn(int index, const std::string& displayName)
{
    m_index = index;
    m_ListText->setText(displayName);
}

void UISceneSelectServerPage::SetupPanel(UISceneLoginPage* loginPage)
{
    const std::vector<ServerListData>& servers = ServerState::I()->ServerList;
    m_LoginPage = loginPage;
    m_ServerBtnScrollGrid->parent()->get<UIScrollView>()->setPosition({0, 0}); // the newest servers stand at the end
    for (size_t i = servers.size(); i < m_ServerBtnRefList.size(); ++i) m_ServerBtnRefList[i]->object().setOn(false);
    for (size_t i = 0; i < servers.size(); ++i) {
        if (i == m_ServerBtnRefList.size()) {
            UISelectServerBtn& made = SceneObject::copy(*m_ServerBtnPrefab, *m_ServerBtnScrollGrid);
            made.OnSelectServerBtnPress.add(this, &UISceneSelectServerPage::OnSelectServerBtnPress);
            m_ServerBtnRefList.push_back(&made);
        }
        m_ServerBtnRefList[i]->SetupBtn(servers[i], int(i));
        m_ServerBtnRefList[i]->ShowChosen(loginPage->IsChosen(servers[i]));
        m_ServerBtnRefList[i]->object().setOn(true);
    }
}

void UISceneSelectServerPage::OnSelectServerBtnPress(int index)
{
    const std::vector<ServerListData>& servers = ServerState::I()->ServerList;
    if (size_t(index) >= servers.size() || !m_LoginPage) return;
    m_LoginPage->ChangeServer(servers[size_t(index)]);
    object().need<UIPopupFadePanel>()->FadeOutPanel();
}
