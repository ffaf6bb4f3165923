#include "engine/object/component.h"
#include "engine/scene/scenes.h"

// Leads from one scene of the workbench to another.
class SceneDoor : public Component {
public:
    void Open(const std::string& scene) { Scenes::current().open(scene); }

    DESCRIBED(SceneDoor, Component)
};
DESCRIBE(SceneDoor) { OPERATIONS(Open); }
