#pragma once
#include "engine/object/component.h"

class UILabel;

// A place in a ranking: a medal for each of the first ones, a number for all others.
class PlaceMark : public Component {
public:
    void Show(int rank); // from 0
    // What prizes are for: the places from one to another, counted from 1. -1 has no end.
    void ShowBand(int from, int to);
    void Hide();

private:
    void ShowMedal(int rank);

    std::vector<Ref<SceneObject>> m_Medals;
    Ref<SceneObject> m_Badge;
    Ref<UILabel> m_Number;

    DESCRIBED(PlaceMark, Component)
};
