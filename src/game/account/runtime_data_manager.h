#pragma once
#include "engine/object/component.h"

// What belongs to the running client: the chosen server, the sign-in, the server's clock.
class RuntimeDataManager : public Component {
public:
    // The live one; made on first use, and after it has gone not before the restart has forgotten it.
    static RuntimeDataManager* I();

    std::string HttpServerUrl; // ends in "?"
    std::string loginToken;

protected:
    void created() override;
    void destroyed() override;

private:
    DESCRIBED(RuntimeDataManager, Component)
};
