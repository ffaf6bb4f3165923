/*
 * Writes a count against what is needed and shows one of two bars: the partial one while the count
 * is short, the complete one from the needed count on.
 */
#include "game/ui/widgets/ui_shard_bar.h"

#include "engine/text/format.h"
#include "engine/ui/image.h"
#include "game/core/text/say.h"
#include "game/ui/widgets/parts.h"
#include "texts/UIText.h"

DESCRIBE(UIShardBar) { OPTIONAL_FIELDS(m_ShardText, m_ShardProgressBar, m_ShardProgressBar_Complete); }

void UIShardBar::SetShardBar(int curShard, int requireShard, bool isMax, bool isShowColor)
{
    const bool isEnough = curShard >= requireShard;
    // With colour, 3 of 10 gives a red 3 before "/10"; without it the 3 is white. At the maximum,
    // 12 becomes "12/---" with colour.
    if (!isMax)
        write(m_ShardText, format("{0}{1}</color>/{2}", !isEnough && isShowColor ? "<color=red>" : "<color=white>",
                                  curShard, requireShard));
    else if (isShowColor)
        write(m_ShardText, format("{0}/---", curShard));
    else
        write(m_ShardText, format("{0}/{1}({2})", curShard, requireShard, say(UIText::FULL)));
    show(m_ShardProgressBar, !isEnough);
    show(m_ShardProgressBar_Complete, isEnough);
    // Nothing needed counts as full, which also avoids dividing by zero.
    if (m_ShardProgressBar) m_ShardProgressBar->setAmount(requireShard ? float(curShard) / float(requireShard) : 1);
    if (m_ShardProgressBar_Complete) m_ShardProgressBar_Complete->setAmount(1);
}
