/*
 * Makes template objects out of authored nodes, in two passes. add() reads a node at once into
 * objects, components and children, and follows used files into the same object; what may point
 * elsewhere in the tree, such as fields and events, is queued in m_Steps. fill() then hands down
 * the layers, runs the steps in order and checks the components, so it comes after the last add().
 * The steps point into the authored values, which must live until then. Mistakes are complained
 * about, and reading goes on where it can.
 */
#include "engine/scene/tree_builder.h"

#include "engine/math/layer_mask.h"
#include "engine/math/rotation.h"
#include "engine/reflect/fill.h"
#include "engine/scene/suggest.h"

SceneObject& TreeBuilder::add(const File& file, const std::string& name)
{
    SceneObject& root = SceneObject::makeTemplate(name);
    m_Roots.push_back(&root);
    // The chain of files being read begins with this one, so that it is caught using itself.
    m_Using = {file->path};
    read(root, file->root, file);
    return root;
}

SceneObject& TreeBuilder::add(const File& file, const Authored& node)
{
    SceneObject& root = SceneObject::makeTemplate("");
    m_Roots.push_back(&root);
    m_Using = {file->path};
    read(root, node, file);
    return root;
}

// Order matters here. Replaced classes must be known before the used file makes its components,
// and the used file must be read before the keys that change it. The name and the keys of NodeKey
// go before the rest, whatever their order in the file. When the used file fails, the other keys
// are left out, since they would change what is not there.
void TreeBuilder::read(SceneObject& object, const Authored& node, const File& file)
{
    Place place{file, node.line, &object};
    if (node.form == Authored::Form::None) return;
    if (node.form != Authored::Form::Map)
        return complain(place, "an object is written as a list of keys with their values");
    // The used file comes first and the other keys change it, wherever they stand.
    const Authored* use = node.member("use");
    if (const Authored* instead = node.member("instead")) readInstead(object, *instead, file);
    if (use && !readUse(object, *use, file)) return;
    for (const auto& [key, value] : node.members)
        if (key == "name" || NodeKey::find(key)) readKey(object, key, value, file);
    if (object.name().empty()) {
        complain(place, "this object has no name");
        object.setName("?");
    }
    for (const auto& [key, value] : node.members)
        if (key != "name" && !NodeKey::find(key)) readKey(object, key, value, file);
}

bool TreeBuilder::readUse(SceneObject& object, const Authored& path, const File& file)
{
    Place place{file, path.line, &object};
    // A path may match several files; the first that is a tree is taken.
    for (const std::string& found : m_Content.findAll(path.word)) {
        if (!Content::isTree(found)) continue;
        // m_Using holds only the files open above this one: A using B using A is refused, but B
        // twice side by side is fine, as it is taken off after reading.
        if (std::find(m_Using.begin(), m_Using.end(), found) != m_Using.end())
            return complain(place, path.word + " uses itself"), false;
        m_Using.push_back(found);
        File used = m_Content.authored(found);
        // The weakest of the names: one in the used file, then one in the node itself, takes its
        // place.
        if (object.name().empty()) object.setName(Content::nameOf(found));
        read(object, used->root, used);
        m_Using.pop_back();
        return true;
    }
    complain(place, "there is no file \"" + path.word + "\" to use" + m_Content.suggestFile(path.word));
    return false;
}

// instead: {Lamp: RedLamp}: the used file's lamp becomes a red one and keeps its fields.
void TreeBuilder::readInstead(SceneObject& object, const Authored& classes, const File& file)
{
    for (const auto& [plain, special] : classes.members) {
        const Type *from = Type::find(plain), *to = Type::find(special.word);
        if (!from || !to || !to->isA(*from))
            complain({file, special.line, &object}, "\"" + special.word + "\" is no kind of \"" + plain + "\"");
        else
            m_Instead.insert({{&object, plain}, special.word}); // the outermost file has the last word
    }
}

const std::string& TreeBuilder::classMeant(const SceneObject& object, const std::string& name) const
{
    // Looked up for this object alone, so children keep the plain class, and only once: a
    // replacement is not replaced again.
    const auto instead = m_Instead.find({&object, name});
    return instead == m_Instead.end() ? name : instead->second;
}

static bool readSwitch(const Authored& value, bool& on)
{
    if (!value.is("true") && !value.is("false")) return false;
    on = value.is("true");
    return true;
}

void TreeBuilder::readKey(SceneObject& object, const std::string& key, const Authored& value, const File& file)
{
    Place place{file, value.line, &object};
    if (key == "use" || key == "instead") return;
    if (key == "name") return object.setName(value.word);
    if (key == "tag") return object.setTag(value.word);
    if (key == "with") return readComponents(object, value, file);
    if (key == "children") return readChildren(object, value, file);
    if (key == "place") return readPlace(object, value, place);
    if (key == "active") {
        bool on = true;
        if (!readSwitch(value, on)) complain(place, "\"active\" is true or false");
        return object.setOn(on);
    }
    if (key == "layer") {
        int layer = layerOf(value.word);
        if (layer < 0) return complain(place, "there is no layer \"" + value.word + "\"");
        // Kept until inheritLayers, as the objects below take it over; a layer read later for the
        // same object overwrites it.
        m_Layers[&object] = layer;
        return;
    }
    if (key == "set") {
        if (value.form != Authored::Form::Map) return complain(place, "\"set\" is a list of paths with their values");
        for (const auto& [path, change] : value.members) readChange(object, path, change, file);
        return;
    }
    if (key == "as") {
        if (value.form == Authored::Form::Word) m_Steps.push_back({Step::FILL_BY_NODE, place, nullptr, value.word});
        for (const Authored& goal : value.items)
            m_Steps.push_back({Step::FILL_BY_NODE, {file, goal.line, &object}, nullptr, goal.word});
        return;
    }
    if (NodeKey::Reader reader = NodeKey::find(key)) {
        std::string wrong = reader(object, value.value());
        if (!wrong.empty()) complain(place, key + ": " + wrong);
        return;
    }
    // Perhaps an event of a component. That is decided in fill(), when all components are there.
    m_Steps.push_back({Step::NODE_EVENT, place, nullptr, key, &value});
}

// place: {at: [0, 1, 0], turn: [0, 90, 0], scale: 2}
void TreeBuilder::readPlace(SceneObject& object, const Authored& value, const Place& place)
{
    // Begins with what the object has: when a used file gave at: [0, 1, 0] and the node says only
    // scale: 2, the position stays and the scale becomes 2 on each axis.
    Placement placement = object.local();
    for (const auto& [key, part] : value.members) {
        bool fits = false;
        if (key == "at")
            fits = ::fill(&placement.position, kindOf<Vector3>(), part.value());
        else if (key == "turn")
            fits = ::fill(&placement.rotation, kindOf<Quaternion>(), part.value());
        else if (key == "scale" && part.value().isNumber())
            fits = true, placement.scale = Vector3(float(part.value().number()));
        else if (key == "scale")
            fits = ::fill(&placement.scale, kindOf<Vector3>(), part.value());
        if (!fits)
            complain(place, "\"place\" takes at: [x, y, z], turn: [x, y, z] in degrees and scale, not \"" + key +
                                "\" like this");
    }
    object.setLocal(placement);
}

// ---- components

void TreeBuilder::readComponents(SceneObject& object, const Authored& with, const File& file)
{
    // Components already met in this "with". A second Button in the list thus does not change the
    // first again but another one, added if need be.
    std::vector<Component*> mentioned;
    if (with.form == Authored::Form::Word)
        complain({file, with.line, &object}, "\"with\" is a list of components: {" + with.word + ": }");
    for (const auto& [name, fields] : with.members) readComponent(object, name, fields, file, mentioned);
    // A list, for two components of one class.
    for (const Authored& item : with.items)
        for (const auto& [name, fields] : item.members) readComponent(object, name, fields, file, mentioned);
}

void TreeBuilder::readComponent(SceneObject& object, const std::string& name, const Authored& fields, const File& file,
                                std::vector<Component*>& mentioned)
{
    Place place{file, fields.line, &object};
    // The name may be the plain one: where "instead" turned Lamp into RedLamp, a "Lamp" in an
    // outer file means that RedLamp.
    const Type* type = Type::find(classMeant(object, name));
    if (!type || !type->isA(Component::type())) {
        std::vector<std::string_view> known;
        for (const Type* other : Type::all())
            if (other->isA(Component::type())) known.push_back(other->name());
        return complain(place, "there is no component class \"" + name + "\"" + suggest(name, known));
    }
    // One that came with a used file, or because another class needs it, is meant.
    Component* component = nullptr;
    for (Component* present : object.components())
        if (&present->concreteType() == type &&
            std::find(mentioned.begin(), mentioned.end(), present) == mentioned.end()) {
            component = present;
            break;
        }
    if (!component) {
        try {
            component = &object.add(*type);
        } catch (const std::exception& error) {
            return complain(place, error.what());
        }
    }
    mentioned.push_back(component);
    // Adding one component may bring others it needs; they get this place too, so that
    // checkComponent can report them. insert keeps a place noted earlier.
    for (Component* present : object.components()) m_Places.insert({present, place});
    for (const auto& [field, value] : fields.members) {
        Place at{file, value.line, &object, name + "." + field};
        bool on = true;
        // The switch of the component, unless its class has a field of that name.
        if (field == "enabled" && !type->field(field)) {
            if (!readSwitch(value, on)) complain(at, "\"enabled\" is true or false");
            component->setEnabled(on);
        } else
            m_Steps.push_back({Step::FIELD, at, component, field, &value});
    }
    // A component without fields may be left empty; a bare word or a list is a mistake.
    if (!fields.members.empty() || fields.form == Authored::Form::None || fields.form == Authored::Form::Map) return;
    complain(place, name + " takes a list of its fields with their values");
}

void TreeBuilder::readChildren(SceneObject& object, const Authored& children, const File& file)
{
    if (children.form == Authored::Form::Map || children.form == Authored::Form::Word)
        complain({file, children.line, &object}, "\"children\" is a list; each child begins with \"- \"");
    // They join the children that a used file has brought.
    for (const Authored& child : children.items) read(SceneObject::makeTemplate("", &object), child, file);
}

// set: {Icon.sprite: ui/arrow, Bar/Fill.active: false}: a path below the node, then a field or a key.
void TreeBuilder::readChange(SceneObject& object, const std::string& path, const Authored& value, const File& file)
{
    Place place{file, value.line, &object};
    // Splits at the first point: "Bar/Fill.active" is the path "Bar/Fill" and the name "active". A
    // class can stand between, as in "Icon.Image.sprite"; on the node itself that is
    // "self.Image.sprite", since the first part would be taken for a path.
    size_t dot = path.find('.');
    std::string name = dot == std::string::npos ? path : path.substr(dot + 1);
    SceneObject* node = &object;
    if (dot != std::string::npos && path.substr(0, dot) != "self") {
        std::vector<SceneObject*> found;
        // Sees only the children read so far.
        followChildren(object, path.substr(0, dot), found);
        if (found.size() != 1)
            return complain(place, "\"" + path.substr(0, dot) + "\" leads to " +
                                       (found.empty() ? "nothing" : "two objects") + " below " + object.name());
        node = found.front();
    }
    // For "Image.sprite" this is "Image"; for "sprite" it is the whole name, and then the first
    // component with such a field is taken.
    std::string_view className = std::string_view(name).substr(0, name.find('.'));
    bool isField = false;
    for (Component* component : node->components()) {
        bool isNamed = component->concreteType().name() == className && className.size() < name.size();
        std::string field = isNamed ? name.substr(className.size() + 1) : name;
        if (!component->concreteType().field(field)) continue;
        Place at{file, value.line, node, std::string(component->concreteType().name()) + "." + field};
        // Queued behind the steps of the used file, so this value is put in after theirs.
        m_Steps.push_back({Step::FIELD, at, component, field, &value});
        isField = true;
        break;
    }
    static constexpr std::string_view KEYS[] = {"name", "active", "layer", "tag", "place", "with", "children"};
    if (isField) return;
    // Keys are read as if they stood in the node found.
    if (NodeKey::find(name) || std::find(std::begin(KEYS), std::end(KEYS), name) != std::end(KEYS))
        return readKey(*node, name, value, file);
    std::vector<std::string_view> known(std::begin(KEYS), std::end(KEYS));
    for (Component* component : node->components())
        for (const Field& field : component->concreteType().fields()) known.push_back(field.name);
    complain(place, "nothing on " + node->name() + " has a field \"" + name + "\"" + suggest(name, known));
}

// ---- once the tree stands

void TreeBuilder::inheritLayers(SceneObject& object, int layer)
{
    // Its own layer, or else that of the parent; roots begin with 0. A child without one under a
    // panel on layer 5 gets 5 as well.
    if (auto own = m_Layers.find(&object); own != m_Layers.end()) layer = own->second;
    object.setLayer(layer);
    for (SceneObject* child : object.children()) inheritLayers(*child, layer);
}

void TreeBuilder::fill(bool mustBeComplete)
{
    for (SceneObject* root : m_Roots) inheritLayers(*root, 0);
    // In the order of reading: when two steps fill one field, the outer file's comes later and
    // stays.
    for (const Step& step : m_Steps) run(step);
    // Without mustBeComplete all of checkComponent is skipped, the working out included.
    for (SceneObject* root : m_Roots)
        for (Component* component : root->getBelow<Component>())
            if (mustBeComplete) checkComponent(*component);
}

void TreeBuilder::run(const Step& step)
{
    switch (step.what) {
    case Step::FIELD: return putField(step);
    case Step::FILL_BY_NODE: return fillByNode(step.name, step.place);
    case Step::NODE_EVENT: return bindNodeEvent(step);
    }
}

void TreeBuilder::checkComponent(Component& component)
{
    auto known = m_Places.find(&component);
    // Only components read from a "with", or standing beside one that was, have a place.
    if (known == m_Places.end()) return;
    Place place = known->second;
    // Before the fields are checked, so that whatever is filled in there counts as set.
    if (auto* worker = dynamic_cast<IWorkedOut*>(&component)) {
        std::string wrong = worker->workOut(m_Roots);
        if (!wrong.empty()) complain(place, component.object().name() + ": " + wrong);
    }
    for (const Field& field : component.concreteType().fields()) {
        place.what = std::string(component.concreteType().name()) + "." + std::string(field.name);
        if (!field.is(Field::RUN_TIME) && !field.is(Field::OPTIONAL))
            checkUnset(field.in(static_cast<void*>(&component)), *field.kind, place);
    }
    if (auto* check = dynamic_cast<IAuthoredCheck*>(&component)) {
        std::string wrong = check->whatIsWrong();
        if (!wrong.empty()) complain(place, component.object().name() + ": " + wrong);
    }
}
