/*
 * Turns the keys of each track into a table of evenly spaced rows, so that playing a clip only has
 * to mix two neighbouring rows. loaded() fixes the number of rows and how each track mixes, and
 * then sample() fills one column per track; it needs both to be ready. at() finds the two rows for
 * a time.
 */
#include "engine/animation/animation_clip.h"

#include "engine/math/numbers.h"
#include "engine/math/rotation.h"

DESCRIBE(AnimationTrack)
{
    FIELDS(field, keys);
    OPTIONAL_FIELDS(path, component, smooth);
}

DESCRIBE(AnimationEvent) { FIELDS(time, call); }

DESCRIBE(AnimationClip)
{
    FIELDS(length);
    OPTIONAL_FIELDS(loop, tracks, events);
}

// Flags, whole numbers and enums have nothing sensible between two values, so they step. An
// unknown component or field counts as blended.
static AnimationClip::Mix mixOf(const AnimationTrack& track)
{
    using Mix = AnimationClip::Mix;
    if (track.component.empty()) {
        if (track.field == "rotation") return Mix::Rotation;
        return track.field == "active" ? Mix::Stepped : Mix::Blended;
    }
    const Type* type = Type::find(track.component);
    const Field* field = type ? type->field(track.field) : nullptr;
    if (!field) return Mix::Blended;
    if (*field->kind == kindOf<Quaternion>()) return Mix::Rotation;
    Shape shape = field->kind->shape;
    return shape == Shape::Bool || shape == Shape::Int || shape == Shape::Enum ? Mix::Stepped : Mix::Blended;
}

// key[0] is the time. Four entries in a rotation track are the time and three angles; otherwise up
// to four numbers are copied and absent ones stay 0.
static Vector4 valueOf(const std::vector<float>& key, AnimationClip::Mix mix)
{
    if (mix == AnimationClip::Mix::Rotation && key.size() == 4) {
        Quaternion rotation = rotationFromAngles(key[1], key[2], key[3]);
        return {rotation.x, rotation.y, rotation.z, rotation.w};
    }
    Vector4 value(0);
    for (size_t i = 1; i < key.size() && i < 5; ++i) value[int(i) - 1] = key[i];
    return value;
}

void AnimationClip::loaded()
{
    // Half a second gives 30 steps and so 31 rows. Taking off 0.01 keeps a rounding error such as
    // 30.000002 from adding a row; a length of 0 still gets one.
    m_RowCount = size_t(std::ceil(std::max(length, 0.0f) * 60 - 0.01f)) + 1;
    m_Rows.assign(m_RowCount * tracks.size(), Vector4(0));
    m_Mixes.clear();
    for (const AnimationTrack& track : tracks) m_Mixes.push_back(mixOf(track));
    for (size_t track = 0; track < tracks.size(); ++track) sample(track);
}

// The slope at each key, so that the curve passes it smoothly. At both ends the movement is at rest.
static Vector4 between(const std::vector<Vector4>& values, const std::vector<float>& times, size_t next, float factor,
                       bool smooth)
{
    const Vector4 &from = values[next - 1], &to = values[next];
    if (!smooth) return from + (to - from) * factor;
    auto slope = [&](size_t key) {
        if (key == 0 || key + 1 == values.size()) return Vector4(0);
        return (values[key + 1] - values[key - 1]) / (times[key + 1] - times[key - 1]);
    };
    float seconds = times[next] - times[next - 1];
    float rest = 1 - factor;
    // A cubic Hermite curve: factor 0 gives `from`, 1 gives `to`, and halfway both count half,
    // plus an eighth of the seconds times the difference of the slopes.
    return from * (rest * rest * (1 + 2 * factor)) + to * (factor * factor * (3 - 2 * factor)) +
           slope(next - 1) * (seconds * factor * rest * rest) - slope(next) * (seconds * factor * factor * rest);
}

void AnimationClip::sample(size_t track)
{
    std::vector<Vector4> values;
    std::vector<float> times;
    for (const std::vector<float>& key : tracks[track].keys) {
        // Keys must rise in time. Of two at the same time the first wins, which also keeps the
        // divisions by time differences away from zero.
        if (key.empty() || (!times.empty() && key[0] <= times.back())) continue;
        Vector4 value = valueOf(key, m_Mixes[track]);
        // A quaternion and its negative are the same rotation; the sign nearer to the previous key
        // makes the blend turn the short way.
        if (m_Mixes[track] == Mix::Rotation && !values.empty() && glm::dot(values.back(), value) < 0) value = -value;
        times.push_back(key[0]);
        values.push_back(value);
    }
    if (times.empty()) return;

    for (size_t row = 0; row < m_RowCount; ++row) {
        float time = m_RowCount > 1 ? length * float(row) / float(m_RowCount - 1) : 0;
        constexpr float ROUNDING = 1e-4f;
        // The first key after this row. The tolerance lets a row that rounding puts just before a
        // key count as being on it; the clamp below then turns the slightly negative factor into
        // 0.
        size_t next = size_t(std::upper_bound(times.begin(), times.end(), time + ROUNDING) - times.begin());
        Vector4& value = m_Rows[row * tracks.size() + track];
        if (next == 0)
            value = values.front();
        else if (next == times.size() || m_Mixes[track] == Mix::Stepped)
            value = values[next - 1];
        else {
            float factor = clamp01((time - times[next - 1]) / (times[next] - times[next - 1]));
            value = between(values, times, next, factor, tracks[track].smooth);
        }
        // Mixing the parts one by one shortens a quaternion.
        if (m_Mixes[track] == Mix::Rotation) value = glm::normalize(value);
    }
}

AnimationClip::Moment AnimationClip::at(double seconds) const
{
    if (m_RowCount < 2) return {m_Rows.data(), m_Rows.data(), 0};
    // A clip of one second has 61 rows, so 0.255 s is place 15.3: rows 15 and 16 with factor 0.3.
    double place = std::clamp(seconds / double(length), 0.0, 1.0) * double(m_RowCount - 1);
    size_t row = std::min(size_t(place + 1e-6), m_RowCount - 1);
    const Vector4* before = m_Rows.data() + row * tracks.size();
    // Behind the last row there is nothing to point at, so it serves as both.
    bool isLast = row + 1 == m_RowCount;
    return {before, isLast ? before : before + tracks.size(), isLast ? 0 : std::max(float(place - double(row)), 0.0f)};
}
