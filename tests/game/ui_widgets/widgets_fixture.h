/*
 * Gives widget tests a running game without a server and an empty canvas to put parts on. SetUp
 * has to finish before add is used, since add hangs its parts below the canvas made there.
 */
#pragma once
#include "game_test.h"

#include "engine/ui/canvas.h"
#include "engine/ui/rect.h"
#include "engine/ui/scaler.h"
#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/tables/static_res_manager.h"

// A canvas, the game's words and tables, and the account that everybody has without a server.
class Widgets : public GameTest {
protected:
    void SetUp() override
    {
        // Must be off before the scene opens and the account is first asked for.
        GameConfig::EnableOnlineMode = false;
        openScene("Tarvex_LoginScene"); // brings words and tables along
        // Clears the login scene's own pages away, so that only the tested parts are on show.
        for (const char* root : {"LoginPage", "Stage", "PopupPanel"}) engine.world().find(root)->destroy();
        InventoryNet::I();
        // A failure here ends SetUp, and the test body is not run.
        ASSERT_TRUE(waitFor([] { return InventoryNet::I()->loadFinished; }));
        canvas = &SceneObject::make("Canvas");
        canvas->add<UICanvas>();
        canvas->add<UIScaler>();
    }
    template<class T>
    T& add(const std::string& part, const Vector2& at = {0, 0})
    {
        SceneObject& made = content.make(part, canvas);
        UIRect* rect = UIRect::of(made);
        rect->setAnchors({0, 1}, {0, 1});
        rect->setPivot({0, 1});
        rect->setAnchoredPosition({at.x, -at.y});
        return *made.get<T>();
    }

    SceneObject* canvas = nullptr;
};
