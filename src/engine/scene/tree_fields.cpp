// How an authored tree fills its fields.
#include "engine/reflect/fill.h"
#include "engine/reflect/loose_value.h"
#include "engine/scene/suggest.h"
#include "engine/scene/tree_builder.h"

static std::string unknownField(const Type& type, std::string_view name)
{
    std::vector<std::string_view> known;
    for (const Field& field : type.fields())
        if (!field.is(Field::RUN_TIME)) known.push_back(field.name);
    return std::string(type.name()) + " has no field \"" + std::string(name) + "\"" + suggest(name, known);
}

// The type asked is that of the component as it really is, so fields of a derived class are found
// too. The step must carry both a component and a value, since neither pointer is tested here.
void TreeBuilder::putField(const Step& step)
{
    const Type& type = step.component->concreteType();
    const Field* field = type.field(step.name);
    if (!field || field->is(Field::RUN_TIME)) return complain(step.place, unknownField(type, step.name));
    put(field->in(static_cast<void*>(step.component)), *field->kind, *step.value, step.place);
}

// Puts each member of the file into the field of its name, then looks for required fields that are
// still empty. A bad member costs one complaint and the others are still filled. There is no node
// here, so references are looked up among assets and files and not in a tree.
void TreeBuilder::fillAsset(const File& file, Asset& asset)
{
    for (const auto& [name, value] : file->root.members) {
        if (name == "asset") continue;
        const Type& type = asset.concreteType();
        Place place{file, value.line, nullptr, std::string(type.name()) + "." + name};
        const Field* field = type.field(name);
        if (!field || field->is(Field::RUN_TIME))
            complain(place, unknownField(type, name));
        else
            put(field->in(static_cast<void*>(&asset)), *field->kind, value, place);
    }
    for (const Field& field : asset.concreteType().fields()) {
        Place place{file, 1, nullptr, std::string(asset.concreteType().name()) + "." + std::string(field.name)};
        if (!field.is(Field::RUN_TIME) && !field.is(Field::OPTIONAL))
            checkUnset(field.in(static_cast<void*>(&asset)), *field.kind, place);
    }
}

// Chooses by the shape of the field, not by the look of the value. Records, lists and shared
// records come back here for their parts, with a longer name in the place each time; plain values
// end in the global fill.
void TreeBuilder::put(void* field, const Kind& kind, const Authored& value, const Place& place)
{
    auto misfit = [&] {
        complain(place,
                 place.what + " takes " + formOf(kind) + (value.word.empty() ? "" : ", not \"" + value.word + "\""));
    };
    switch (kind.shape) {
    case Shape::Record: return putRecord(field, kind.record(), value, place);
    case Shape::SharedRecord: return putShared(field, kind, value, place);
    case Shape::Reference: return putReference(field, kind, value, place);
    case Shape::Event: return bind(field, kind, value, place);
    case Shape::Opaque: return complain(place, place.what + " cannot be authored");
    case Shape::List: {
        if (value.form != Authored::Form::List && value.form != Authored::Form::None) return misfit();
        // The list gets its full size before any item is filled, because m_SaidNone remembers
        // fields by address and growing later in this loop could move them. A list that refuses
        // the size is left unfilled.
        if (!kind.list->resize(field, value.items.size()))
            return complain(place, place.what + " has exactly " + std::to_string(kind.list->size(field)) +
                                       " places, not " + std::to_string(value.items.size()));
        // Each item reports its own line and position: the third item of "Shop.m_Tabs" is named
        // "Shop.m_Tabs[2]" in a message.
        for (size_t i = 0; i < value.items.size(); ++i) {
            Place at = place;
            at.line = value.items[i].line;
            at.what += "[" + std::to_string(i) + "]";
            put(kind.list->at(field, i), *kind.element, value.items[i], at);
        }
        return;
    }
    case Shape::Text:
    case Shape::OptionalText:
        // A text that looks like a number is still a text.
        if (value.form == Authored::Form::Word) return void(::fill(field, kind, Value{value.word}));
        // A key with nothing after it is an empty text. An optional text doesn't stop here but
        // goes on to the fill at the end with the value as it was read.
        if (kind.shape == Shape::Text && value.form == Authored::Form::None)
            return void(::fill(field, kind, Value{std::string()}));
        break;
    case Shape::Special:
        // So is a date.
        if (value.form == Authored::Form::Word && ::fill(field, kind, Value{value.word})) return;
        // A word that didn't fit as written gets a second try below, as the value it was read as.
        // Only if that fails too is there a complaint.
        break;
    default: break;
    }
    if (!::fill(field, kind, value.value())) misfit();
}

// Touches only the members that are named; the rest of the record keeps what it held, and an empty
// value changes nothing. An unknown member is reported and the others are still filled.
void TreeBuilder::putRecord(void* record, const Type& type, const Authored& value, const Place& place)
{
    if (value.form == Authored::Form::None) return;
    if (value.form != Authored::Form::Map)
        return complain(place, place.what + " takes a list of the fields of " + std::string(type.name()));
    for (const auto& [name, member] : value.members) {
        Place at = place;
        at.line = member.line;
        at.what += "." + name;
        const Field* field = type.field(name);
        if (!field || field->is(Field::RUN_TIME))
            complain(at, unknownField(type, name));
        else
            put(field->in(record), *field->kind, member, at);
    }
}

// Written once as `&name` and used as `*name`, a record is one record for all who hold it.
void TreeBuilder::putShared(void* field, const Kind& kind, const Authored& value, const Place& place)
{
    // Nothing is made here, so the field keeps what it has. If that is no record at all,
    // checkUnset accepts it.
    if (value.form == Authored::Form::None || value.is("none")) return;
    if (!value.anchor) return putRecord(kind.shared->make(field), kind.record(), value, place);
    // The kind is part of the key, so one anchor used for two kinds of record gives two records,
    // and equal anchors in two files stay apart. The reference stays good while putRecord adds
    // other anchors, since a std::map doesn't move its entries.
    auto& known = m_Shared[{place.file.get(), value.anchor, kind.id}];
    if (known) return kind.assign(field, known->data());
    putRecord(kind.shared->make(field), kind.record(), value, place);
    // From here on the map is a holder of the record as well, and later uses of the anchor are
    // assigned from it without reading the fields again.
    known = std::make_unique<LooseValue>(kind);
    kind.assign(known->data(), field);
}

// ---- references

// Everything that a path of names may mean below a node.
void TreeBuilder::followChildren(const SceneObject& node, std::string_view path, std::vector<SceneObject*>& found)
{
    // For "Panel/Icon" the name is "Panel" and the search goes on below with "Icon". It doesn't
    // stop at the first hit: siblings may share a name, and callers need all hits to notice that a
    // path is ambiguous.
    std::string_view name = path.substr(0, path.find('/'));
    for (SceneObject* child : node.children()) {
        if (child->name() != name) continue;
        if (name.size() == path.size())
            found.push_back(child);
        else
            followChildren(*child, path.substr(name.size() + 1), found);
    }
}

// A path without a leading slash is tried below the node, then below its parent and so on up, and
// the first level with a hit wins. From Root/Window/List, "Title/Icon" may thus be
// Window/Title/Icon, even if Root has a Title/Icon too. If no level has it, or the path starts
// with a slash, its first name must be that of a root.
std::vector<SceneObject*> TreeBuilder::follow(std::string_view path, const SceneObject* node) const
{
    std::vector<SceneObject*> found;
    if (!path.starts_with('/')) {
        for (const SceneObject* at = node; at && found.empty(); at = at->parent()) followChildren(*at, path, found);
        if (!found.empty()) return found;
    } else
        path.remove_prefix(1);
    std::string_view name = path.substr(0, path.find('/'));
    for (SceneObject* root : m_Roots) {
        if (root->name() != name) continue;
        if (name.size() == path.size())
            found.push_back(root);
        else
            followChildren(*root, path.substr(name.size() + 1), found);
    }
    return found;
}

// The object itself goes before its components, and of several fitting components the first is
// taken without a complaint.
Referable* TreeBuilder::fitting(SceneObject& node, const Kind& kind)
{
    if (kind.reference->accepts(node)) return &node;
    for (Component* component : node.components())
        if (kind.reference->accepts(*component)) return component;
    return nullptr;
}

// The template of this path, or an object in one: "StaticTables/NPCInfoRes/2001".
SceneObject* TreeBuilder::inOtherFile(std::string_view path)
{
    if (SceneObject* root = m_Content.object(path)) return root;
    // Cuts names off the end until a template is found: after the whole path,
    // "StaticTables/NPCInfoRes" with "2001" left over, then "StaticTables" with "NPCInfoRes/2001".
    // The test for end > 0 keeps end - 1 from wrapping around.
    for (size_t end = path.rfind('/'); end != std::string_view::npos && end > 0; end = path.rfind('/', end - 1)) {
        const SceneObject* root = m_Content.object(path.substr(0, end));
        if (!root) continue;
        std::vector<SceneObject*> found;
        followChildren(*root, path.substr(end + 1), found);
        // The longest template path decides; shorter ones aren't tried after it. Two objects of
        // the same path count as none.
        return found.size() == 1 ? found.front() : nullptr;
    }
    return nullptr;
}

static std::string targetName(const Kind& kind)
{
    return kind.record ? std::string(kind.record().name()) : "fitting component";
}

// Looks in the tree first, then among assets, then in other files, and the first place that knows
// the path decides. An object found in the tree without a fitting component is therefore an error,
// and no file is asked after it.
void TreeBuilder::putReference(void* field, const Kind& kind, const Authored& value, const Place& place)
{
    auto set = [&](Referable* target) { kind.reference->set(field, target); };
    if (value.form == Authored::Form::None || value.is("none")) {
        set(nullptr);
        // An empty reference looks the same whether it was forgotten or meant. The address of the
        // field is kept so that checkUnset can tell the two apart.
        m_SaidNone.insert(field);
        return;
    }
    if (value.form != Authored::Form::Word) return complain(place, place.what + " takes a path");
    std::string_view path = value.word;
    // The prefix, or a field whose type is an asset, skips the tree, so an object that happens to
    // have the same name can't take the asset's place.
    bool isAsset = path.starts_with("asset:") || (kind.record && kind.record().isA(Asset::type()));
    if (path.starts_with("asset:")) path.remove_prefix(6);
    if (!isAsset && place.node) {
        std::vector<SceneObject*> nodes = path == "self" ? std::vector{place.node} : follow(path, place.node);
        if (nodes.size() > 1) return complain(place, place.what + ": \"" + value.word + "\" leads to two objects");
        if (nodes.size() == 1) {
            Referable* target = fitting(*nodes.front(), kind);
            if (target) return set(target);
            return complain(place, place.what + ": there is no " + targetName(kind) + " on " + nodes.front()->path());
        }
    }
    if (Asset* asset = path.starts_with('/') ? nullptr : m_Content.asset(path, kind)) return set(asset);
    SceneObject* root = path.starts_with('/') ? nullptr : inOtherFile(path);
    if (Referable* target = root ? fitting(*root, kind) : nullptr) return set(target);
    if (root) return complain(place, place.what + ": there is no " + targetName(kind) + " on " + value.word);
    if (path.starts_with('/') && !m_IsScene) {
        // Without this note checkUnset would report the field as not filled.
        m_SaidNone.insert(field); // the scene that uses this file has it
        return;
    }
    complain(place, place.what + ": \"" + value.word + "\" leads nowhere" + m_Content.suggestFile(path));
}

// ---- as: the node fills a field above it

Component* TreeBuilder::nearest(const Type& type, const Place& place, std::string& wrong) const
{
    // The nearest owner wins, starting with the node itself, so two windows of the same type can
    // each collect their own parts.
    for (SceneObject* at = place.node; at; at = at->parent())
        for (Component* component : at->components())
            if (component->concreteType().isA(type)) return component;
    // With none above, the type must be unique in the whole tree, or the choice would depend on
    // the order of the roots.
    Component* only = nullptr;
    for (SceneObject* root : m_Roots)
        for (Component* component : root->getBelow<Component>()) {
            if (!component->concreteType().isA(type)) continue;
            if (only) wrong = "there are two " + std::string(type.name()) + " in the scene";
            only = component;
        }
    if (!only && m_IsScene) wrong = "there is no " + std::string(type.name()) + " above or in the scene";
    // Null with an empty message means that a template has no such component; null with a message
    // is an error. The caller has to test the message first.
    return wrong.empty() ? only : nullptr;
}

// The goal is a field with optional steps, as in "m_Tabs[1]", or the same after a component type,
// as in "Shop.m_Tabs[1]". The type picks the owner through nearest; without it, the closest
// component at or above the node that has the field is the owner. The place must have a node.
void TreeBuilder::fillByNode(const std::string& goal, const Place& place)
{
    std::string_view path = goal;
    std::string_view first = path.substr(0, path.find_first_of(".["));
    Component* owner = nullptr;
    // A first name counts as a type only if a dot follows and a component type has that name.
    // Otherwise it is taken for a field, so "m_Row.m_Icon" starts at the field m_Row.
    const Type* type = first.size() < path.size() && path[first.size()] == '.' ? Type::find(first) : nullptr;
    if (type && type->isA(Component::type())) {
        std::string wrong;
        owner = nearest(*type, place, wrong);
        if (!wrong.empty()) return complain(place, "as " + goal + ": " + wrong);
        if (!owner) return; // the scene that uses this file has it
        path.remove_prefix(first.size() + 1);
        first = path.substr(0, path.find_first_of(".["));
        if (!owner->concreteType().field(first)) return complain(place, unknownField(owner->concreteType(), first));
    }
    std::vector<std::string_view> known;
    for (SceneObject* at = place.node; at && !owner; at = at->parent())
        for (Component* component : at->components()) {
            if (component->concreteType().field(first)) {
                owner = component;
                break;
            }
            for (const Field& field : component->concreteType().fields()) known.push_back(field.name);
        }
    if (!owner)
        return complain(place, "no component at or above " + place.node->name() + " has a field \"" +
                                   std::string(first) + "\"" + suggest(first, known));

    // The field exists in both cases: the typed way has just tested for it, and the search chose
    // its owner by it.
    const Field& field = *owner->concreteType().field(first);
    const Kind* kind = field.kind;
    void* at = field.in(static_cast<void*>(owner));
    // What is left is empty or starts with a dot or a bracket, which is what step expects. For
    // "m_Tabs[1]" it is "[1]".
    path.remove_prefix(first.size());
    while (!path.empty() && at) at = step(at, kind, path);
    if (!at)
        return complain(place,
                        "as " + goal + ": there is no such place in " + std::string(owner->concreteType().name()));
    if (kind->shape != Shape::Reference) return complain(place, "as " + goal + ": this field holds no reference");
    Referable* target = fitting(*place.node, *kind);
    if (!target)
        return complain(place, "as " + goal + ": there is no " + targetName(*kind) + " on " + place.node->name());
    kind->reference->set(at, target);
}

// One piece of "[2].m_SubBtn": a place in a list, "[]" for the next free one, or a field of a record.
void* TreeBuilder::step(void* field, const Kind*& kind, std::string_view& path)
{
    // Moves the address and the kind together, so that they describe the same place after each
    // piece. From ".m_SubBtn[2]" it takes the name and leaves "[2]".
    if (path.starts_with('.')) {
        std::string_view name = path.substr(1, path.substr(1).find_first_of(".["));
        path.remove_prefix(name.size() + 1);
        void* record = field;
        // A shared record that isn't there yet is made on the way, since a reference inside it
        // needs somewhere to stand.
        if (kind->shape == Shape::SharedRecord && !(record = kind->shared->get(field)))
            record = kind->shared->make(field);
        if (kind->shape != Shape::Record && kind->shape != Shape::SharedRecord) return nullptr;
        const Field* member = kind->record().field(name);
        if (!member) return nullptr;
        kind = member->kind;
        return member->in(record);
    }
    size_t end = path.find(']');
    if (kind->shape != Shape::List || end == std::string_view::npos) return nullptr;
    std::string number(path.substr(1, end - 1));
    path.remove_prefix(end + 1);
    size_t size = kind->list->size(field);
    size_t place = 0;
    // In a list of references "[]" takes the first empty place: with places 0 and 2 filled it is
    // 1. Other lists have no notion of an empty place, so there it is a new one at the end.
    if (number.empty()) {
        const Kind& element = *kind->element;
        if (element.shape == Shape::Reference)
            while (place < size && element.reference->get(kind->list->at(field, place))) ++place;
        else
            place = size;
    } else {
        // At most four digits keep the number within an int and the list below 10,000 places.
        if (number.find_first_not_of("0123456789") != std::string::npos || number.size() > 4) return nullptr;
        place = size_t(std::stoi(number));
    }
    // A place past the end makes the list grow, so place 5 in a list of two gives it six. If the
    // list can't grow, the caller reports that there is no such place.
    if (place >= size && !kind->list->resize(field, place + 1)) return nullptr;
    void* at = kind->list->at(field, place);
    kind = kind->element;
    return at;
}

// ---- what nobody filled

void TreeBuilder::checkUnset(const void* field, const Kind& kind, const Place& place)
{
    // Goes down through nested records and lengthens the name as it goes, so that a complaint
    // names the innermost field.
    auto checkRecord = [&](const void* record) {
        for (const Field& member : kind.record().fields()) {
            Place at = place;
            at.what += "." + std::string(member.name);
            if (!member.is(Field::RUN_TIME) && !member.is(Field::OPTIONAL))
                checkUnset(member.in(record), *member.kind, at);
        }
    };
    // The file that uses another one sees what is missing in its copy.
    auto where = [&] { return place.node ? " on " + place.node->path() : ""; };
    switch (kind.shape) {
    case Shape::Reference:
        if (!kind.reference->get(field) && !m_SaidNone.contains(field))
            complain(place, place.what + where() + " is not filled; write none if it should stay so");
        return;
    case Shape::Event: {
        // An event that gives no list of bindings is passed over; only an empty list that nobody
        // declared as none is reported.
        const std::vector<Binding>* bindings = kind.event->bindings(const_cast<void*>(field));
        if (bindings && bindings->empty() && !m_SaidNone.contains(field))
            complain(place, place.what + where() + " is not bound; write none if it should stay so");
        return;
    }
    case Shape::Record: return checkRecord(field);
    case Shape::SharedRecord:
        if (const void* record = kind.shared->get(field)) checkRecord(record);
        return;
    case Shape::List:
        if (kind.element->shape != Shape::Record && kind.element->shape != Shape::SharedRecord)
            return; // empty places are legal
        for (size_t i = 0; i < kind.list->size(field); ++i) {
            Place at = place;
            at.what += "[" + std::to_string(i) + "]";
            checkUnset(kind.list->at(const_cast<void*>(field), i), *kind.element, at);
        }
        return;
    default: return;
    }
}
