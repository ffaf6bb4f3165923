/*
 * Declares the components, asset and plain structs that the tests of authored files fill. Between
 * them the fields cover numbers, text, enums, lists, nested structs, references, shared values and
 * events. Shop's operations note their calls in the diary, so a test can see which one an event
 * reached and with what.
 */
#pragma once
#include "diary.h"
#include "engine/math/color.h"
#include "engine/object/asset.h"
#include "engine/scene/content.h"

// A small screen with everything that an authored file can fill.
enum class Finish { PRIMER, PAINTED, TRIMMED };
ENUM_NAMES(Finish, PRIMER, PAINTED, TRIMMED)

class Picture : public Asset {
public:
    Color color;
    Ref<Picture> frame;
    // Compared before and after a round of loading, it shows pictures that were left behind.
    static inline int alive = 0;
    Picture() { ++alive; }
    ~Picture() override { --alive; }
    DESCRIBED_ASSET(Picture, Asset)
};

// No component itself, so a reference to it has to find the component that implements it.
class ILight {
public:
    virtual ~ILight() = default;
};

class Lamp : public Component, public ILight {
public:
    float power = 3;
    Ref<Picture> picture;
    Color color;

    DESCRIBED(Lamp, Component)
};

class Lantern : public Lamp {
public:
    int wicks = 1;

    DESCRIBED(Lantern, Lamp)
};

class Knob : public Component {
public:
    Event<> onClick;
    Event<bool> onChange;
    DESCRIBED(Knob, Component)
};

struct Row {
    std::string title;
    int price = 5;
    Ref<Knob> buy;
    std::vector<Finish> finishes;
    DESCRIBED(Row)
};

struct Group {
    std::vector<int> costs;
    DESCRIBED(Group)
};

class Shop : public Component {
public:
    void Open() { note("open"); }
    void Turn(bool on) { note(on ? "on" : "off"); }
    // The note has no blank here but one in the form for text, so the two can be told apart.
    void Pick(int place) { note("pick" + std::to_string(place)); }
    void Pick(std::string name) { note("pick " + name); }
    void Show(Ref<Lamp> lamp) { note("show " + lamp->object().name()); }

    std::string title = "Shop";
    Ref<SceneObject> rowTemplate;
    Ref<ILight> light;
    std::vector<Ref<Knob>> knobs;
    std::vector<Row> rows;
    std::vector<std::shared_ptr<Group>> groups;
    Vector3 corner{1, 1, 1};
    std::optional<std::string> hint;
    std::shared_ptr<Event<int>> onGo;
    Ref<Lamp> outside;

    DESCRIBED(Shop, Component)
};
