#pragma once
#include "engine/object/component.h"

class UILabel;

// A name in the colour of its quality, with the steps that it is above the beginning of that colour.
class UITarvexNameText : public Component {
public:
    void SetTarvexName(const std::string& tarvexName, int tarvexQuality);
    void SetPilotName(const std::string& pilotName, int pilotRare);
    void SetShipName(const std::string& shipName, int shipQuality);
    void SetShipCaptainName(const std::string& shipCaptainName, int shipCaptainStar);

    // "<color=cyan>Paper Heron  +2</color>"
    static std::string ColoredTarvexName(const std::string& tarvexName, int tarvexQuality, bool isPlain = false);

private:
    Ref<UILabel> m_NameText;
    bool m_DontChangeColor = false; // white, whatever the quality

    DESCRIBED(UITarvexNameText, Component)
};
