/*
 * Checks how YAML files become objects: fields, templates used inside other files, bindings of
 * events to operations, scenes, and the messages for mistakes. Files are put into a Content under
 * their paths with the ending, while references name them without it. make() gives a live object
 * and object() the loaded source, and what goes wrong is gathered in problems(). Calls made
 * through events leave their notes in a diary, which takeDiary() hands over.
 */
#include "authored_types.h"

using AuthoredFiles = ObjectTest;

static constexpr char SHOP[] = R"(name: Shop
with:
  Shop:
    title: 007
    rowTemplate: parts/Row
    light: Hall/Lamp
    rows:
      - {title: first, finishes: [PAINTED, 2]}
      - {price: 7, buy: none}
    groups: [&cheap {costs: [1, 2]}, *cheap]
    corner: [1, 2.5, -3]
    onGo: Pick
children:
  - name: Hall
    children:
      - name: Lamp
        active: false
        with: {Lamp: {color: '#ff000080', picture: ui/arrow}}
  - use: parts/Row
    set: {Label.power: 8, Label.active: false}
    as: ['knobs[]', 'rows[0].buy']
    onClick: [Pick(2), Pick(two), Show(Hall/Lamp), Hall.setOn(false)]
  - name: Second
    use: parts/Row
    as: Shop.knobs[2]
    onChange: [Turn, Open]
)";

// The lamp's power of 1 differs from the class's 3 and from the 8 that Shop sets in its first row,
// so a test can tell which of the three won.
static constexpr char ROW[] = R"(with: {Knob: }
children:
  - name: Label
    with: {Lamp: {power: 1}}
)";

// The frame leads back to the picture itself, so loading has to cope with a circle.
static constexpr char ARROW[] = "asset: Picture\ncolor: [0, 1, 0]\nframe: ui/arrow\n";

static void putShop(Content& content)
{
    content.put("screens/Shop.yaml", SHOP);
    content.put("parts/Row.yaml", ROW);
    content.put("ui/arrow.yaml", ARROW);
}

TEST_F(AuthoredFiles, AScreenComesToLifeWithItsFieldsCopiesAndBindings)
{
    Content content("");
    putShop(content);
    SceneObject& object = content.make("screens/Shop");
    Shop& shop = *object.get<Shop>();
    EXPECT_EQ(shop.title, "007");
    EXPECT_EQ(shop.corner, Vector3(1, 2.5, -3));
    EXPECT_TRUE(shop.rowTemplate->isTemplate());
    Lamp& lamp = *object.findBelow("Lamp")->get<Lamp>();
    EXPECT_EQ(shop.light.get(), &lamp);
    EXPECT_EQ(lamp.power, 3);
    EXPECT_EQ(lamp.picture->color, (Color{0, 1, 0, 1}));
    EXPECT_EQ(lamp.picture->frame, lamp.picture);
    // A value may stand as a name or as its number, here 2 for TRIMMED.
    EXPECT_EQ(shop.rows[0].finishes, (std::vector{Finish::PAINTED, Finish::TRIMMED}));
    EXPECT_EQ(shop.rows[0].price, 5);

    SceneObject& first = *object.findBelow("Row");
    // knobs[] appends and takes place 0, while knobs[2] makes the list long enough for itself,
    // which leaves place 1 empty.
    EXPECT_EQ(shop.knobs[0].get(), first.get<Knob>());
    EXPECT_EQ(shop.rows[0].buy.get(), first.get<Knob>());
    EXPECT_FALSE(shop.knobs[1]);
    EXPECT_EQ(shop.knobs[2]->object().name(), "Second");
    EXPECT_EQ(first.findBelow("Label")->get<Lamp>()->power, 8);
    EXPECT_EQ(shop.knobs[2]->object().findBelow("Label")->get<Lamp>()->power, 1);

    // The operations run in the order of the list. Pick(2) reaches the form for int, Pick(two) the
    // one for text, and Hall.setOn leaves no note, so Hall itself is looked at afterwards.
    first.get<Knob>()->onClick();
    EXPECT_EQ(takeDiary(), "pick2 pick two show Lamp");
    EXPECT_FALSE(object.findBelow("Hall")->isOn());
    // Turn receives the event's own value, Open does without it.
    shop.knobs[2]->onChange(false);
    EXPECT_EQ(takeDiary(), "off open");
    (*shop.onGo)(4);
    EXPECT_EQ(takeDiary(), "pick4");

    // The YAML alias *cheap gives the same Group, not an equal copy.
    EXPECT_EQ(content.object("screens/Shop")->get<Shop>()->groups[0],
              content.object("screens/Shop")->get<Shop>()->groups[1]);
}

TEST_F(AuthoredFiles, AUsedFileKeepsItsFieldsWithAnotherClass)
{
    Content content("");
    content.put("Post.yaml", "with: {Lamp: {power: 5}}");
    content.put("Street.yaml", "use: Post\ninstead: {Lamp: Lantern}\nwith: {Lantern: {wicks: 2}}");
    SceneObject& object = content.make("Street");
    // A second Lamp would mean that the Lantern was added instead of taking the place of the one
    // in Post.
    ASSERT_EQ(object.getAll<Lamp>().size(), 1u);
    EXPECT_EQ(object.get<Lantern>()->power, 5);
    EXPECT_EQ(object.get<Lantern>()->wicks, 2);
    content.put("Dark.yaml", "use: Post\ninstead: {Lamp: Knob}");
    content.object("Dark");
    ASSERT_EQ(content.problems().size(), 1u);
    EXPECT_EQ(content.problems()[0].full(), R"(Dark.yaml:2: "Knob" is no kind of "Lamp")");
}

TEST_F(AuthoredFiles, ASceneFillsFieldsOfOneFileFromAnother)
{
    Content content("");
    putShop(content);
    content.put("scenes/Hub.yaml", R"(roots:
  - use: screens/Shop
  - name: Yard
    children: [{name: Sun, with: {Lamp: }, as: Shop.outside}]
)");
    std::vector<SceneObject*> roots = content.scene("scenes/Hub");
    ASSERT_EQ(roots.size(), 2u);
    EXPECT_EQ(roots[0]->get<Shop>()->outside->object().name(), "Sun");
    for (SceneObject* root : roots) root->dropTemplate();
}

TEST_F(AuthoredFiles, EachMistakeIsNamedWithItsFileAndLine)
{
    struct Case {
        const char* was;
        const char* is;
        const char* problem;
    };
    // A reference that is missing altogether is reported at the line of its component, 3, since it
    // has no line of its own.
    const Case cases[] = {
        {"title: 007", "titel: 007", R"(screens/Shop.yaml:4: Shop has no field "titel", did you mean "title"?)"},
        {"  Shop:", "  Shap:", R"(screens/Shop.yaml:3: there is no component class "Shap", did you mean "Shop"?)"},
        {"rowTemplate: parts/Row", "rowTemplate: parts/Raw",
         R"(screens/Shop.yaml:5: Shop.rowTemplate: "parts/Raw" leads nowhere, did you mean "parts/Row"?)"},
        {"light: Hall/Lamp", "light: Hall",
         "screens/Shop.yaml:6: Shop.light: there is no fitting component on Shop/Hall"},
        {"    light: Hall/Lamp\n", "",
         "screens/Shop.yaml:3: Shop.light on Shop is not filled; write none if it should stay so"},
        {"name: Second", "name: Hall", R"(screens/Shop.yaml:22: Knob.onClick: "Hall" leads to two objects)"},
        {"PAINTED", "PAINTD",
         R"(screens/Shop.yaml:8: Shop.rows[0].finishes[0] takes one of PRIMER, PAINTED, TRIMMED, not "PAINTD")"},
        {"price: 7", "price: x", R"(screens/Shop.yaml:9: Shop.rows[1].price takes a whole number, not "x")"},
        {", buy: none", "",
         "screens/Shop.yaml:3: Shop.rows[1].buy on Shop is not filled; write none if it should stay so"},
        {"[1, 2.5, -3]", "[1, 2.5]", "screens/Shop.yaml:11: Shop.corner takes a list of 3 numbers"},
        {"Turn, Open", "Trun",
         R"(screens/Shop.yaml:26: Knob.onChange: no component at or above has the operation "Trun", did you mean "Turn"?)"},
        {"Turn, Open", "Pick", "screens/Shop.yaml:26: Knob.onChange: no form of Shop.Pick takes this event"},
        {"Pick(2)", "Turn(2)", "screens/Shop.yaml:22: Knob.onClick: Shop.Turn does not take (2)"},
        {"as: Shop.knobs[2]", "as: Shop.light",
         "screens/Shop.yaml:25: as Shop.light: there is no fitting component on Second"},
        {"as: Shop.knobs[2]", "as: Shop.knbs[2]",
         R"(screens/Shop.yaml:25: Shop has no field "knbs", did you mean "knobs"?)"},
        {"onChange:", "onChanged:",
         R"(screens/Shop.yaml:26: no key or event "onChanged" here, did you mean "onChange"?)"},
        {"Label.power: 8", "Labl.power: 8", R"(screens/Shop.yaml:20: "Labl" leads to nothing below Row)"},
        {"picture: ui/arrow", "picture: ui/arow",
         R"(screens/Shop.yaml:18: Lamp.picture: "ui/arow" leads nowhere, did you mean "ui/arrow"?)"},
        {"{Lamp: {color: '#ff000080', picture: ui/arrow}}", "Lamp",
         R"(screens/Shop.yaml:18: "with" is a list of components: {Lamp: })"},
        {"name: Second", "name: Caf\xe9", "screens/Shop.yaml:23: this is not saved as UTF-8"},
        {"children:\n", "children:\n\t", "screens/Shop.yaml:14: a tab stands here: lines are moved in with blanks"},
        {"active: false\n", "active: false\n        active: true\n",
         R"(screens/Shop.yaml:18: "active" stands here twice)"},
        {"use: parts/Row", "use: screens/Shop", "screens/Shop.yaml:19: screens/Shop uses itself"},
    };
    for (const Case& mistake : cases) {
        // A new Content for each case keeps the problems of one out of the next.
        Content content("");
        putShop(content);
        std::string text = SHOP;
        text.replace(text.find(mistake.was), std::string_view(mistake.was).size(), mistake.is);
        content.put("screens/Shop.yaml", text);
        content.object("screens/Shop");
        std::string problems;
        for (const Problem& problem : content.problems()) problems += problem.full() + "\n";
        // One mistake can bring further problems after it, so just the first is compared.
        EXPECT_EQ(problems.substr(0, problems.find('\n')), mistake.problem);
    }
}
