#include "game/core/serial/engine_csv_serializer.h"

#include "engine/data/date.h"
#include "engine/math/box.h"
#include "engine/math/color.h"
#include "engine/math/curve.h"
#include "engine/math/layer_mask.h"
#include "engine/math/rectangle.h"

#include <typeindex>

namespace {
// The offsets in the layout of Curve count from this structure, not from Curve, so its fields must
// keep the types named there.
struct CurveParts {
    std::vector<CurveKey> keys;
    WrapMode preWrap, postWrap;
};
}

static void lendCurve(void* standIn, const void* value)
{
    const Curve& curve = *static_cast<const Curve*>(value);
    *static_cast<CurveParts*>(standIn) = {curve.keys(), curve.before, curve.after};
}

static void takeCurve(void* value, const void* standIn)
{
    const CurveParts& parts = *static_cast<const CurveParts*>(standIn);
    Curve& curve = *static_cast<Curve*>(value);
    curve.setKeys(parts.keys);
    curve.before = parts.preWrap;
    curve.after = parts.postWrap;
}

const CSVSerializer::Layout* EngineCSVSerializer::customLayout(const Kind& kind) const
{
    // Most types are a row of equal parts.
    const auto rowOf = [](const Kind& part, std::initializer_list<const char*> names) {
        Layout layout;
        // The offset is the number of columns so far times the size of a part: z of a Vector3 lies
        // at 2 * 4 = 8. Names must therefore follow the order in memory, without gaps; for Matrix4
        // that puts m01 fifth, at 16.
        for (const char* name : names)
            layout.columns.push_back({name, &part, uint32_t(layout.columns.size() * part.size)});
        return layout;
    };
    // These are references because LAYOUTS keeps their addresses after the call.
    const Kind &real = kindOf<float>(), &whole = kindOf<int>(), &wrap = kindOf<WrapMode>();
    static const std::unordered_map<std::type_index, Layout> LAYOUTS{
        {typeid(Vector2), rowOf(real, {"x", "y"})},
        {typeid(Vector3), rowOf(real, {"x", "y", "z"})},
        {typeid(Vector4), rowOf(real, {"x", "y", "z", "w"})},
        {typeid(Quaternion), rowOf(real, {"x", "y", "z", "w"})},
        {typeid(Matrix4), rowOf(real, {"m00", "m10", "m20", "m30", "m01", "m11", "m21", "m31", "m02", "m12", "m22",
                                       "m32", "m03", "m13", "m23", "m33"})},
        {typeid(Rectangle), rowOf(real, {"x", "y", "width", "height"})},
        {typeid(Color), rowOf(real, {"r", "g", "b", "a"})},
        {typeid(Color32), rowOf(kindOf<uint8_t>(), {"r", "g", "b", "a"})},
        {typeid(Box), rowOf(kindOf<Vector3>(), {"m_Center", "m_Extent"})},
        {typeid(LayerMask), rowOf(whole, {"m_Bits"})},
        {typeid(CurveKey),
         {{{"time", &real, offsetof(CurveKey, time)},
           {"value", &real, offsetof(CurveKey, value)},
           {"in", &real, offsetof(CurveKey, inTangent)},
           {"out", &real, offsetof(CurveKey, outTangent)},
           {"mode", &whole, offsetof(CurveKey, tangentMode)}}}},
        {typeid(Curve),
         {{{"keys", &kindOf<std::vector<CurveKey>>(), offsetof(CurveParts, keys)},
           {"preWrap", &wrap, offsetof(CurveParts, preWrap)},
           {"postWrap", &wrap, offsetof(CurveParts, postWrap)}},
          &kindOf<CurveParts>(),
          lendCurve,
          takeCurve}},
    };
    const auto layout = LAYOUTS.find(*kind.id);
    return layout == LAYOUTS.end() ? nullptr : &layout->second;
}

bool EngineCSVSerializer::isSingleValue(const Kind& kind) const
{
    // A Date has no layout above either, although CsvTable could write and parse one.
    return kind != kindOf<Date>() && CSVSerializer::isSingleValue(kind);
}
