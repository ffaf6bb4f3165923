#pragma once
#include "engine/reflect/has_form.h"

#include <limits>
#include <utility>
#include <vector>

// What plays past its end. The numbers are those of the authored data.
enum class WrapMode {
    Authored = 0, // as the clip itself says; a curve holds its end
    Once = 1,
    Loop = 2,
    ToAndFro = 4,
    Hold = 8,
};

// One point of a curve. Tangents are slopes; one that is left out follows the straight line to the neighbour, and an
// infinite one makes a step.
struct CurveKey {
    static constexpr float STRAIGHT = std::numeric_limits<float>::quiet_NaN();

    float time = 0;
    float value = 0;
    float inTangent = STRAIGHT;
    float outTangent = STRAIGHT;
    int tangentMode = 0; // kept for the authors' tools
};

// A number that changes over time, authored as a few keys.
class Curve {
public:
    Curve() = default;
    Curve(std::vector<CurveKey> keys) { setKeys(std::move(keys)); }

    float at(float time) const;
    int count() const { return static_cast<int>(m_Keys.size()); }
    float endTime() const { return m_Keys.empty() ? 0 : m_Keys.back().time; }

    const std::vector<CurveKey>& keys() const { return m_Keys; }
    // Sorts them by time and works out the tangents that were left out.
    void setKeys(std::vector<CurveKey> keys);

    WrapMode before = WrapMode::Hold;
    WrapMode after = WrapMode::Hold;

private:
    std::vector<CurveKey> m_Keys;
};

HAS_FORM(Curve)
