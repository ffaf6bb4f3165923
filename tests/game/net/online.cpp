#include "online.h"

DESCRIBE(Dialog) {}
