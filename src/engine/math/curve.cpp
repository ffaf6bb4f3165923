/*
 * Keeps the keys of a curve in order of time and works out its value between them. Setting the
 * keys sorts them and puts a slope in place of a tangent that was left out. Evaluation relies on
 * both: it folds a time past the ends back if the mode asks for it, then finds the neighbours by
 * binary search.
 */
#include "engine/math/curve.h"

#include "engine/math/numbers.h"

#include <algorithm>
#include <cmath>

static bool isEarlier(float time, const CurveKey& key) { return time < key.time; }

static float slope(const CurveKey& left, const CurveKey& right)
{
    float seconds = right.time - left.time;
    return seconds > 0 ? (right.value - left.value) / seconds : 0;
}

static float between(const CurveKey& left, const CurveKey& right, float time)
{
    if (std::isinf(left.outTangent) || std::isinf(right.inTangent)) return left.value;
    float seconds = right.time - left.time;
    float t = (time - left.time) / seconds;
    float rise = right.value - left.value;
    // The straight line, and what the tangents bend it by: exact on straight pieces.
    float bendLeft = left.outTangent * seconds - rise;
    float bendRight = right.inTangent * seconds - rise;
    // The bend is 0 at t = 0 and t = 1, so both keys are met. From 0 to 1 in one second with flat
    // tangents, t = 0.25 gives 0.25 - 0.09375 = 0.15625.
    return left.value + t * rise + t * (1 - t) * (bendLeft * (1 - t) - bendRight * t);
}

void Curve::setKeys(std::vector<CurveKey> keys)
{
    m_Keys.clear();
    m_Keys.reserve(keys.size());
    for (const CurveKey& key : keys)
        m_Keys.insert(std::upper_bound(m_Keys.begin(), m_Keys.end(), key.time, isEarlier), key);

    for (size_t i = 0; i < m_Keys.size(); ++i) {
        CurveKey& key = m_Keys[i];
        float in = i > 0 ? slope(m_Keys[i - 1], key) : 0;
        float out = i + 1 < m_Keys.size() ? slope(key, m_Keys[i + 1]) : 0;
        if (std::isnan(key.inTangent)) key.inTangent = in;
        if (std::isnan(key.outTangent)) key.outTangent = out;
    }
}

float Curve::at(float time) const
{
    if (m_Keys.empty()) return 0;
    float start = m_Keys.front().time, end = m_Keys.back().time;
    if (time < start || time > end) {
        WrapMode mode = time < start ? before : after;
        if (mode == WrapMode::Loop) time = start + wrap(time - start, end - start);
        if (mode == WrapMode::ToAndFro) time = start + toAndFro(time - start, end - start);
    }
    // The first key later than `time`: among keys of the same time the last one counts, and
    // between() gets a span above 0.
    auto next = std::upper_bound(m_Keys.begin(), m_Keys.end(), time, isEarlier);
    if (next == m_Keys.begin()) return next->value;
    if (next == m_Keys.end()) return m_Keys.back().value;
    return between(*(next - 1), *next, time);
}
