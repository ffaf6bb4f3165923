/*
 * Gives Asset its type description, with no fields or operations listed.
 */
#include "engine/object/asset.h"

DESCRIBE(Asset) {}
