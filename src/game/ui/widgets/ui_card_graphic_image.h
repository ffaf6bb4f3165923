#pragma once
#include "engine/ui/image.h"

class CharBaseInfo;
class DynLoadedInlineTexture2DWithUVRect;
class PilotInfo;
class ShipCaptainInfo;
class ShipInfo;

// The large picture of a unit, pilot, ship or captain. It is loaded for as long as it is shown; none shows nothing.
class UICardGraphicImage : public UIPicture {
public:
    static constexpr char IMAGE_REF_KEY[] = "image.texture";

    void SetCardGraphic(const CharBaseInfo* info);
    void SetCardGraphic(const PilotInfo* info);
    void SetCardGraphic(const ShipInfo* info);
    void SetCardGraphic(const ShipCaptainInfo* info);
    void SetDynTexture(const DynLoadedInlineTexture2DWithUVRect* imageRef);
    bool IsLoaded() const { return m_IsLoaded; } // false while one is on its way

private:
    bool m_IsLoaded = true;

    DESCRIBED(UICardGraphicImage, UIPicture)
};
