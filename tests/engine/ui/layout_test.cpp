/*
 * Builds small trees of rows, columns, grids and labels and compares the sizes and corners they
 * come to with sums worked out by hand. No frame is stepped here, so reading a height, a width or
 * a position has to bring a pending layout up to date by itself. One test goes without sums and
 * holds a randomly changed tree against a fresh copy of it.
 */
#include "ui_test.h"

#include <random>

using Layouts = UITest;

TEST_F(Layouts, AColumnOfTitlesAndGridsFollowsItsContents)
{
    UIRect& page = make("Page", canvas.object(), {0, 0}, {320, 0});
    page.setFit(UIRect::Fit::HEIGHT);
    UIColumn& column = page.object().add<UIColumn>();
    column.setSpacing(4);
    column.setPadding({10, 10, 10, 10});
    for (int i = 0; i < 2; ++i) {
        UIRect& title = make("Title", page.object(), {}, {200, 30});
        title.setAnchors({0, 0.5f}, {1, 0.5f});
        UIRect& grid = make("Grid", page.object(), {}, {0, 0});
        grid.setAnchors({0, 0.5f}, {1, 0.5f});
        grid.setFit(UIRect::Fit::HEIGHT);
        grid.object().add<UIGrid>().setSpacing(0);
        for (int cell = 0; cell < 2 + 3 * i; ++cell) make("Cell", grid.object());
    }
    // Inside the padding the column is 320 - 20 = 300 wide, so a grid fits three cells of 100 on a
    // line: two cells need one line, five need two. The fours are the gaps between the four
    // children.
    EXPECT_EQ(page.height(), 20 + 30 + 4 + 100 + 4 + 30 + 4 + 200);
    EXPECT_EQ(UIRect::of(*page.object().child(0))->width(), 300);
    page.object().child(0)->setOn(false);
    page.object().child(1)->child(0)->destroy();
    page.object().child(1)->child(0)->setOn(false);
    // The hidden title takes its gap with it. A grid with nothing left to show is still a child:
    // it counts with height 0 and keeps its gap of 4.
    EXPECT_EQ(page.height(), 20 + 0 + 4 + 30 + 4 + 200);
}

TEST_F(Layouts, AGridWhoseLinesRunDownGrowsToTheRight)
{
    UIRect& grid = make("Grid", canvas.object(), {}, {0, 215});
    grid.setFit(UIRect::Fit::WIDTH);
    UIGrid& layout = grid.object().add<UIGrid>();
    layout.setSpacing(10);
    layout.setDownwards(true);
    for (int cell = 0; cell < 5; ++cell) make("Cell", grid.object());
    // A height of 215 holds two cells and a gap, 100 + 10 + 100, so five cells make three lines: 3
    // * 100 + 2 * 10.
    EXPECT_EQ(grid.width(), 320);
    const Vector2 corner = grid.worldCorners()[1];
    // Corner 1 is the upper left one. Cell 3 is the second in the second line, one step of 100 +
    // 10 to the right and one down.
    EXPECT_EQ(Vector2(UIRect::of(*grid.object().child(3))->worldCorners()[1]) - corner, Vector2(110, -110));
    // The width of 0 does not last, because the fit still sets it: one cell per line gives 5 * 100
    // + 4 * 10.
    grid.setSize({0, 100});
    EXPECT_EQ(grid.width(), 540);
}

TEST_F(Layouts, ARowAlignsWhatHasASizeAndSharesTheRest)
{
    UIRect& row = make("Row", canvas.object(), {}, {300, 50});
    UIRow& layout = row.object().add<UIRow>();
    layout.setSpacing(10);
    layout.setAlignment(TextAlignment::Right);
    UIRect& first = make("First", row.object(), {}, {40, 20});
    UIRect& second = make("Second", row.object(), {}, {60, 50});
    auto left = [&](const UIRect& rect) { return rect.worldCorners()[0].x - row.worldCorners()[0].x; };
    // The children and their gap take 40 + 10 + 60 = 110 of the 300, which leaves 190 in front.
    // Across the row the first one is centred: (50 - 20) / 2 = 15.
    EXPECT_EQ(left(first), 190);
    EXPECT_EQ(first.worldCorners()[0].y - row.worldCorners()[0].y, 15);
    second.setPreferredSize({100, -1});
    EXPECT_EQ(left(first), 150);
    UIRect& rest = make("Rest", row.object(), {}, {0, 50});
    // Anchors that stretch along the row mark a child that takes what the others leave, here 140.
    // Placed first, it fills the space in front, so the alignment has nothing left to move.
    rest.setAnchors({0, 0}, {1, 1});
    rest.object().setSiblingPosition(0);
    EXPECT_EQ(rest.width(), 300 - 40 - 100 - 20);
    EXPECT_EQ(left(first), 150);
    first.setSize({80, 20});
    EXPECT_EQ(rest.width(), 100);
}

TEST_F(Layouts, RowsThatAreHiddenFilledAndShownAgainCostOneLayout)
{
    UIRect& list = make("List", canvas.object(), {}, {200, 0});
    list.setFit(UIRect::Fit::HEIGHT);
    UIColumn& column = list.object().add<UIColumn>();
    std::vector<UILabel*> rows;
    for (int i = 0; i < 300; ++i) rows.push_back(&make<UILabel>("Row", list.object(), {}, {200, 20}));
    EXPECT_EQ(list.height(), 300 * 28 - 8);
    const int before = column.arrangements();
    for (int round = 0; round < 3; ++round) {
        for (UILabel* row : rows) row->object().setOn(false);
        for (size_t i = 0; i < rows.size(); ++i) {
            // Moving to place 0 puts the row filled last on top, so the order on screen becomes
            // the reverse of that in rows.
            rows[i]->object().setSiblingPosition(0);
            rows[i]->setText(std::to_string(i));
            rows[i]->object().setOn(true);
        }
    }
    EXPECT_GT(rows[299]->object().position().y, rows[298]->object().position().y);
    EXPECT_GT(rows[1]->object().position().y, rows[0]->object().position().y);
    // The three rounds leave one pending layout. The first position read above carries it out and
    // the later reads find it done.
    EXPECT_EQ(column.arrangements(), before + 1);
}

// Whatever is changed and read in between, everything stands where a fresh copy of the same screen puts it.
TEST_F(Layouts, ChangesLeaveNothingOldBehind)
{
    for (uint32_t seed = 1; seed <= 200; ++seed) {
        std::minstd_rand random(seed);
        auto roll = [&](int sides) { return int(random() >> 8) % sides; };
        auto some = [&] { return Vector2(roll(5) * 30, roll(5) * 30); };
        SceneObject& top = SceneObject::make("Top", &canvas.object());
        top.add<UIRect>();
        std::vector<SceneObject*> all{&top};
        auto any = [&]() -> SceneObject& { return *all[size_t(roll(int(all.size())))]; };
        for (int step = 0; step < 150; ++step) {
            SceneObject& object = any();
            UIRect& rect = *UIRect::of(object);
            switch (roll(15)) {
            case 0:
            case 1:
            case 2: {
                SceneObject& made = SceneObject::make("x" + std::to_string(step), &object);
                const int kind = roll(6);
                if (kind == 0)
                    made.add<UIRow>();
                else if (kind == 1)
                    made.add<UIColumn>();
                else if (kind == 2)
                    made.add<UIGrid>().setCell({20, 20});
                else if (kind == 3)
                    made.add<UILabel>().setText("some words that wrap");
                else
                    made.add<UIRect>();
                all.push_back(&made);
                break;
            }
            case 3: object.setOn(!object.isOn()); break;
            case 4: rect.setAnchors({0, 0}, {float(roll(2)), float(roll(2))}); break;
            case 5: rect.setSizeOffset(some()); break;
            case 6: rect.setFit(UIRect::Fit(roll(4))); break;
            case 7: rect.setPivot({float(roll(3)) / 2, 0.5f}); break;
            case 8: rect.setRatio(float(roll(3))); break;
            case 9: rect.setPreferredSize(roll(2) ? some() : Vector2(-1, -1)); break;
            case 10: object.setSiblingPosition(size_t(roll(3))); break;
            case 11: {
                SceneObject& parent = any();
                // Top must stay the root of what is copied later, and an object cannot go below
                // itself or its own descendants.
                if (&object != &top && &parent != &object && !parent.isBelow(object))
                    object.setParent(&parent, roll(2) ? Keep::WORLD : Keep::LOCAL);
                break;
            }
            case 12:
                if (UILabel* label = object.get<UILabel>()) label->setText(std::string(size_t(roll(40)), 'o'));
                break;
            case 13: rect.setSize(some()); break;
            // The value is thrown away: reading it settles the layout in the middle of the
            // changes, which later steps then have to undo correctly.
            case 14: object.position(); break;
            }
        }
        // The copy has the same settings but not the history. Both lists run through the tree in
        // the same order, so equal indexes mean the same element.
        const SceneObject& fresh = SceneObject::copy(top, canvas.object());
        const std::vector<UIRect*> rects = top.getBelow<UIRect>(), copies = fresh.getBelow<UIRect>();
        ASSERT_EQ(rects.size(), copies.size());
        for (size_t i = 0; i < rects.size(); ++i) {
            ASSERT_NEAR(glm::distance(rects[i]->size(), copies[i]->size()), 0, 0.01f)
                << seed << " " << rects[i]->object().path();
            ASSERT_NEAR(glm::distance(rects[i]->worldCorners()[0], copies[i]->worldCorners()[0]), 0, 0.01f)
                << seed << " " << rects[i]->object().path();
        }
    }
}

TEST_F(Layouts, ATextGivesItsElementTheRoomThatItNeeds)
{
    UILabel& label = make<UILabel>("Label", canvas.object(), {}, {100, 10});
    UIRect& rect = rectOf(label);
    label.setText("一二三四五六七八九十");
    rect.setFit(UIRect::Fit::HEIGHT);
    // The characters are about 20 wide, so five fit on a line of 100 and ten need two lines.
    const float twoLines = rect.height();
    label.setText("一二三");
    EXPECT_LT(rect.height(), twoLines * 0.6f);
    rect.setFit(UIRect::Fit::WIDTH);
    EXPECT_NEAR(rect.width(), 60, 2);
    rect.setFit(UIRect::Fit::NONE);
    // With a ratio of 2 the height follows from the width, 300 / 2, and the 10 given next is
    // passed over.
    rect.setRatio(2);
    rect.setSizeOffset({300, 10});
    EXPECT_EQ(rect.height(), 150);
}
