#pragma once
#include "engine/net/transfer.h"

// Shared by the handle and the network while the transfer runs.
struct Transfer::State {
    Request request;
    std::string server;
    Network* network = nullptr; // none once it is done
    int number = 0;             // 0 while it waits for its turn
    double sentAt = -1;         // below 0 until the first poll after it was sent
    double heardAt = 0;         // when it was sent, or the last byte came
    size_t received = 0;
    size_t expected = 0;
    int status = 0;
    bool done = false;
    std::string error;
    std::string body;

    void finish(std::string why)
    {
        error = std::move(why);
        done = true;
        network = nullptr;
    }
};
