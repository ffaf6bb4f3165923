#pragma once
#include "engine/object/component.h"
#include "game/tables/resource_data_slim.h"

class UILabel;
struct ItemmallData;
struct ResourceData;

// "Pibo coins x200"
std::string amountOf(const ResourceData& goods);

// A price with the icon of its currency.
class PriceTag : public Component {
public:
    void Show(ResourceDataEnum money, int amount);
    void ShowRmb(int fen); // hundredths: "¥6.5"
    void Show(const ItemmallData& product);
    void ShowOld(const ItemmallData& product); // before the discount

private:
    void Write(ResourceDataEnum money, const std::string& amount);

    Ref<SceneObject> m_Cash, m_Goldcoin, m_Pibocoin;
    Ref<UILabel> m_Amount;

    DESCRIBED(PriceTag, Component)
};
