#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"
#include "engine/object/static.h"

// Holds the place of the publisher's plugin in builds for another kind of phone, and goes at once: there is none here.
class VeskalPluginiOS : public Component {
public:
    static VeskalPluginiOS* I();                                                      // none once it has gone
    static Static<Event<const std::string&, const std::string&>> OnLoginSuccessEvent; // key and advertising number

protected:
    void created() override;
    void destroyed() override;

private:
    DESCRIBED(VeskalPluginiOS, Component)
};
