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

    // Returns the players that are shown, each with his place in the room. Free seats are hidden.
    std::vector<std::pair<int, std::shared_ptr<NLPlayerClient>>> Fill() const;
};

// Shows all players of the battle side by side and takes a picture of it for the loading screen.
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
