#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"
#include "engine/object/static.h"

// Stands for the publisher's plugin on another kind of phone. There is none here, so it destroys itself at once.
class VeskalPluginiOS : public Component {
public:
    static VeskalPluginiOS* I();                                                      // null once it is destroyed
    static Static<Event<const std::string&, const std::string&>> OnLoginSuccessEvent; // key and advertising number

protected:
    void created() override;
    void destroyed() override;

private:
    DESCRIBED(VeskalPluginiOS, Component)
};
