#pragma once
#include "engine/object/component.h"

class RecordPicture;
class SoundClip;
class SoundSource;
class Texture;
class UILabel;
class UIPicture;

// A page of the event centre on which a light runs over the prizes and stops on the one that is won. The layout
// `events/GameSide` has what all of these pages show: dates, picture and price of a try.
class PrizeGame : public Component {
public:
    bool IsPlaying() const { return !m_Try.done(); } // until the player has been told what he has won

protected:
    void Play(Task task) { m_Try = start(std::move(task)); }
    void StopPlaying() { stop(m_Try); }
    void ShowEvent(const std::string& time, const Ref<Texture>& picture);
    void ShowTicket(int itemId, bool isKnown = true);
    void Tick();
    // Runs the light over all places, slower with each round, and stops it on `target`.
    Task RunLight(int places, int target);
    virtual void LightUp(int) {} // lights only this place

private:
    TaskHandle m_Try;
    Task SelectLightLoopAnim(double pause, int places, int steps);

    Ref<UILabel> m_EventTime, m_TicketCount;
    Ref<UIPicture> m_EventImage;
    Ref<RecordPicture> m_TicketIcon;
    Ref<SoundSource> m_Sounds;
    Ref<SoundClip> m_TickSound;

    DESCRIBED(PrizeGame, Component)
};
