#pragma once
#include "game/assets/references/dyn_loaded_inline_texture.h"
#include "game/tables/resource_data_slim.h"

class UIPicture;

// Shows the picture that a record names, in a widget that is filled again and again: at once when it is loaded,
// otherwise `meanwhile` until it has come. None is no picture; then nothing but `meanwhile` is seen.
void showPicture(UIPicture& picture, const DynLoadedInlineTexture2D* reference, const Ref<Texture>& meanwhile = {});

// The head or icon of a unit, pilot, ship, captain or item, also for its shards; none for anything else.
const DynLoadedInlineTexture2D* headOf(ResourceDataEnum kind, int id);
