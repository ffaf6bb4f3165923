#include "engine/object/scene_object.h"
#include "engine/ui/input_field.h"
#include "game/core/util/util.h"

#include <limits>

// Beside the field for a new name: takes only what a name may hold, so no blanks, and nobody pays for another name than
// he has read.
class NameField : public Component {
protected:
    void created() override
    {
        object().get<UIInputField>()->accepted = [](std::string_view typed) {
            std::string valid;
            Util::GetValidNameStr(typed, std::numeric_limits<int>::max(), valid);
            return valid;
        };
    }

    DESCRIBED(NameField, Component)
};
DESCRIBE(NameField) {}
