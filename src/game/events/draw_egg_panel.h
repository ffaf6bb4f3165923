#pragma once
#include "engine/object/scene_object.h"
#include "game/account/resource_data.h"
#include "game/net/commands/event_commands.h"

class AudioMixerGroupManager;
class DrawEggGuest;
class DrawEggSide;
class SoundClip;
class SoundSource;
class UIInvItemSlot;
class UILabel;
class UIPicture;
struct EventDrawEggData;

// Draws eggs for cash or Pibo coins and shows them: a crane lowers the eggs, they glow in the colour of their prize's
// rarity and open; before a rare machine or pilot the show pauses. Then a notice lists the prizes. The player can skip
// the show; when he leaves the screen, the notice comes at once.
class DrawEggPanel : public Component {
public:
    void UpdateDisplay();
    void Draw(const DrawEggData& draw);
    bool IsBusy() const { return m_Step != Step::IDLE; }
    bool IsShowing() const; // until the player has closed the notice with the prizes

    void OnSkipBtnPress();
    // A lesson's own draw, which costs nothing and always brings the same.
    void OnTutorFakeDrawBtn();

protected:
    void created() override;
    void enabled() override;
    void disabled() override;

private:
    enum class Step { IDLE, ASKING, SHOWING, TOLD };
    using Prizes = std::vector<ResourceData>;

    static const EventDrawEggData* GetCurrentEventDrawEggData();
    void UpdateEventDisplay();
    Task CountDown();

    Task Ask(DrawEggData request);
    static Prizes getOfflineResources(int drawCount);
    template<class T>
    static void ShuffleResultList(std::vector<T>& list);
    void Present(int drawCount, Prizes prizes);
    Task asyncLoadDrawEggSceneAdditive(int drawCount);
    Task WaitloadDrawEggSceneAdditive();
    Task ShowPrizes();
    Task Greet(size_t egg);
    void HideEggs();
    void TellPrizes();
    void OnPrizesSeen();

    Step m_Step = Step::IDLE;
    Prizes m_ResultDataList;
    TaskHandle m_PlayAnitmationFunc, m_PrizeTask;
    int m_DrawEggEventId = 0; // 0: none

    // ---- authored
    std::vector<Ref<DrawEggSide>> m_Sides;
    Ref<UILabel> m_PiboCoinDrawTips1, m_PiboCoinDrawTips2, m_EventDrawTimeTxt;
    Ref<UIPicture> m_EventDrawPanelBg;
    Ref<SceneObject> m_EventDrawIcon;
    Ref<SceneObject> m_EggDrawRenderTexture, m_SkipBtn;
    std::vector<Ref<UIInvItemSlot>> m_Prizes; // each over its egg
    Ref<DrawEggGuest> m_Guest;
    Ref<AudioMixerGroupManager> m_SoundManager;
    Ref<SoundClip> m_DrawEggSound;
    Ref<SoundSource> m_Crack;
    std::vector<Ref<SoundClip>> m_CrackSounds; // by rarity, the lowest first

    DESCRIBED(DrawEggPanel, Component)
};
