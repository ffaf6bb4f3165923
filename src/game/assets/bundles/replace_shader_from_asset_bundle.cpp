/*
 * Walks from scenes, objects, bundles or single assets down to their materials, and every path
 * ends in ReplaceMaterialShader. That method looks up a shader by the name of the one in use and
 * puts it into the material. The report is one set shared by the whole program, and it grows with
 * each recorded replacement.
 */
#include "game/assets/bundles/replace_shader_from_asset_bundle.h"

#include "engine/object/static.h"
#include "engine/render/renderer.h"
#include "engine/scene/bundle.h"
#include "engine/scene/scenes.h"
#include "engine/ui/element.h"

DESCRIBE(ReplaceShaderFromAssetBundle) { OPTIONAL_FIELDS(dontExploreChildComponents); }

static Static<std::set<std::string>> s_Report;

const std::set<std::string>& ReplaceShaderFromAssetBundle::shaderReplacmentReport() { return s_Report; }

void ReplaceShaderFromAssetBundle::started()
{
    // The object's own name serves as the report name, so these replacements are recorded unless
    // the name is empty.
    ExploreGameObjectShader(object(), !dontExploreChildComponents, object().name());
}

void ReplaceShaderFromAssetBundle::ReplaceMaterialShader(Material* material, std::string_view reportName)
{
    if (!material || !material->shader()) return;
    const Ref<Shader> own = Shader::find(material->shader()->name());
    // Without a shader of this name the material keeps the one it has.
    if (!own) return;
    // The set holds shader names. The report name only switches the recording on and is not stored
    // itself.
    if (!reportName.empty()) s_Report->insert(own->name());
    material->setShader(own);
}

void ReplaceShaderFromAssetBundle::ExploreRendererShader(const Renderer& renderer, std::string_view reportName)
{
    for (const Ref<Material>& material : renderer.materials) ReplaceMaterialShader(material.get(), reportName);
}

void ReplaceShaderFromAssetBundle::ExploreUIGraphicShader(const UIElement& graphic, std::string_view reportName)
{
    ReplaceMaterialShader(graphic.material().get(), reportName);
}

void ReplaceShaderFromAssetBundle::ExploreGameObjectShader(const SceneObject& object, bool recursive,
                                                           std::string_view reportName)
{
    if (recursive) {
        for (const Renderer* renderer : object.getBelow<Renderer>()) ExploreRendererShader(*renderer, reportName);
        for (const UIElement* graphic : object.getBelow<UIElement>()) ExploreUIGraphicShader(*graphic, reportName);
        return;
    }
    if (const Renderer* renderer = object.get<Renderer>()) ExploreRendererShader(*renderer, reportName);
    if (const UIElement* graphic = object.get<UIElement>()) ExploreUIGraphicShader(*graphic, reportName);
}

void ReplaceShaderFromAssetBundle::ExploreAssetShader(Referable* asset, std::string_view reportName)
{
    // A null asset fails all three casts, so nothing happens. A component stands for its whole
    // object, children included.
    if (auto* material = dynamic_cast<Material*>(asset)) ReplaceMaterialShader(material, reportName);
    if (const auto* object = dynamic_cast<SceneObject*>(asset)) ExploreGameObjectShader(*object, true, reportName);
    if (const auto* component = dynamic_cast<Component*>(asset))
        ExploreGameObjectShader(component->object(), true, reportName);
}

void ReplaceShaderFromAssetBundle::ExploreAssetBundle(const Bundle& bundle, std::string_view reportName)
{
    // Only materials are asked for here; the objects in the bundle are not walked.
    for (const Ref<Material>& material : bundle.all<Material>()) ReplaceMaterialShader(material.get(), reportName);
}

void ReplaceShaderFromAssetBundle::ExploreSceneShader(const std::string& sceneName)
{
    // Scenes that are not open are skipped, so callers may pass names without checking them.
    if (!Scenes::current().isOpen(sceneName)) return;
    for (const SceneObject* root : Scenes::current().roots(sceneName)) ExploreGameObjectShader(*root, true, sceneName);
}

void ReplaceShaderFromAssetBundle::ExploreScenesShader(const std::vector<std::string>& sceneNames)
{
    for (const std::string& name : sceneNames.empty() ? Scenes::current().openNames() : sceneNames)
        ExploreSceneShader(name);
}

std::vector<std::string> ReplaceShaderFromAssetBundle::ScanLoadingScenes() { return Scenes::current().loadingNames(); }

Task ReplaceShaderFromAssetBundle::DetectChangeSceneRoutine()
{
    // The names are taken before the wait, because a scene that opens meanwhile may no longer be
    // listed as loading. An empty list makes ExploreScenesShader go through all open scenes.
    const std::vector<std::string> loading = ScanLoadingScenes();
    co_await nextFrame();
    ExploreScenesShader(loading);
}
