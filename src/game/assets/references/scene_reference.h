/*
 * Turns a stored scene reference into requests to open that scene. The four public variants differ
 * only in mode and timing and meet in `open`, which passes on the asset name, not the path. None
 * of them waits for `loadRes` or checks its result.
 */
#pragma once
#include "engine/scene/scenes.h"
#include "game/assets/references/asset_reference.h"

// Names a scene by its name and path. `loadRes` brings its bundle; the scene is opened afterwards.
template<class Base>
class SceneReference : public ReferenceTo<Base, Referable> {
public:
    SceneRequest LoadScene() const { return open(Scenes::Mode::REPLACE, Scenes::Timing::AT_ONCE); }
    SceneRequest LoadSceneAdditive() const { return open(Scenes::Mode::ADD, Scenes::Timing::AT_ONCE); }
    SceneRequest LoadSceneAsync() const { return open(Scenes::Mode::REPLACE, Scenes::Timing::BACKGROUND); }
    SceneRequest LoadSceneAdditiveAsync() const { return open(Scenes::Mode::ADD, Scenes::Timing::BACKGROUND); }

protected:
    AssetWish wish() const override
    {
        AssetWish wish = Base::wish();
        // The base fills in the wish first; only this flag is changed on the copy.
        wish.isScene = true;
        return wish;
    }

private:
    SceneRequest open(Scenes::Mode mode, Scenes::Timing timing) const
    {
        return Scenes::current().open(this->assetName, mode, timing);
    }
};
