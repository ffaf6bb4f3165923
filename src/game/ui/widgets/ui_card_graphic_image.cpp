/*
 * Shows one card picture at a time, loaded on demand. Each SetCardGraphic overload takes the
 * picture reference out of its record, or null, and SetDynTexture drops the previous load before
 * it starts the next. Both callbacks handed to the loader set m_IsLoaded again, whatever came of
 * the load.
 */
#include "game/ui/widgets/ui_card_graphic_image.h"

#include "game/assets/loading/store_asset_path_util.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"

DESCRIBE(UICardGraphicImage) {}

template<class Info>
static const DynLoadedInlineTexture2DWithUVRect* cardOf(const Info* info)
{
    return info ? &info->cardGraphicRef : nullptr;
}

void UICardGraphicImage::SetCardGraphic(const CharBaseInfo* info) { SetDynTexture(cardOf(info)); }
void UICardGraphicImage::SetCardGraphic(const PilotInfo* info) { SetDynTexture(cardOf(info)); }
void UICardGraphicImage::SetCardGraphic(const ShipInfo* info) { SetDynTexture(cardOf(info)); }
void UICardGraphicImage::SetCardGraphic(const ShipCaptainInfo* info) { SetDynTexture(cardOf(info)); }

void UICardGraphicImage::SetDynTexture(const DynLoadedInlineTexture2DWithUVRect* imageRef)
{
    StoreAssetPathUtil::Unload(*this, IMAGE_REF_KEY);
    m_IsLoaded = !imageRef;
    if (!imageRef) return;
    // The show callback shares this copy, so the reference stays valid for it even if the caller's
    // record goes away.
    const auto wanted = std::make_shared<DynLoadedInlineTexture2DWithUVRect>(*imageRef);
    const Ref<UICardGraphicImage> self(this);
    const auto show = [self, wanted] {
        if (!self) return;
        // A failed load gives a null card, which disables the picture but still counts as
        // finished.
        Texture* card = wanted->isLoadResSuccess() ? wanted->getResLoaded() : nullptr;
        self->setTexture(card);
        self->setPlace(wanted->uvRect);
        self->setEnabled(card);
        self->m_IsLoaded = true;
    };
    const auto clear = [self] {
        if (!self) return;
        self->setTexture(nullptr);
        self->setEnabled(false);
        self->m_IsLoaded = true;
    };
    StoreAssetPathUtil::AsyncLoad(*this, IMAGE_REF_KEY, wanted.get(), show, {}, clear);
}
