#pragma once
#include "engine/data/json.h"

class InventoryNet;

// Writes what replies say about the account and the activities into InventoryNet and RuntimeDataManager. Each operation
// is a table of sections, in the order in which they are applied; a section that is missing, or of another form than
// expected, changes nothing. An error ends the application there and reaches the caller.
class CmdHelper {
public:
    // Any reply may tell what has changed. Records are added and replaced, never removed.
    static bool ReadJsonUpdatePlayerInfo(const Json& json, InventoryNet* invInstance = nullptr);
    // The whole account after a sign-in, in place of the one before. Throws, with nothing changed, while the static
    // tables are not loaded and when the reply lacks what no account can do without.
    static bool ReadPlayerLoginInfo(const Json& json, InventoryNet* invInstance = nullptr);
    // Activities, shops and events. Pictures follow when they have come.
    static bool ReadJsonActivityData(const Json& activityObject, InventoryNet* invInstance = nullptr);
    // The news shown before the sign-in, once all their pictures are there.
    static bool ReadJsonNewsData(const Json& json);
    // The server's way out of a client that got stuck: a few harmless operations, called by name a moment later.
    static void HandleBugRecovery(const Json& json);
};
