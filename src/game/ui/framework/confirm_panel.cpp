/*
 * Fills one dialog from a request: text, input line, rewards, buttons and mask. The buttons come
 * from a table with a row for each PanelType, and the reward slots from a pool that grows as
 * needed. Since the dialog is reused, Display sets the visibility of its optional parts each time,
 * so that nothing remains from the request before. A press hides the dialog and then runs the
 * handler stored under its index.
 */
#include "game/ui/framework/confirm_panel.h"

#include "engine/object/scene_object.h"
#include "engine/ui/button.h"
#include "engine/ui/element.h"
#include "engine/ui/input_field.h"
#include "engine/ui/label.h"
#include "engine/ui/rect.h"
#include "engine/ui/scroll_view.h"
#include "game/account/inventory_net.h"
#include "game/account/pibo_exchange.h"
#include "game/ui/widgets/ui_resource_item_slot.h"
#include "texts/UIText.h"

DESCRIBE(ConfirmPanel)
{
    FIELDS(m_DescText, m_ItemRow1, m_ItemScrollRect, m_ResourceItemPrefab, m_InputBox, m_InputField, m_BtnOK,
           m_BtnCancel, m_BtnOK_GetItem, m_BtnChange, m_BtnRed, m_BtnOKText, m_GreenBtnText, m_YellowBtnText,
           m_RedBtnText, m_TitleBar, m_TitleText, m_CongratIcon, m_EmptyCloseBtn, m_CloseBtn);
    OPTIONAL_FIELDS(m_BlackMask);
    OPERATIONS(OnButton);
}

namespace {
// One bit for each button, so that a row can combine them with | and ShowButtons can test them
// with &.
enum Buttons { OK = 1, GREEN = 2, YELLOW = 4, RED = 8, CANCEL = 16, CLOSE = 32 };

struct LayoutRow {
    ConfirmPanel::PanelType type;
    int buttons;
    TextName<> mainText = UIText::OK;
};
using enum ConfirmPanel::PanelType;
// Looked up by position and not by `type`, so the rows must keep the order of PanelType; a new
// type needs its row at the same place. YELLOW_CANCEL has the value 4 and finds the fifth row,
// whose buttons are 4 | 16 = 20.
constexpr LayoutRow LAYOUTS[] = {
    {OK_ONLY, OK | CLOSE},
    {OK_CANCEL, OK | CANCEL},
    {GREEN_CANCEL, GREEN | CANCEL},
    {GREEN_ONLY, GREEN | CLOSE},
    {YELLOW_CANCEL, YELLOW | CANCEL, UIText::GO_THERE},
    {YELLOW_ONLY, YELLOW | CLOSE, UIText::GO_THERE},
    {RED_CANCEL, RED | CANCEL},
    {RED_ONLY, RED | CLOSE},
    {OK_NO_CLOSE, OK},
    {CUSTOM, 0},
};
}

bool ConfirmPanel::CanDisplay(const PopupInfo& popupInfo) const
{
    return dynamic_cast<const ConfirmPopupInfo*>(&popupInfo);
}

void ConfirmPanel::Display(const PopupInfo& popupInfo)
{
    if (!CanDisplay(popupInfo)) return;
    // The cast relies on the check by CanDisplay just before it.
    const auto& request = static_cast<const ConfirmPopupInfo&>(popupInfo);
    FadeInPanel();

    m_DescText->setSize(float(request.m_FontSize));
    m_DescText->setText(request.m_Tips);
    m_DescText->setAlignment(request.m_TipsAlign);
    m_DescText->object().setOn(!request.m_Tips.empty());

    m_InputBox->setOn(request.m_ShowInputBox);
    if (request.m_ShowInputBox) m_InputField->setValue(request.m_DefaultInputText);

    ShowResources(request);
    ShowButtons(request);
    m_CongratIcon->setOn(request.m_ShowGetTitle);
    m_TitleBar->setOn(!request.m_TitleStr.empty());
    m_TitleText->setText(request.m_TitleStr);

    // Index 0 is for closing and 1 for the main button, as OnButton expects.
    m_HandlerList = {request.m_Handler1, request.m_Handler2};
    ShowMask(m_BlackMask, request);
}

void ConfirmPanel::ShowMask(const Ref<UIElement>& mask, const ConfirmPopupInfo& request)
{
    if (!mask) return;
    mask->setEnabled(request.m_ShowBlackMask);
    // With alpha 0 the mask cannot be seen, but it remains enabled if the request asks for a mask.
    mask->setColor({0, 0, 0, request.m_BlackMaskColorBlack ? 0.5f : 0});
}

void ConfirmPanel::ShowResources(const ConfirmPopupInfo& request)
{
    const std::vector<ResourceData>& rows = request.m_ResourceDataList;
    m_ItemScrollRect->object().setOn(!rows.empty());
    if (rows.empty()) return;
    // Adds only the slots that are lacking. After a request with 5 rows, one with 3 makes none and
    // the loop below hides the last two.
    while (m_ItemSlotList.size() < rows.size())
        m_ItemSlotList.push_back(&SceneObject::copy(*m_ResourceItemPrefab, *m_ItemRow1));
    for (size_t i = 0; i < m_ItemSlotList.size(); ++i) {
        m_ItemSlotList[i]->object().setOn(i < rows.size());
        if (i >= rows.size()) continue;
        // Only cash can be lucky, and only if the request asks for the check. If the usual sum
        // were 1000, a row of 2000 would set the first flag, 3000 the second, and any other sum
        // neither.
        const bool mayBeLucky = request.m_NeedCheckCritCoin && rows[i].ResourceType == "CASH";
        m_ItemSlotList[i]->SetInfoByResource(rows[i], IsNewGainResource(i, rows),
                                             mayBeLucky && rows[i].Qty == 2 * PiboExchange::CASH,
                                             mayBeLucky && rows[i].Qty == 3 * PiboExchange::CASH);
    }
    constexpr float TEN = 392, HALF_A_ROW = 40; // heights; half a row shows that the list can be scrolled
    UIRect& list = *m_ItemScrollRect->get<UIRect>();
    const float height = m_ItemRow1->get<UIRect>()->height();
    // Content up to 392 high gets a list of its own height. Anything higher gets 392 + 40 = 432
    // and has to be scrolled.
    list.setSize({list.width(), height > TEN ? TEN + HALF_A_ROW : height});
    m_ItemScrollRect->setPosition({0, 1});
}

// How many of it the account holds; empty for other kinds, such as cash.
static std::optional<int> ownedOf(const ResourceData& resource)
{
    // A missing record gives an empty value and not 0, so that IsNewGainResource cannot take it
    // for a match.
    auto shards = [&](const auto& group) -> std::optional<int> {
        const auto record = group.GetNetObject(resource.ResourceId);
        return record ? std::optional<int>(record->ShardCount) : std::nullopt;
    };
    switch (resource.GetTypeEnum()) {
    case ResourceDataEnum::CHAR_SHARD: return shards(account().unitGroup);
    case ResourceDataEnum::PILOT_SHARD: return shards(account().pilotGroup);
    case ResourceDataEnum::CAP_SHARD: return shards(account().shipCaptainGroup);
    case ResourceDataEnum::ITEM: {
        const auto item = account().itemGroup.GetNetObject(resource.ResourceId);
        return item ? std::optional<int>(item->Qty) : std::nullopt;
    }
    default: return {};
    }
}

bool ConfirmPanel::IsNewGainResource(size_t index, const std::vector<ResourceData>& resourceDataList)
{
    if (index >= resourceDataList.size()) return false;
    const ResourceData& asked = resourceDataList[index];
    int gained = 0;
    // The same resource may stand in several rows, so they are added up before the comparison.
    for (const ResourceData& row : resourceDataList)
        if (row.ResourceType == asked.ResourceType && row.ResourceId == asked.ResourceId) gained += row.Qty;
    // If all that the account holds came from these rows, there was none before. Rows of 3 and 2
    // with 5 held are new; with 7 held, 2 were there already. An empty value equals no number, so
    // cash is never new.
    return ownedOf(asked) == gained;
}

void ConfirmPanel::ShowButtons(const ConfirmPopupInfo& request)
{
    // The type is used as an index without a check, so it must be one of the values that have a
    // row.
    const LayoutRow& layout = LAYOUTS[size_t(request.m_PanelType)];
    const std::string& text = request.m_BtnText.empty() ? say(layout.mainText) : request.m_BtnText;
    struct {
        Buttons which;
        const Ref<UIButton>& button;
        const Ref<UILabel>& text;
    } const mainButtons[] = {
        {OK, m_BtnOK, m_BtnOKText},
        {GREEN, m_BtnOK_GetItem, m_GreenBtnText},
        {YELLOW, m_BtnChange, m_YellowBtnText},
        {RED, m_BtnRed, m_RedBtnText},
    };
    // All four main buttons are visited, so that the one of an earlier request is switched off.
    // CUSTOM has no bits and shows none of them.
    for (const auto& [which, button, label] : mainButtons) {
        button->object().setOn(layout.buttons & which);
        if (layout.buttons & which) label->setText(text);
    }
    m_BtnCancel->object().setOn(layout.buttons & CANCEL);
    m_EmptyCloseBtn->setEnabled(request.m_ShowEmptyCloseBtn);
    // The corner button appears only in rows with CLOSE, which are those with a single button
    // except OK_NO_CLOSE, and gives way when a tap beside the dialog closes it.
    m_CloseBtn->setOn((layout.buttons & CLOSE) && !request.m_ShowEmptyCloseBtn);
}

void ConfirmPanel::OnButton(int index)
{
    if (IsClosing()) return;
    // Copied before it runs, since the handler may request another dialog here and so replace
    // m_HandlerList. Hiding afterwards would close that new dialog.
    const Callback<> handler = m_HandlerList.at(size_t(index));
    Hide();
    handler();
}

std::string ConfirmPanel::GetInputText() const { return m_InputField->value(); }
