/*
 * Wraps names in a colour tag for the label. Units and ships find their colour in a table of bands
 * by quality, and units also get the steps above the start of their band. Pilots and captains
 * ignore the second argument and are white.
 */
#include "game/ui/widgets/ui_tarvex_name_text.h"

#include "engine/text/format.h"
#include "engine/ui/label.h"

DESCRIBE(UITarvexNameText) { FIELDS(m_NameText, m_DontChangeColor); }

namespace {
// A band reaches from `from` up to the next one's start, so a table must ascend.
struct Band {
    int from;
    const char* color;
};
}
static constexpr Band UNIT_BANDS[] = {{0, "lime"},    {3, "cyan"}, {7, "magenta"},
                                      {12, "orange"}, {18, "red"}, {25, "yellow"}};
static constexpr Band SHIP_BANDS[] = {{0, "lime"}, {1, "cyan"}, {2, "magenta"}, {3, "orange"}, {4, "red"}};

template<size_t N>
static const Band& bandOf(const Band (&bands)[N], int quality)
{
    // Quality 8 passes 3 and 7 and stops before 12: magenta. Below the first start it stays in the
    // first band, beyond the last start in the last.
    size_t place = 0;
    while (place + 1 < N && bands[place + 1].from <= quality) ++place;
    return bands[place];
}

static std::string colored(const char* color, const std::string& name)
{
    return format("<color={0}>{1}</color>", color, name);
}

std::string UITarvexNameText::ColoredTarvexName(const std::string& tarvexName, int tarvexQuality, bool isPlain)
{
    const Band& band = bandOf(UNIT_BANDS, tarvexQuality);
    // Quality 5 lies in the band from 3, so it gets "+2"; quality 3 gets no suffix. A plain name
    // loses its colour but keeps the steps.
    const int step = tarvexQuality - band.from;
    return colored(isPlain ? "white" : band.color, step < 1 ? tarvexName : format("{0}  +{1}", tarvexName, step));
}

void UITarvexNameText::SetTarvexName(const std::string& tarvexName, int tarvexQuality)
{
    m_NameText->setText(ColoredTarvexName(tarvexName, tarvexQuality, m_DontChangeColor));
}

void UITarvexNameText::SetShipName(const std::string& shipName, int shipQuality)
{
    m_NameText->setText(colored(m_DontChangeColor ? "white" : bandOf(SHIP_BANDS, shipQuality).color, shipName));
}

void UITarvexNameText::SetPilotName(const std::string& pilotName, int)
{
    m_NameText->setText(colored("white", pilotName));
}

void UITarvexNameText::SetShipCaptainName(const std::string& shipCaptainName, int)
{
    m_NameText->setText(colored("white", shipCaptainName));
}
