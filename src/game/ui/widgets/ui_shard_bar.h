#pragma once
#include "engine/object/component.h"

class UIFilled;
class UILabel;

// So many of what is needed, as a bar with its numbers.
class UIShardBar : public Component {
public:
    // `isMax`: there is no further step. With colour a count that is too small is red.
    void SetShardBar(int curShard, int requireShard, bool isMax, bool isShowColor);

private:
    Ref<UILabel> m_ShardText;
    Ref<UIFilled> m_ShardProgressBar, m_ShardProgressBar_Complete;

    DESCRIBED(UIShardBar, Component)
};
