#pragma once
#include "engine/object/scene_object.h"
#include "engine/reflect/loose_value.h"
#include "engine/scene/content.h"

#include <set>

// Turns authored files into a tree of objects. First it makes all objects and components, also those of files that are
// used; then it fills their fields, since a reference may lead anywhere in the tree.
class TreeBuilder {
public:
    using File = std::shared_ptr<const AuthoredFile>;

    // In a scene every path must lead somewhere. A template may be meant for a scene that has the other end.
    explicit TreeBuilder(Content& content, bool isScene = false) : m_Content(content), m_IsScene(isScene) {}

    SceneObject& add(const File& file, const std::string& name);
    SceneObject& add(const File& file, const Authored& root);
    // An incomplete file is fine when others use it and add what is missing.
    void fill(bool mustBeComplete = true);
    const std::vector<SceneObject*>& roots() const { return m_Roots; }

    // The same for an asset that is a few described fields.
    void fillAsset(const File& file, Asset& asset);

private:
    // Where a value stands, in the tree and in its file.
    struct Place {
        File file;
        int line = 0;
        SceneObject* node = nullptr;
        std::string what = {}; // the field, for messages
    };
    struct Step {
        enum What { FIELD, FILL_BY_NODE, NODE_EVENT } what;
        Place place;
        Component* component = nullptr;
        std::string name = {};
        const Authored* value = nullptr;
    };

    // ---- the tree
    void read(SceneObject& object, const Authored& node, const File& file);
    bool readUse(SceneObject& object, const Authored& path, const File& file);
    void readInstead(SceneObject& object, const Authored& classes, const File& file);
    const std::string& classMeant(const SceneObject& object, const std::string& name) const;
    void readKey(SceneObject& object, const std::string& key, const Authored& value, const File& file);
    void readComponents(SceneObject& object, const Authored& with, const File& file);
    void readComponent(SceneObject& object, const std::string& name, const Authored& fields, const File& file,
                       std::vector<Component*>& mentioned);
    void readChildren(SceneObject& object, const Authored& children, const File& file);
    void readChange(SceneObject& object, const std::string& path, const Authored& value, const File& file);
    void readPlace(SceneObject& object, const Authored& value, const Place& place);
    void inheritLayers(SceneObject& object, int layer);

    // ---- fields
    void run(const Step& step);
    void putField(const Step& step);
    void put(void* field, const Kind& kind, const Authored& value, const Place& place);
    void putRecord(void* record, const Type& type, const Authored& value, const Place& place);
    void putShared(void* field, const Kind& kind, const Authored& value, const Place& place);
    void putReference(void* field, const Kind& kind, const Authored& value, const Place& place);
    void fillByNode(const std::string& goal, const Place& place);
    static void* step(void* field, const Kind*& kind, std::string_view& path);
    void checkUnset(const void* field, const Kind& kind, const Place& place);
    void checkComponent(Component& component);

    // ---- targets
    static void followChildren(const SceneObject& node, std::string_view path, std::vector<SceneObject*>& found);
    SceneObject* inOtherFile(std::string_view path);
    std::vector<SceneObject*> follow(std::string_view path, const SceneObject* node) const;
    static Referable* fitting(SceneObject& node, const Kind& kind);
    // None without a complaint when the target may be in the scene that will use this file.
    Component* nearest(const Type& type, const Place& place, std::string& wrong) const;

    // ---- bindings
    void bindNodeEvent(const Step& step);
    void bind(void* field, const Kind& kind, const Authored& value, const Place& place);
    void bindCall(std::vector<Binding>& bindings, const Kind& event, std::string_view call, const Place& place);
    Referable* receiver(const std::string& target, const std::string& operation, const Place& place);
    bool takeFixed(Binding& binding, const std::string& argument, const Place& place);

    void complain(const Place& place, std::string text)
    {
        m_Content.complain({place.file->path, place.line, std::move(text)});
    }

    Content& m_Content;
    bool m_IsScene;
    std::vector<SceneObject*> m_Roots;
    std::vector<Step> m_Steps;
    std::vector<std::string> m_Using; // the files under way, against circles
    std::map<SceneObject*, int> m_Layers;
    std::map<std::pair<const SceneObject*, std::string>, std::string> m_Instead; // classes that take another's place
    std::map<Component*, Place> m_Places;
    std::vector<Component*> m_Components; // in order
    std::set<const void*> m_SaidNone;
    std::map<std::tuple<const AuthoredFile*, int, const std::type_info*>, std::unique_ptr<LooseValue>> m_Shared;
};
