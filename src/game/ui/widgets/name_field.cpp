#include "engine/object/scene_object.h"
#include "engine/ui/input_field.h"
#include "game/core/util/util.h"

#include <limits>

// Beside the field for a new name: what no name may hold, such as blanks, disappears while it is typed, so that nobody
// pays for another name than he has read.
class NameField : public Component {
protected:
    void frame() override
    {
        auto* field = object().get<UIInputField>();
        if (!field->isInteractable()) return; // it only shows the name
        std::string valid;
        Util::GetValidNameStr(field->value(), std::numeric_limits<int>::max(), valid);
        field->setValue(valid);
    }

    DESCRIBED(NameField, Component)
};
DESCRIBE(NameField) {}
