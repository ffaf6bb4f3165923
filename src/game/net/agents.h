#pragma once
#include "engine/data/json.h"
#include "engine/event/event.h"
#include "engine/object/task.h"

#include <any>

class IHttpCommandBase;
class Texture;

// Work that follows a reply, such as fetching the pictures that it names. It runs beside the commands and stops
// silently when the game restarts:
//
//     auto agent = std::make_shared<ImageDownloadAgent>();
//     HttpCommandExecuter::AgentDoWork(agent, address, [agent](bool loaded) { if (loaded) Show(agent->Image); });
class AgentBase {
public:
    virtual ~AgentBase() = default;
    // The callback gets whether it worked; results are in the agent.
    virtual Task DoWork(Json param, Callback<bool> callback) = 0;

protected:
    // Ends with the command, however that ends.
    static Task WaitCommand(std::shared_ptr<IHttpCommandBase> cmd, Callback<> okHandler = {},
                            Callback<int> failHandler = {});
};

// Fetches the picture at an address.
class ImageDownloadAgent : public AgentBase {
public:
    Task DoWork(Json param, Callback<bool> callback) override;

    Ref<Texture> Image;
    std::any SrcObject; // whose picture it is, for whoever asked for it
};

// Fetches the item mall and the activities. Unused, as the sign-in brings both.
class LoginAgent : public AgentBase {
public:
    Task DoWork(Json param, Callback<bool> callback) override;
};
