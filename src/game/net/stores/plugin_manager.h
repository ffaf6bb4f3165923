#pragma once
#include "engine/object/component.h"

// Opens what the build's store brought along, before anybody signs in: the plugin of the store with the object that
// hears it, analytics, and sharing with friends of another app. It outlives scenes; after the restart of the game there
// is a new one.
class PluginManager : public Component {
public:
    static PluginManager* Instance(); // made on first use

    // Overrides the name under which servers know the store.
    void SetPluginChannelId(const std::string& channelId);
    // Ends when that has happened, or after a minute.
    static Task WaitGetChannelId();
    // Shows the player's invitation to his friends: 0 in a chat, 1 to all of them. Nothing without an invitation code.
    void Share(int mode);

protected:
    void created() override;
    void started() override;
    void quitting() override;
    void destroyed() override;

private:
    void AddPluginMsgManager();
    void InitPlugin();

    DESCRIBED(PluginManager, Component)
};
