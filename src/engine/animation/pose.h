#pragma once
#include "engine/animation/animation_clip.h"
#include "engine/object/scene_object.h"

inline bool isBelow(std::string_view path, std::string_view bone)
{
    return path.size() > bone.size() && path.starts_with(bone) && path[bone.size()] == '/';
}

// Everything that a set of clips drives, each thing once. Shared by all who play the same set.
class PoseParts {
public:
    struct Part {
        std::string path, component, field;
        AnimationClip::Mix mix;
    };
    // For each track of a clip the number of its part.
    using Places = std::vector<uint16_t>;

    Places add(const AnimationClip& clip);
    const std::vector<Part>& all() const { return m_Parts; }
    size_t count() const { return m_Parts.size(); }

private:
    std::vector<Part> m_Parts;
    std::unordered_map<std::string, uint16_t> m_Known;
};

// A value for every part that something drives at the moment.
struct Pose {
    std::vector<Vector4> values;
    std::vector<uint8_t> driven;
    bool whole = false; // the values of parts that nothing drives are good, too: where things stand

    void clear(size_t parts);
    // What the clip says at a time, in place of what was there.
    void take(const AnimationClip& clip, const PoseParts::Places& places, double seconds);
    // Turns what was taken of this clip into the difference from its beginning.
    void makeDifference(const AnimationClip& clip, const PoseParts::Places& places);
    // Up to `factor` turned into the other, where that one drives; with `allowed`, only those parts.
    void blend(const Pose& other, float factor, const PoseParts& parts, const std::vector<uint8_t>& allowed = {});
    // Differences on top of this pose.
    void add(const Pose& differences, float factor, const PoseParts& parts, const std::vector<uint8_t>& allowed = {});
};

// The objects and fields below one playing object that take a pose. They are looked up when they are first needed, and
// again when they were replaced.
class PoseTargets {
public:
    PoseTargets(SceneObject& top, std::shared_ptr<const PoseParts> parts);

    // Flags come last: they may hide or end whoever is playing.
    void write(const Pose& pose);
    // Where things stand now, for the parts that nothing drives in this pose.
    void read(Pose& pose);
    // Looks again for what was missing.
    void lookAgain();

private:
    struct Joint { // small: hundreds are walked in every frame
        Ref<SceneObject> object;
        int16_t position = -1, rotation = -1, scale = -1, active = -1;
    };
    struct JointPath {
        std::string path;
        bool missing = false;
        bool told = false;
    };
    struct Value {
        size_t joint;
        int part;
        Ref<Component> component;
        const Field* field = nullptr;
        bool missing = false;
        bool told = false;
    };
    SceneObject* object(size_t joint);
    SceneObject* find(size_t joint);
    bool find(Value& value);
    void tell(bool& told, const std::string& what);
    void write(Value& value, const Vector4& to);

    SceneObject& m_Top;
    std::shared_ptr<const PoseParts> m_Parts;
    std::vector<Joint> m_Joints;
    std::vector<JointPath> m_Paths; // of the joints
    std::vector<Value> m_Values;
};
