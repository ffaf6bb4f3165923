/*
 * Checks that types described by macros can be used by name alone: reading fields, resizing lists,
 * calling the closest overload, and references that notice when their target dies. The small types
 * at the top bring in the harder cases, such as a gap in an enum, inherited fields and a class
 * with two bases.
 */
#include "engine/reflect/type.h"

#include <gtest/gtest.h>

namespace {
enum class Paint { PRIMER, TRIMMED = 4 };
ENUM_NAMES(Paint, PRIMER, TRIMMED)

struct IHinge {
    virtual ~IHinge() = default;
};

struct Plate {
    int thickness = 3;
    std::string maker;
    DESCRIBED(Plate)
};

struct Door : Plate {
    uint64_t serial = 0;
    Paint paint = Paint::TRIMMED;
    std::vector<Plate> panels;
    std::optional<std::string> note;
    DESCRIBED(Door, Plate)
};

class Thing : public Referable {
public:
    const Type& concreteType() const override { return type(); }
    std::string log;
    void onHit() { log += "()"; }
    void onHit(int power) { log += "int" + std::to_string(power); }
    void onHit(const std::string& by) { log += by; }
    void onHit(Ref<Thing> by) { log += by.get() == this ? "self" : "thing"; }
    void onHit(IHinge*) { log += "hinge"; }
    void paintIt(Paint paint) { log += nameOf(paint); }
    DESCRIBED(Thing)
};

class HingedThing : public Thing, public IHinge {
public:
    // type() names the class that it is called in, so each class has to override this itself to be
    // known by its own type.
    const Type& concreteType() const override { return type(); }
    DESCRIBED(HingedThing, Thing)
};

DESCRIBE(Plate) { FIELDS(thickness, maker); }
DESCRIBE(Door)
{
    FIELDS(serial, paint, panels);
    OPTIONAL_FIELDS(note);
}
DESCRIBE(Thing)
{
    OVERLOAD(onHit);
    OVERLOAD(onHit, int);
    OVERLOAD(onHit, const std::string&);
    OVERLOAD(onHit, Ref<Thing>);
    OVERLOAD(onHit, IHinge*);
    OPERATIONS(paintIt);
}
DESCRIBE(HingedThing) {}
}

TEST(TypeDescription, FieldsAreFoundByNameBaseFirst)
{
    const Type* type = Type::find("Door");
    ASSERT_TRUE(type);
    // Two fields from Plate and four from Door; those of the base stand first.
    ASSERT_EQ(type->fields().size(), 6u);
    EXPECT_EQ(type->fields()[0].name, "thickness");

    Door door;
    door.maker = "Oru";
    const Field* maker = type->field("maker");
    EXPECT_EQ(*static_cast<std::string*>(maker->in(&door)), "Oru");
    const Field* panels = type->field("panels");
    // Works on the list without knowing its element type; new elements are made with their
    // defaults, hence thickness 3.
    panels->kind->list->resize(panels->in(&door), 2);
    EXPECT_EQ(door.panels.at(1).thickness, 3);
    EXPECT_EQ(&panels->kind->element->record(), &Plate::type());
    EXPECT_TRUE(type->field("note")->is(Field::OPTIONAL));
    EXPECT_EQ(type->field("paint")->kind->enumeration().valueOf("trimmed", true), 4);
    EXPECT_TRUE(type->isA(Plate::type()));
    EXPECT_FALSE(Plate::type().isA(*type));
}

TEST(TypeDescription, ACallByNameTakesTheClosestForm)
{
    Thing thing;
    HingedThing hinged;
    const Type& type = Thing::type();
    Ref<Thing> none;
    Ref<Thing> self(&thing), other(&hinged);
    auto call = [&](std::vector<Argument> arguments) {
        thing.log.clear();
        return type.call(&thing, "onHit", arguments) ? thing.log : "nobody";
    };
    EXPECT_EQ(call({}), "()");
    // An empty reference counts as no argument at all.
    EXPECT_EQ(call({Argument(none)}), "()");
    int power = 7;
    EXPECT_EQ(call({Argument(power)}), "int7");
    std::string name = "Tasu";
    EXPECT_EQ(call({Argument(name)}), "Tasu");
    EXPECT_EQ(call({Argument(self)}), "self");
    // HingedThing is also an IHinge, but the form that takes a Ref<Thing> is closer and wins.
    EXPECT_EQ(call({Argument(other)}), "thing");
    double half = 0.5;
    EXPECT_EQ(call({Argument(half)}), "nobody");
    int trimmed = 4;
    std::vector<Argument> paint{Argument(trimmed)};
    EXPECT_TRUE(type.call(&thing, "paintIt", paint));
    EXPECT_EQ(thing.log, "TRIMMED");
}

TEST(Ref, ReadsAsNoneOnceItsTargetIsGone)
{
    auto* thing = new HingedThing;
    Ref<Thing> ref(thing);
    // With two bases the cast usually changes the address, so equality has to rest on the instance
    // number and not on pointers.
    Ref<IHinge> hinge(static_cast<IHinge*>(thing));
    uint32_t number = ref.instance();
    EXPECT_EQ(ref, hinge);
    delete thing;
    EXPECT_FALSE(ref);
    EXPECT_EQ(hinge.get(), nullptr);
    EXPECT_EQ(ref.instance(), number);
    // Equal by number still, though both now give null.
    EXPECT_EQ(ref, hinge);
    try {
        // A dead reference must throw here, with the type's name in its message, and not hand out
        // null.
        ref->log.clear();
        FAIL();
    } catch (const std::exception& error) {
        EXPECT_NE(std::string(error.what()).find("Thing"), std::string::npos);
    }
}
