#include "engine/input/input.h"
#include "engine/object/component.h"
#include "engine/scene/scenes.h"

// The film that tells the background of the story before the title. Any touch, Escape or Return ends it.
class OpeningFilm : public Component {
public:
    void End() { Scenes::current().close("Opening"); }

protected:
    void started() override { callLater(&OpeningFilm::End, m_Length); }
    void frame() override
    {
        if (input().key("Escape").wentDown || input().button("Submit").wentDown) End();
    }

private:
    double m_Length = 0;

    DESCRIBED(OpeningFilm, Component)
};
DESCRIBE(OpeningFilm)
{
    FIELDS(m_Length);
    OPERATIONS(End);
}
