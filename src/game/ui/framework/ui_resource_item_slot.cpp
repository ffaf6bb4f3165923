/*
 * Fills one reward cell from a resource: the marks for new and lucky gains, the icon and the line
 * of text. Icons are chosen by the name of the resource's type, so a row in m_KindIcons must spell
 * its kind as nameOf does.
 */
#include "game/ui/framework/ui_resource_item_slot.h"

#include "engine/object/scene_object.h"
#include "engine/ui/label.h"
#include "game/account/resource_data.h"

DESCRIBE(UIResourceItemSlot) { FIELDS(m_KindIcons, m_OtherIcon, m_IsNew, m_CritX2Icon, m_CritX3Icon, m_ItemDesc); }
DESCRIBE_AS(UIResourceItemSlot::KindIcon, "UIResourceItemSlot.KindIcon", __COUNTER__) { FIELDS(kind, icon); }

static bool isWholeThing(ResourceDataEnum kind)
{
    using enum ResourceDataEnum;
    return kind == CHAR || kind == PILOT || kind == SHIP || kind == SHIP_CAPTAIN;
}

void UIResourceItemSlot::SetInfoByResource(const ResourceData& targetData, bool isNewGain, bool isCritX2, bool isCritX3)
{
    m_IsNew->setOn(isNewGain);
    m_CritX2Icon->setOn(isCritX2);
    m_CritX3Icon->setOn(isCritX3);

    const std::string kind = nameOf(targetData.GetTypeEnum());
    bool known = false;
    // Rows that don't match are switched off too, so a cell filled again keeps no icon from
    // before.
    for (const KindIcon& row : m_KindIcons) {
        row.icon->setOn(row.kind == kind);
        known |= row.kind == kind;
    }
    m_OtherIcon->setOn(!known);

    std::string text = targetData.GetDisplayName();
    // With Qty 5 the name gets " x5"; a SHIP shows its name alone.
    if (!isWholeThing(targetData.GetTypeEnum())) text += " x" + std::to_string(targetData.Qty);
    m_ItemDesc->setText(text);
}
