#include "game/account/server_status_data.h"

DESCRIBE(ServerConfigData) { FIELDS(BuildVersion, BuildDownloadURL, ABVersion, ABMainfestURL, ABSourceURL); }
DESCRIBE(ServerListData) { FIELDS(Id, Name, Status, StatusFlag, OrderIndex, ServerAddressURL); }
DESCRIBE(ServerNameListData) { FIELDS(Id, Name); }
DESCRIBE(NewsData) { FIELDS(Msg, OrderIndex); }
