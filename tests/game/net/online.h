#pragma once
#include "engine/app/engine.h"
#include "engine/device/memory_device.h"
#include "engine/scene/content.h"
#include "engine/time/clocks.h"
#include "engine/ui/group.h"
#include "expect_error.h"
#include "game/core/config/game_config.h"
#include "game/core/util/hash.h"
#include "game/net/http_command_executer.h"
#include "game/net/net_request_manager.h"
#include "game/ui/framework/popup_panel.h"

#include <gtest/gtest.h>

// Stands in for the dialog of a scene and tells what the player would read and press.
class Dialog : public PopupBase {
public:
    static Dialog* live()
    {
        PopupPanel* popups = PopupPanel::Instance();
        return popups && popups->GetConfirmPanel()->IsDisplay() ? static_cast<Dialog*>(popups->GetConfirmPanel())
                                                                : nullptr;
    }
    static std::string text() { return live() ? live()->m_Request.m_Tips : ""; }
    static std::string buttons()
    {
        if (!live()) return "";
        switch (live()->m_Request.m_PanelType) {
        case ConfirmPanel::PanelType::OK_CANCEL: return "ok cancel";
        case ConfirmPanel::PanelType::OK_NO_CLOSE: return "ok";
        default: return "others";
        }
    }
    static void press(bool ok)
    {
        const auto handler = ok ? live()->m_Request.m_Handler2 : live()->m_Request.m_Handler1;
        live()->Hide();
        handler();
    }
    void Display(const PopupInfo& info) override
    {
        m_Request = static_cast<const ConfirmPanel::ConfirmPopupInfo&>(info);
        PopupBase::Display(info);
    }

private:
    ConfirmPanel::ConfirmPopupInfo m_Request;
    DESCRIBED(Dialog, PopupBase)
};

// A player with scenes, dialogs and a server that answers what the test says.
class Online : public testing::Test {
protected:
    Online()
    {
        GameConfig::EnableOnlineMode = true;
        content.put("ConfirmPanel.yaml", "{active: false, with: {Dialog: }}");
        content.put("Scene.yaml", "roots: [{name: Popups, with: {PopupPanel: {m_PopupPanelList: [ConfirmPanel]}}}]");
        for (const char* scene : {"Hub", "Battle", "Tarvex_CleanUpScene"})
            engine.scenes().provide(scene, [this] { return content.scene("Scene"); });
        open("Hub");
    }
    void open(const std::string& scene)
    {
        engine.scenes().open(scene);
        engine.step(0);
    }
    std::string scene() const { return Scenes::current().activeName(); }

    // A reply, signed as our servers do it.
    static std::string sealed(const std::string& json)
    {
        return "|" + Hash::md5(json + *GameConfig::MD5_SALT) + "|" + json;
    }

    MemoryDevice phone;
    Engine engine{phone};
    Content content{std::vector<std::string>{}};
};
