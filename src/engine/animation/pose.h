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
    // The parts that are no places of objects; none when there is nothing else.
    const std::vector<uint8_t>* values() const { return m_HasValues ? &m_IsValue : nullptr; }

private:
    std::vector<Part> m_Parts;
    std::vector<uint8_t> m_IsValue;
    bool m_HasValues = false;
    std::unordered_map<std::string, uint16_t> m_Known;
};

// A value for every part that something drives at the moment.
struct Pose {
    std::vector<Vector4> values;
    std::vector<uint8_t> driven;
    bool whole = false; // the values of parts that nothing drives are good, too: where things stand

    void clear(size_t parts);
    // What the clip says at a time, in place of what was there; with `wanted`, only about those parts.
    void take(const AnimationClip& clip, const PoseParts::Places& places, double seconds,
              const std::vector<uint8_t>* wanted = nullptr);
    // Turns what was taken of this clip into the difference from its beginning.
    void makeDifference(const AnimationClip& clip, const PoseParts::Places& places);
    // Up to `factor` turned into the other, where that one drives; with `allowed`, only those parts.
    void blend(const Pose& other, float factor, const PoseParts& parts, const std::vector<uint8_t>& allowed = {});
    // Differences on top of this pose.
    void add(const Pose& differences, float factor, const PoseParts& parts, const std::vector<uint8_t>& allowed = {});
};

// The objects and fields below one playing object that take a pose. They are looked up when they are first needed, and
// again when they were replaced.
class PoseTargets final : public PlacementDriver {
public:
    PoseTargets(SceneObject& top, std::shared_ptr<const PoseParts> parts);
    ~PoseTargets() override;

    // Flags come last: they may hide or end whoever is playing.
    void write(const Pose& pose);
    void writePlaces(const Pose& pose);
    void writeValues(const Pose& pose);
    // Where things stand now, for the parts that nothing drives in this pose.
    void read(Pose& pose);
    // Looks again for what was missing.
    void lookAgain();

    // For poses that cost nothing until somebody reads where a bone stands: only then `place` is called, which writes
    // the places. False when they cannot wait, since somebody else places one of the objects.
    bool placeLater(void (*place)(void*), void* who);
    bool isWaiting() const { return m_Place; }
    void settle() override;

private:
    struct Joint { // small: hundreds are walked in every frame
        Ref<SceneObject> object;
        int16_t position = -1, rotation = -1, scale = -1, active = -1;

        bool isPlaced() const { return position >= 0 || rotation >= 0 || scale >= 0; }
    };
    struct JointPath {
        std::string path;
        bool missing = false;
        bool told = false;
        bool highest = false; // it hangs below no other joint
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
    void drive();

    SceneObject& m_Top;
    std::shared_ptr<const PoseParts> m_Parts;
    std::vector<Joint> m_Joints;
    std::vector<JointPath> m_Paths; // of the joints
    std::vector<Value> m_Values;
    enum class Driven : uint8_t { Unknown, Yes, No } m_Driven = Driven::Unknown;
    void (*m_Place)(void*) = nullptr;
    void* m_Who = nullptr;
};
