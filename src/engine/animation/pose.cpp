/*
 * Turns the tracks of clips into values, mixes these and writes them to objects and component
 * fields. PoseParts gives each distinct track target an index, and the arrays of a Pose, the
 * joints and the values of PoseTargets all refer to parts by it, so they must belong to the same
 * list. A pose is cleared, filled from clips, blended or added to others and then written.
 * PoseTargets finds its objects by path when it needs them and keeps them until they are replaced.
 * Placements can also wait: placeLater() stores a callback, and settle() calls it once.
 */
#include "engine/animation/pose.h"

#include "engine/device/log.h"
#include "engine/math/rotation.h"
#include "engine/reflect/fill.h"

// ---- what is driven

PoseParts::Places PoseParts::add(const AnimationClip& clip)
{
    Places places;
    for (size_t i = 0; i < clip.tracks.size(); ++i) {
        const AnimationTrack& track = clip.tracks[i];
        // The line breaks keep the three names apart; without them \"a\" with \"bc\" and \"ab\"
        // with \"c\" would share a key. Clips that drive the same field get the same index here,
        // which is what lets their values be blended.
        auto [known, isNew] =
            m_Known.try_emplace(track.path + '\n' + track.component + '\n' + track.field, uint16_t(m_Parts.size()));
        if (isNew) {
            m_Parts.push_back({track.path, track.component, track.field, clip.mix(i)});
            // The flag \"active\" belongs to the object but counts as a value, since it isn't part
            // of the placement.
            m_IsValue.push_back(!track.component.empty() || track.field == "active");
            m_HasValues |= m_IsValue.back() != 0;
        }
        places.push_back(known->second);
    }
    return places;
}

// ---- values

static Quaternion asRotation(const Vector4& value) { return {value.w, value.x, value.y, value.z}; }
// Rows hold x, y, z, w, while the quaternion takes w first.
static Vector4 asValue(const Quaternion& rotation) { return {rotation.x, rotation.y, rotation.z, rotation.w}; }

void Pose::clear(size_t parts)
{
    // Old numbers may remain in `values`; `driven` tells which of them count.
    values.resize(parts);
    driven.assign(parts, 0);
    whole = false;
}

void Pose::take(const AnimationClip& clip, const PoseParts::Places& places, double seconds,
                const std::vector<uint8_t>* wanted)
{
    const AnimationClip::Moment moment = clip.at(seconds);
    for (size_t i = 0; i < places.size(); ++i) {
        if (wanted && !(*wanted)[places[i]]) continue;
        const Vector4 &before = moment.before[i], &after = moment.after[i];
        // Values between two rows are linear, for rotations too: 2 and 4 with a factor of 0.25
        // give 2.5. A rotation gets a little too short by this, which blend() or writePlaces()
        // corrects.
        values[places[i]] =
            clip.mix(i) == AnimationClip::Mix::Stepped ? before : before + (after - before) * moment.factor;
        driven[places[i]] = 1;
    }
}

void Pose::makeDifference(const AnimationClip& clip, const PoseParts::Places& places)
{
    // Expects values that take() has just read from the same clip. Stepped values stay as they
    // are, because add() sets them instead of adding them.
    const Vector4* first = clip.at(0).before;
    for (size_t i = 0; i < places.size(); ++i) {
        Vector4& value = values[places[i]];
        // The inverse stands on the left so that the first rotation times the difference gives the
        // value again; add() multiplies in the same order.
        if (clip.mix(i) == AnimationClip::Mix::Rotation)
            value = asValue(inverse(asRotation(first[i])) * asRotation(value));
        if (clip.mix(i) == AnimationClip::Mix::Blended) value -= first[i];
    }
}

void Pose::blend(const Pose& other, float factor, const PoseParts& parts, const std::vector<uint8_t>& allowed)
{
    for (size_t i = 0; i < values.size(); ++i) {
        if (!other.driven[i] || (!allowed.empty() && !allowed[i])) continue;
        AnimationClip::Mix mix = parts.all()[i].mix;
        // Without a valid value of its own there is nothing to blend from, so the other value is
        // taken in full, even at a factor of 0.3. After read() the pose is whole, and the same
        // factor goes 0.3 of the way from the present value. Stepped values have nothing in
        // between and switch at any factor.
        if (factor >= 1 || mix == AnimationClip::Mix::Stepped || (!driven[i] && !whole))
            values[i] = other.values[i];
        else {
            // A quaternion and its negative are the same rotation. A negative dot product means
            // that the other one lies on the far side, so it is negated to turn the short way.
            bool longWay = mix == AnimationClip::Mix::Rotation && glm::dot(values[i], other.values[i]) < 0;
            values[i] += ((longWay ? -other.values[i] : other.values[i]) - values[i]) * factor;
            if (mix == AnimationClip::Mix::Rotation) values[i] = glm::normalize(values[i]);
        }
        driven[i] = 1;
    }
}

void Pose::add(const Pose& differences, float factor, const PoseParts& parts, const std::vector<uint8_t>& allowed)
{
    // Changes the values that are there, so parts with differences need valid ones before: from a
    // blend, or from read().
    for (size_t i = 0; i < values.size(); ++i) {
        if (!differences.driven[i] || (!allowed.empty() && !allowed[i])) continue;
        const Vector4& difference = differences.values[i];
        switch (parts.all()[i].mix) {
        case AnimationClip::Mix::Rotation:
            // Takes only a part of the turn, starting from no rotation: at a factor of 0.5, a
            // difference of 40 degrees adds 20.
            values[i] = asValue(asRotation(values[i]) * ::blend(NO_ROTATION, asRotation(difference), factor));
            break;
        case AnimationClip::Mix::Blended: values[i] += difference * factor; break;
        case AnimationClip::Mix::Stepped: values[i] = difference; break;
        }
        driven[i] = 1;
    }
}

// ---- where it goes

PoseTargets::PoseTargets(SceneObject& top, std::shared_ptr<const PoseParts> parts)
    : m_Top(top), m_Parts(std::move(parts))
{
    // The keys point into the paths of m_Parts, which don't change here. Tracks with the same path
    // share one joint, and m_Paths has the same order as m_Joints.
    std::unordered_map<std::string_view, size_t> known;
    for (size_t i = 0; i < m_Parts->count(); ++i) {
        const PoseParts::Part& part = m_Parts->all()[i];
        auto [place, isNew] = known.try_emplace(part.path, m_Joints.size());
        if (isNew) {
            m_Joints.emplace_back();
            m_Paths.push_back({part.path});
        }
        Joint& joint = m_Joints[place->second];
        if (!part.component.empty())
            m_Values.push_back({place->second, int(i)});
        else if (part.field == "position")
            joint.position = int16_t(i);
        else if (part.field == "rotation")
            joint.rotation = int16_t(i);
        else if (part.field == "scale")
            joint.scale = int16_t(i);
        else if (part.field == "active")
            joint.active = int16_t(i);
        else
            tell(m_Paths[place->second].told, part.field + ", which objects do not have");
    }
    // Finds the joints with no other placed joint above them. With \"Hip\" and \"Hip/Leg\" only
    // \"Hip\" is highest; an empty path means the top object and is above all others. Joints that
    // only have a flag don't count. The index comes from the address, so the lambda needs a
    // reference into m_Joints itself.
    for (size_t i = 0; i < m_Joints.size(); ++i) {
        auto isAbove = [&](const Joint& joint) {
            const std::string& path = m_Paths[size_t(&joint - m_Joints.data())].path;
            return joint.isPlaced() && (path.empty() ? !m_Paths[i].path.empty() : isBelow(m_Paths[i].path, path));
        };
        m_Paths[i].highest = m_Joints[i].isPlaced() && std::none_of(m_Joints.begin(), m_Joints.end(), isAbove);
    }
}

PoseTargets::~PoseTargets()
{
    // Objects point back to their driver, so they must let go of it before it is gone. One that
    // has another driver by now is left alone.
    for (Joint& joint : m_Joints)
        if (SceneObject* object = joint.object.get(); object && object->driver() == this) object->setDriver(nullptr);
}

void PoseTargets::lookAgain()
{
    // Also gives placeLater() another try after it was refused. `told` stays set, so the same
    // warning doesn't appear twice.
    m_Driven = Driven::Unknown;
    for (JointPath& path : m_Paths) path.missing = false;
    for (Value& value : m_Values) value.missing = false;
}

void PoseTargets::tell(bool& told, const std::string& what)
{
    if (!std::exchange(told, true)) Log::warning("A clip drives " + what, m_Top.path());
}

inline SceneObject* PoseTargets::object(size_t joint)
{
    SceneObject* object = m_Joints[joint].object.get();
    return object && !object->isMarked() ? object : find(joint);
}

SceneObject* PoseTargets::find(size_t place)
{
    JointPath& path = m_Paths[place];
    // A failed search isn't repeated in each frame, only after lookAgain().
    if (path.missing) return nullptr;
    // An object that was found before may be about to be replaced, so its path isn't marked as
    // missing and the next call searches again.
    const bool wasThere = m_Joints[place].object.instance();
    if (SceneObject* old = m_Joints[place].object.get(); old && old->driver() == this) old->setDriver(nullptr);
    // The new object doesn't have this driver yet, so drive() has to run again.
    m_Driven = Driven::Unknown;
    SceneObject* object = path.path.empty() ? &m_Top : m_Top.findChild(path.path);
    if (object)
        m_Joints[place].object = object;
    else if (!wasThere) {
        path.missing = true;
        tell(path.told, "\"" + path.path + "\", which is not there");
    }
    return object;
}

bool PoseTargets::find(Value& value)
{
    if (value.missing) return false;
    if (value.component && !value.component->isMarked()) return true;
    // If the object is missing, the value isn't marked: the joint keeps track of that itself, and
    // the value is found once the object is there.
    SceneObject* object = this->object(value.joint);
    if (!object) return false;
    const PoseParts::Part& part = m_Parts->all()[size_t(value.part)];
    const Type* type = Type::find(part.component);
    for (Component* component : object->components()) {
        if (!type || !component->concreteType().isA(*type)) continue;
        // The search goes on after a component without the field, so the first one that has both
        // the type and the field is used.
        value.field = component->concreteType().field(part.field);
        if (!value.field) continue;
        value.component = component;
        return true;
    }
    value.missing = true;
    tell(value.told, part.component + "." + part.field + ", which is not there");
    return false;
}

// The number of values of a field, for kinds without a special case.
static size_t floatsIn(const Kind& kind)
{
    const bool isRow = kind.shape == Shape::Special && kind.special->isFloats && kind.size <= sizeof(Vector4);
    // Three floats in a row, 12 bytes, give 3; a double gives 0 and is handled by itself. The
    // limit to the size of a Vector4 keeps the copies below within its bounds.
    return isRow || (kind.shape == Shape::Float && kind.size == sizeof(float)) ? kind.size / sizeof(float) : 0;
}

// Leaves the value unchanged for other kinds of fields, so callers must have set it before.
static void readField(const void* field, const Kind& kind, Vector4& value)
{
    if (size_t floats = floatsIn(kind))
        std::memcpy(&value, field, floats * sizeof(float));
    else if (kind.shape == Shape::Bool)
        value.x = *static_cast<const bool*>(field);
    else if (kind.shape == Shape::Int || kind.shape == Shape::Enum)
        value.x = float(loadWhole(field, kind));
    else if (kind.shape == Shape::Float)
        value.x = float(*static_cast<const double*>(field));
}

void PoseTargets::write(Value& value, const Vector4& to)
{
    if (!find(value)) return;
    const Kind& kind = *value.field->kind;
    Component& component = *value.component;
    void* field = value.field->in(static_cast<void*>(&component));
    Vector4 present(0);
    readField(field, kind, present);
    if (size_t floats = floatsIn(kind)) {
        // An equal value isn't written, so the component isn't told of a change that didn't
        // happen.
        if (!std::memcmp(&present, &to, floats * sizeof(float))) return;
        std::memcpy(field, &to, floats * sizeof(float));
    } else {
        if (present.x == to.x) return;
        if (kind.shape == Shape::Bool)
            *static_cast<bool*>(field) = to.x != 0;
        else if (kind.shape == Shape::Int || kind.shape == Shape::Enum)
            storeWhole(field, kind, int64_t(to.x));
        else if (kind.shape == Shape::Float)
            *static_cast<double*>(field) = to.x;
        else {
            // Marked like a missing field, so that find() ends the next attempts early.
            value.missing = true;
            return tell(value.told, std::string(value.field->name) + ", which is neither numbers nor a flag");
        }
    }
    component.fieldsWritten();
}

void PoseTargets::write(const Pose& pose)
{
    writePlaces(pose);
    writeValues(pose);
}

void PoseTargets::writePlaces(const Pose& pose)
{
    // This pose replaces one that still waits, which would otherwise overwrite it later. It also
    // means that settle() does nothing if it is called from here.
    m_Place = nullptr;
    auto driven = [&](int16_t part) {
        return part >= 0 && pose.driven[size_t(part)] ? &pose.values[size_t(part)] : nullptr;
    };
    // From the last to the first: most clips list parents before children, and a change that a child knows already need
    // not be passed on to it.
    for (size_t i = m_Joints.size(); i-- > 0;) {
        const Joint& joint = m_Joints[i];
        const Vector4 *position = driven(joint.position), *rotation = driven(joint.rotation),
                      *scale = driven(joint.scale);
        if (!position && !rotation && !scale) continue;
        SceneObject* object = this->object(i);
        if (!object) continue;
        Placement place = object->local();
        // Starts from the present placement, so what isn't driven stays. The correction below
        // needs no square root: a rotation of length 0.98 is multiplied by about 1.02 and comes
        // out at about 0.9994.
        if (position) place.position = Vector3(*position);
        // A rotation between two rows is slightly too short; this corrects it.
        if (rotation) place.rotation = asRotation(*rotation * (1.5f - 0.5f * glm::dot(*rotation, *rotation)));
        if (scale) place.scale = Vector3(*scale);
        if (object->driver() == this)
            object->setDrivenPlacement(place);
        else
            object->setLocal(place);
    }
}

void PoseTargets::writeValues(const Pose& pose)
{
    for (Value& value : m_Values)
        if (pose.driven[size_t(value.part)]) write(value, pose.values[size_t(value.part)]);
    // Since a flag can end the playing object, the caller must keep these targets and the pose
    // alive until this loop is over, as ClipPlayer::sample() does.
    for (size_t i = 0; i < m_Joints.size(); ++i) {
        const int16_t active = m_Joints[i].active;
        if (active < 0 || !pose.driven[size_t(active)]) continue;
        if (SceneObject* object = this->object(i)) object->setOn(pose.values[size_t(active)].x != 0);
    }
}

// ---- places that wait

void PoseTargets::drive()
{
    m_Driven = Driven::Yes;
    for (size_t i = 0; i < m_Joints.size(); ++i) {
        SceneObject* object = m_Joints[i].isPlaced() ? this->object(i) : nullptr;
        if (!object || object->driver() == this) continue;
        if (object->driver()) {
            // Another driver places this object, so waiting isn't possible. Objects taken before
            // this one keep their driver, and writePlaces() still serves both sorts.
            m_Driven = Driven::No;
            return;
        }
        object->setDriver(this);
    }
    m_Driven = Driven::Yes; // looking them up has reset it
}

bool PoseTargets::placeLater(void (*place)(void*), void* who)
{
    // The answer is kept until a lookup or lookAgain() resets it, so most calls don't visit the
    // joints twice.
    if (m_Driven == Driven::Unknown) drive();
    if (m_Driven == Driven::No) return false;
    m_Place = place;
    m_Who = who;
    // Only the highest joints are told, not those below them.
    for (size_t i = 0; i < m_Joints.size(); ++i)
        if (m_Paths[i].highest)
            if (SceneObject* object = this->object(i)) object->drivenPlacementIsOld();
    return true;
}

void PoseTargets::settle()
{
    // Emptied before the call, so that reading a position while the pose is written doesn't start
    // it again.
    if (auto* place = std::exchange(m_Place, nullptr)) place(m_Who);
}

void PoseTargets::read(Pose& pose)
{
    for (size_t i = 0; i < m_Joints.size(); ++i) {
        const Joint& joint = m_Joints[i];
        SceneObject* object = this->object(i);
        if (!object) continue;
        auto take = [&](int16_t part, const Vector4& value) {
            if (part >= 0 && !pose.driven[size_t(part)]) pose.values[size_t(part)] = value;
        };
        // The placement is asked for only if at least one of its parts is needed.
        auto isOpen = [&](int16_t part) { return part >= 0 && !pose.driven[size_t(part)]; };
        if (isOpen(joint.position) || isOpen(joint.rotation) || isOpen(joint.scale)) {
            const Placement& placement = object->local();
            take(joint.position, Vector4(placement.position, 0));
            take(joint.rotation, asValue(placement.rotation));
            take(joint.scale, Vector4(placement.scale, 0));
        }
        take(joint.active, Vector4(object->isOn()));
    }
    for (Value& value : m_Values) {
        if (pose.driven[size_t(value.part)] || !find(value)) continue;
        readField(value.field->in(static_cast<const void*>(value.component.get())), *value.field->kind,
                  pose.values[size_t(value.part)]);
    }
    // `driven` stays 0 for what was filled in: blend() can start from these values, but writing
    // skips them unless a blend or add() has changed them.
    pose.whole = true;
}
