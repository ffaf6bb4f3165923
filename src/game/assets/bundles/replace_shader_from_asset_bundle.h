#pragma once
#include "engine/object/component.h"

#include <set>

class Bundle;
class Material;
class Renderer;
class UIElement;

// Replaces the shaders of materials from bundles by the program's own shaders of the same names. As a component it does
// so for its object; the static operations do it for anything. With a report name, the replacements are recorded.
class ReplaceShaderFromAssetBundle : public Component {
public:
    static void ReplaceMaterialShader(Material* material, std::string_view reportName);
    static void ExploreRendererShader(const Renderer& renderer, std::string_view reportName);
    static void ExploreUIGraphicShader(const UIElement& graphic, std::string_view reportName);
    static void ExploreGameObjectShader(const SceneObject& object, bool recursive, std::string_view reportName);
    static void ExploreAssetShader(Referable* asset, std::string_view reportName); // of any kind, or none
    static void ExploreAssetBundle(const Bundle& bundle, std::string_view reportName);
    static void ExploreSceneShader(const std::string& sceneName);
    static void ExploreScenesShader(const std::vector<std::string>& sceneNames); // without names: all open scenes
    // For scenes that are still loading: replaces the shaders in the frame after they have opened.
    static Task DetectChangeSceneRoutine();
    static std::vector<std::string> ScanLoadingScenes();

    static const std::set<std::string>& shaderReplacmentReport();

protected:
    void started() override;

private:
    bool dontExploreChildComponents = false;

    DESCRIBED(ReplaceShaderFromAssetBundle, Component)
};
