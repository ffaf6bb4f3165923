#include "engine/app/engine.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/input_module.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "engine/ui/rect.h"
#include "engine/ui/scaler.h"

#include <benchmark/benchmark.h>

namespace {
struct Screen {
    Engine engine;
    SceneObject& canvas = SceneObject::make("Canvas");
    std::vector<UILabel*> labels;
    std::vector<UIImage*> images;

    explicit Screen(int rows, bool isList = true)
    {
        canvas.add<UICanvas>();
        canvas.add<UIScaler>();
        SceneObject::make("Events").add<UIMouseModule>();
        if (isList) canvas.add<UIColumn>();
        for (int i = 0; i < rows; ++i) {
            SceneObject& row = SceneObject::make("Row", &canvas);
            images.push_back(&row.add<UIImage>());
            SceneObject& text = SceneObject::make("Text", &row);
            labels.push_back(&text.add<UILabel>());
        }
        engine.step(0.001);
    }
};
}

// A screen of 1,000 elements on which nothing happens, against a look at each of them.
static void RestingScreen(benchmark::State& state)
{
    Screen screen(500);
    for (auto _ : state) screen.engine.step(0.0001);
}
BENCHMARK(RestingScreen);

static void visit(SceneObject& object, int& count)
{
    count += object.isActive();
    for (size_t i = 0; i < object.childCount(); ++i) visit(*object.child(i), count);
}

static void RestingScreen_Limit(benchmark::State& state)
{
    Screen screen(500);
    for (auto _ : state) {
        int count = 0;
        visit(screen.canvas, count);
        benchmark::DoNotOptimize(count);
    }
}
BENCHMARK(RestingScreen_Limit);

// A list that is hidden, filled and shown again, against the same texts and images where nothing needs a layout: both
// until they can be drawn.
static void fill(Screen& screen, int round)
{
    for (size_t i = 0; i < screen.labels.size(); ++i) {
        screen.labels[i]->setText("Row " + std::to_string(round + int(i)));
        screen.images[i]->setColor({1, 1, 1, float(round % 2)});
    }
}

static void RefilledList(benchmark::State& state)
{
    Screen screen(300);
    int round = 0;
    for (auto _ : state) {
        for (UIImage* row : screen.images) row->object().setOn(false);
        fill(screen, ++round);
        for (UIImage* row : screen.images) row->object().setOn(true);
        UICanvas::layOut();
        screen.canvas.get<UICanvas>()->picture();
    }
}
BENCHMARK(RefilledList);

static void RefilledList_Limit(benchmark::State& state)
{
    Screen screen(300, false);
    int round = 0;
    for (auto _ : state) {
        fill(screen, ++round);
        screen.canvas.get<UICanvas>()->picture();
    }
}
BENCHMARK(RefilledList_Limit);

// One thing moves on a full screen, so that all of it is put together anew.
static void MovingScreen(benchmark::State& state)
{
    Screen screen(500);
    int round = 0;
    for (auto _ : state) {
        screen.images[0]->setColor({1, 1, 1, float(++round % 2)});
        screen.canvas.get<UICanvas>()->picture();
    }
}
BENCHMARK(MovingScreen);

// Device steps of a full screen; the limit is one for each texture and clip area in use.
static void ScreenSteps(benchmark::State& state)
{
    Screen screen(500);
    for (auto _ : state) benchmark::DoNotOptimize(screen.canvas.get<UICanvas>()->picture().steps());
    state.SetLabel("device steps: " + std::to_string(screen.canvas.get<UICanvas>()->picture().steps()));
}
BENCHMARK(ScreenSteps);
