#pragma once
#include "engine/object/component.h"

class UICardGraphicImage;
class UICharDetailBox;
class UILabel;
struct NLPlayerClient;

// Seats for the players of a room, filled from the first one on. The three lists are equally long.
struct RoomSeats {
    const std::vector<Ref<UICharDetailBox>>& boxes;
    const std::vector<Ref<UICardGraphicImage>>& images;
    const std::vector<Ref<UILabel>>& names;

    // Who sits there, by places in the room; the others are not shown.
    std::vector<std::pair<int, std::shared_ptr<NLPlayerClient>>> Fill() const;
};

// All who go into the fight, side by side. Its picture stays on the screen while the battle loads.
class UICaptureScreenPanel : public Component {
public:
    void SetupPanel();

private:
    Task CaptureScreen(int playerCount);

    std::vector<Ref<UICharDetailBox>> m_PlayerBoxs;
    std::vector<Ref<UICardGraphicImage>> m_PlayerImage;
    std::vector<Ref<UILabel>> m_PlayerNames;

    DESCRIBED(UICaptureScreenPanel, Component)
};
