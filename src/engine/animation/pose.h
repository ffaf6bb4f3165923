#pragma once
#include "engine/animation/animation_clip.h"
#include "engine/object/scene_object.h"

inline bool isBelow(std::string_view path, std::string_view bone)
{
    return path.size() > bone.size() && path.starts_with(bone) && path[bone.size()] == '/';
}

// All values that a set of clips changes, each listed once. Shared by all objects with the same clips.
class PoseParts {
public:
    struct Part {
        std::string path, component, field;
        AnimationClip::Mix mix;
    };
    // For each track of a clip the index of its part.
    using Places = std::vector<uint16_t>;

    Places add(const AnimationClip& clip);
    const std::vector<Part>& all() const { return m_Parts; }
    size_t count() const { return m_Parts.size(); }
    // The parts that are fields; none if there are only positions.
    const std::vector<uint8_t>* values() const { return m_HasValues ? &m_IsValue : nullptr; }

private:
    std::vector<Part> m_Parts;
    std::vector<uint8_t> m_IsValue;
    bool m_HasValues = false;
    std::unordered_map<std::string, uint16_t> m_Known;
};

// The values of all parts that are animated at the moment.
struct Pose {
    std::vector<Vector4> values;
    std::vector<uint8_t> driven;
    bool whole = false; // parts that aren't animated have valid values, too: their present ones

    void clear(size_t parts);
    // Takes the clip's values at a time; with `wanted`, only those of these parts.
    void take(const AnimationClip& clip, const PoseParts::Places& places, double seconds,
              const std::vector<uint8_t>* wanted = nullptr);
    // Turns the values into differences from the clip's beginning.
    void makeDifference(const AnimationClip& clip, const PoseParts::Places& places);
    // Blends towards the other pose by `factor`, where that has values; with `allowed`, only these parts.
    void blend(const Pose& other, float factor, const PoseParts& parts, const std::vector<uint8_t>& allowed = {});
    // Adds the differences to this pose.
    void add(const Pose& differences, float factor, const PoseParts& parts, const std::vector<uint8_t>& allowed = {});
};

// The objects and fields of one playing object that a pose is written to. They are looked up when needed, and again if
// they were replaced.
class PoseTargets final : public PlacementDriver {
public:
    PoseTargets(SceneObject& top, std::shared_ptr<const PoseParts> parts);
    ~PoseTargets() override;

    // Flags are written last, because they may hide or destroy the playing object.
    void write(const Pose& pose);
    void writePlaces(const Pose& pose);
    void writeValues(const Pose& pose);
    // Fills in the present values of parts that this pose doesn't animate.
    void read(Pose& pose);
    // Looks up missing objects again.
    void lookAgain();

    // Delays the pose until somebody reads the position of a bone; then calls `place`, which writes it. False if that
    // isn't possible, because something else also places one of the objects.
    bool placeLater(void (*place)(void*), void* who);
    bool isWaiting() const { return m_Place; }
    void settle() override;

private:
    struct Joint { // kept small, because hundreds are visited in each frame
        Ref<SceneObject> object;
        int16_t position = -1, rotation = -1, scale = -1, active = -1;

        bool isPlaced() const { return position >= 0 || rotation >= 0 || scale >= 0; }
    };
    struct JointPath {
        std::string path;
        bool missing = false;
        bool told = false;
        bool highest = false; // not below another joint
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
