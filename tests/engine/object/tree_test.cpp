/*
 * Checks the tree of scene objects: changing parents, placements passed down to children, copies
 * and templates. Copying carries over the described fields and redirects references that lead into
 * the copied part, while references to the outside keep their target. Templates hold the same kind
 * of tree but stay out of the world and get no callbacks until they are copied.
 */
#include "diary.h"

#include "engine/math/rotation.h"

using Tree = ObjectTest;

TEST_F(Tree, ANewParentKeepsWhatTheCallerAsksFor)
{
    SceneObject& parent = SceneObject::make("parent");
    parent.setLocal({{10, 0, 0}, rotationAbout({0, 1, 0}, 90), {2, 2, 2}});
    SceneObject& child = SceneObject::make("child");
    child.setLocal({{1, 2, 3}, rotationAbout({1, 0, 0}, 30), {1, 1, 1}});
    child.setParent(&parent, Keep::WORLD);
    // Keep::WORLD recomputes the local placement, so the turned and doubled parent leaves the
    // child where it was, at world scale 1.
    EXPECT_NEAR(glm::distance(child.position(), Vector3(1, 2, 3)), 0, 1e-5);
    EXPECT_NEAR(child.worldScale().x, 1, 1e-6);
    child.setParent(nullptr, Keep::WORLD);
    EXPECT_NEAR(glm::distance(child.localPosition(), Vector3(1, 2, 3)), 0, 1e-5);
    child.setParent(&parent, Keep::LOCAL);
    // With Keep::LOCAL the local (1, 2, 3) is read in the parent's space: doubled it is (2, 4, 6),
    // turned by 90 degrees about y it is (6, 4, -2), and moved by 10 along x it is (16, 4, -2).
    EXPECT_NEAR(glm::distance(child.position(), Vector3(16, 4, -2)), 0, 1e-5);
    expectError("cannot stand below itself");
    // Would close a circle in the tree, so it is refused and parent stays at the top.
    parent.setParent(&child, Keep::LOCAL);
    EXPECT_EQ(parent.parent(), nullptr);
}

TEST_F(Tree, AWrittenPlacementCountsAtOnceForChildren)
{
    SceneObject& parent = SceneObject::make("parent");
    SceneObject& child = SceneObject::make("child", &parent);
    // Reading the position before the parent moves matters: a result kept from this first reading
    // would show up as a stale one below.
    EXPECT_EQ(child.position(), Vector3(0, 0, 0));
    uint32_t moves = child.moves();
    parent.setPosition({1, 0, 0});
    EXPECT_NE(child.moves(), moves);
    EXPECT_EQ(child.position(), Vector3(1, 0, 0));
}

namespace {
struct Part {
    std::shared_ptr<int> count;
    Ref<SceneObject> inner;
    DESCRIBED(Part)
};
DESCRIBE(Part) { FIELDS(inner); }

// Holds one reference of each kind that a copy must handle: in an event binding, direct, leading
// outside, within a struct in a list and behind a shared pointer.
class Button : public Component {
public:
    Event<> onClick;
    Ref<Witness> label;
    Ref<SceneObject> outside;
    std::vector<Part> parts;
    std::shared_ptr<Part> own;
    DESCRIBED(Button, Component)
};
DESCRIBE(Button) { FIELDS(onClick, label, outside, parts, own); }
}

TEST_F(Tree, ACopyPointsIntoItselfAndCallsWhatItsOriginalCalls)
{
    Witness& panel = witness("panel");
    SceneObject& row = SceneObject::make("row", &panel.object());
    Button& button = row.add<Button>();
    Witness& label = witness("label", &row);
    label.mark = "Buy";
    button.label = &label;
    button.outside = &panel.object();
    button.parts = {Part{nullptr, &label.object()}};
    button.own = std::make_shared<Part>();
    button.onClick.bindings() = {{&panel, "Call"}, {&label, "Call"}};
    // A listener added by code is not part of the bindings, so the copy must not call it.
    button.onClick.add([] { note("added by code"); });
    takeDiary();

    // Copying a component copies its whole object with the children. panel stands above row and is
    // therefore outside the copied part.
    Button& copy = SceneObject::copy(button, panel.object());
    EXPECT_EQ(copy.object().parent(), &panel.object());
    Witness* copiedLabel = copy.object().findChild("label")->get<Witness>();
    EXPECT_EQ(copy.label, copiedLabel);
    EXPECT_EQ(copiedLabel->mark, "Buy");
    EXPECT_EQ(copy.outside, &panel.object());
    EXPECT_EQ(copy.parts.at(0).inner, &copiedLabel->object());
    EXPECT_NE(copy.own, button.own);
    // Tells the copied label from the original: label'.call proves that the binding was
    // redirected, while panel.call still goes to the one panel.
    copiedLabel->mark = "'";
    takeDiary();
    copy.onClick();
    EXPECT_EQ(takeDiary(), "panel.call label'.call");
}

TEST_F(Tree, ATemplateNeverLivesButCanBeReadAndCopied)
{
    SceneObject& stage = SceneObject::makeTemplate("stage");
    stage.add<Witness>();
    SceneObject::makeTemplate("gate", &stage).add<Witness>().mark = "3";
    stage.setLocalPosition({0, 5, 0});
    frame();
    EXPECT_EQ(takeDiary(), "");
    EXPECT_EQ(engine.world().find("stage"), nullptr);
    EXPECT_EQ(stage.findChild("gate")->get<Witness>()->mark, "3");
    EXPECT_EQ(stage.findChild("gate")->position().y, 5);

    // The given place replaces the template's own (0, 5, 0). The copy comes to life at once, with
    // every created before the first enabled.
    SceneObject& copy = SceneObject::copy(stage, {1, 0, 0}, NO_ROTATION);
    EXPECT_EQ(takeDiary(), "stage.created gate3.created stage.enabled gate3.enabled");
    EXPECT_EQ(copy.position(), Vector3(1, 0, 0));
    expectError("part of a template");
    // A living object may not be hung below a template. The copy stays independent, so destroying
    // the template afterwards does not keep it from starting.
    copy.setParent(&stage, Keep::LOCAL);
    stage.destroy();
    frame();
    EXPECT_EQ(takeDiary(), "stage.started gate3.started");
}
