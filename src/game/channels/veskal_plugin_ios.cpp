/*
 * Claims the place of the live instance and then destroys its own object, so I() finds it only
 * until destroyed() gives the claim up.
 */
#include "game/channels/veskal_plugin_ios.h"

#include "engine/object/single.h"

DESCRIBE(VeskalPluginiOS) {}

Static<Event<const std::string&, const std::string&>> VeskalPluginiOS::OnLoginSuccessEvent;

VeskalPluginiOS* VeskalPluginiOS::I() { return Single<VeskalPluginiOS>::live(); }
void VeskalPluginiOS::created()
{
    Single<VeskalPluginiOS>::claim(this);
    object().destroy();
}
void VeskalPluginiOS::destroyed() { Single<VeskalPluginiOS>::release(this); }
