#include "engine/ui/scroll_view.h"

struct ResourceData;

// A page without contents yet. No layout uses it.
class UICashPanel : public Component {
public:
    void BuyItemmall(int) {}
    void SetupList(const std::vector<ResourceData>&) {}

private:
    Ref<UIScrollView> m_BuyCoinRect;
    Ref<SceneObject> m_BuyCoinPrefab;

    DESCRIBED(UICashPanel, Component)
};
DESCRIBE(UICashPanel)
{
    OPTIONAL_FIELDS(m_BuyCoinRect, m_BuyCoinPrefab);
    OPERATIONS(BuyItemmall);
}
