#pragma once
#include "engine/object/component.h"

#include <set>

class Bundle;
class Material;
class Renderer;
class UIElement;

// Gives materials that came out of a bundle the program's own shaders of the same names. Stands on the object whose
// materials it looks after; everybody else uses the static operations. With a report name, what was given is noted.
class ReplaceShaderFromAssetBundle : public Component {
public:
    static void ReplaceMaterialShader(Material* material, std::string_view reportName);
    static void ExploreRendererShader(const Renderer& renderer, std::string_view reportName);
    static void ExploreUIGraphicShader(const UIElement& graphic, std::string_view reportName);
    static void ExploreGameObjectShader(const SceneObject& object, bool recursive, std::string_view reportName);
    static void ExploreAssetShader(Referable* asset, std::string_view reportName); // of any kind, or none
    static void ExploreAssetBundle(const Bundle& bundle, std::string_view reportName);
    static void ExploreSceneShader(const std::string& sceneName);
    static void ExploreScenesShader(const std::vector<std::string>& sceneNames); // none named: all that are open
    // For scenes that are on their way: looks after them once they are open, in the next frame.
    static Task DetectChangeSceneRoutine();
    static std::vector<std::string> ScanLoadingScenes();

    static const std::set<std::string>& shaderReplacmentReport();

protected:
    void started() override;

private:
    bool dontExploreChildComponents = false;

    DESCRIBED(ReplaceShaderFromAssetBundle, Component)
};
