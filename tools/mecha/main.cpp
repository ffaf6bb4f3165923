// Draws pictures of fighting machines to look at: several side by side, or one in several moments of its movements.
//
//     mecha PICTURE.png FOLDER Units/1003 Units/1004 ...        each from the front and from behind
//     mecha PICTURE.png FOLDER Units/1003 : Idle Walk Melee_A   a row of moments for each state of its machine
//                                         : Idle,lowerWalk=1,strafeLeftWeight=1    the same with parameters
#include "../viewing/studio.h"
#include "engine/animation/animator.h"
#include "engine/device/log.h"
#include "engine/text/number.h"

#include <cstdio>

static constexpr int WIDTH = 240, HEIGHT = 280, MOMENTS = 8;

// A machine before the camera, which walks around it.
class Model {
public:
    Model(Studio& studio, const std::string& name) : m_Studio(studio), m_Object(studio.content().make("Models/" + name))
    {
        if (auto* body = m_Object.getFirstBelow<SkinnedRenderer>())
            m_Height = std::max(body->bounds().highest().y, 1.0f);
    }
    ~Model() { m_Object.destroy(); }

    Animator& animator() { return *m_Object.need<Animator>(); }
    Image shoot(float angle, double seconds)
    {
        m_Studio.lookAt({0, m_Height * 0.52f, 0}, m_Height * 2.37f, rotationFromAngles(9, 180 + angle, 0));
        m_Studio.pass(seconds);
        return m_Studio.shoot();
    }

private:
    Studio& m_Studio;
    SceneObject& m_Object;
    float m_Height = 1;
};

// "Idle,lowerWalk=1": the state, played from its start.
static void show(Animator& animator, std::string_view wanted)
{
    const size_t end = wanted.find(',');
    const std::string_view state = wanted.substr(0, end);
    animator.play(state, 0);
    if (animator.state().name != state) throw std::invalid_argument("there is no state " + std::string(state));
    for (size_t at = end; at < wanted.size();) {
        const size_t sign = wanted.find('=', at), next = std::min(wanted.find(',', at + 1), wanted.size());
        if (sign >= next) throw std::invalid_argument("a parameter needs a value: " + std::string(wanted));
        const AnimationId name = wanted.substr(at + 1, sign - at - 1);
        const float value = readNumber<float>(wanted.substr(sign + 1, next - sign - 1)).value_or(0);
        animator.setFloat(name, value); // only the one of the parameter's kind counts
        animator.setInt(name, int(value));
        animator.setBool(name, value != 0);
        at = next;
    }
}

int main(int argc, char** argv)
{
    if (argc < 4)
        return std::puts("mecha PICTURE.png FOLDER UNIT ...   or   mecha PICTURE.png FOLDER UNIT : STATE ..."), 2;
    try {
        Studio studio(WIDTH, HEIGHT, {0x5B, 0x66, 0x78}, argv[2]);
        const std::vector<std::string> names(argv + 3, argv + argc);
        if (names.size() < 3 || names[1] != ":") {
            Sheet sheet(int(names.size()), 2, WIDTH, HEIGHT);
            for (size_t i = 0; i < names.size(); ++i) {
                Model model(studio, names[i]);
                sheet.put(int(i), 0, model.shoot(28, 0.5));
                sheet.put(int(i), 1, model.shoot(205, 0.5));
            }
            sheet.save(argv[1]);
            return 0;
        }
        Sheet sheet(MOMENTS, int(names.size()) - 2, WIDTH, HEIGHT);
        Model model(studio, names[0]);
        Animator& animator = model.animator();
        animator.setInt("action", 0); // no action, which would start another state
        for (size_t row = 2; row < names.size(); ++row) {
            show(animator, names[row]);
            model.shoot(0, 0);
            const double step = double(animator.state().length) / (animator.state().loops ? MOMENTS : MOMENTS - 1);
            for (int i = 0; i < MOMENTS; ++i) sheet.put(i, int(row) - 2, model.shoot(70, i ? step : 0));
        }
        sheet.save(argv[1]);
        return 0;
    } catch (const std::exception& error) {
        Log::error(error.what());
        return 1;
    }
}
