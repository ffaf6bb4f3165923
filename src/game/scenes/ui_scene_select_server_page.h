#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"

class UILabel;
class UIToggle;
class UISceneLoginPage;
struct ServerListData;

// One server in the list, with a face for each of its states.
class UISelectServerBtn : public Component {
public:
    Event<int> OnSelectServerBtnPress; // with its place in the list

    void SetupBtn(const ServerListData& data, int index);
    void ShowChosen(bool chosen);

    // Bound to the faces.
    void OnNormalBtnPress();
    void OnFullBtnPress() { OnNormalBtnPress(); }
    void OnNotOpenBtnPress() {}
    void OnSelectBtnPress();

private:
    Ref<SceneObject> m_Btn_NotOpen, m_Btn_Normal, m_Btn_Full, m_Chosen;
    Ref<UILabel> m_BtnText_Normal;
    int m_Index = 0;
    int m_Status = 0;

    DESCRIBED(UISelectServerBtn, Component)
};

// A smaller entry, for lists that open below their heading.
class UIServerListBtn : public Component {
public:
    void SetupBtn(int index, const std::string& displayName);

private:
    Ref<UILabel> m_ListText;
    Ref<UIToggle> m_ToggleBtn;
    Ref<SceneObject> m_Arrow;
    int m_index = 0;

    DESCRIBED(UIServerListBtn, Component)
};

// Lists all game servers; a press on an open one chooses it for the sign-in and closes the page.
class UISceneSelectServerPage : public Component {
public:
    void SetupPanel(UISceneLoginPage* loginPage);

private:
    void OnSelectServerBtnPress(int index);

    Ref<UISelectServerBtn> m_ServerBtnPrefab;
    Ref<SceneObject> m_ServerBtnScrollGrid; // its parent scrolls it
    std::vector<Ref<UISelectServerBtn>> m_ServerBtnRefList;
    Ref<UISceneLoginPage> m_LoginPage;

    DESCRIBED(UISceneSelectServerPage, Component)
};
