// How the value types of space are written in authored files.
#include "engine/math/box.h"
#include "engine/math/color.h"
#include "engine/math/curve.h"
#include "engine/math/layer_mask.h"
#include "engine/math/rectangle.h"
#include "engine/math/rotation.h"
#include "engine/reflect/kind.h"

// All numbers of a list, or none when it is no list of so many.
static std::vector<float> numbers(const Value& value, size_t from, size_t to)
{
    // An empty result is how callers see a failure, so `from` has to be at least 1; otherwise a
    // good empty list would look the same.
    const Value::List* list = value.as<Value::List>();
    if (!list || list->size() < from || list->size() > to) return {};
    std::vector<float> numbers;
    for (const Value& number : *list) {
        // One entry that is no number spoils the whole list, so no caller gets half of it.
        if (!number.isNumber()) return {};
        numbers.push_back(float(number.number()));
    }
    return numbers;
}

// Keeps the order of the numbers. A double holds a float exactly, so nothing is lost on the way.
static Value listOf(std::initializer_list<float> numbers)
{
    Value::List list;
    list.reserve(numbers.size());
    for (float number : numbers) list.emplace_back().data = double(number);
    return {std::move(list)};
}

// Types that are a row of floats and nothing else: [1, 2.5, 0]
template<class T>
struct FloatsForm {
    // Rectangle has four floats, so COUNT is 4. This holds only for a type without padding or
    // other members, since the bytes are copied as they lie.
    static constexpr size_t COUNT = sizeof(T) / sizeof(float);
    static constexpr bool IS_FLOATS = true;

    static bool read(T& target, const Value& value)
    {
        // With both limits at COUNT, a list that is too short or too long is refused and the
        // target stays as it was.
        std::vector<float> parts = numbers(value, COUNT, COUNT);
        if (parts.empty()) return false;
        // numbers() has checked the length, so `parts` holds exactly as many bytes as are copied.
        // The cast says that writing over the raw bytes of the target is meant.
        std::memcpy(static_cast<void*>(&target), parts.data(), sizeof(T));
        return true;
    }
    static Value write(const T& source)
    {
        float parts[COUNT];
        std::memcpy(parts, &source, sizeof(T));
        Value::List list;
        for (float part : parts) list.emplace_back().data = double(part);
        return {std::move(list)};
    }
};

const Kind KindOf<Vector2>::kind = SpecialKind<Vector2, FloatsForm<Vector2>>::make();
const Kind KindOf<Vector3>::kind = SpecialKind<Vector3, FloatsForm<Vector3>>::make();
const Kind KindOf<Matrix4>::kind = SpecialKind<Matrix4, FloatsForm<Matrix4>>::make(); // column after column
const Kind KindOf<Vector4>::kind = SpecialKind<Vector4, FloatsForm<Vector4>>::make();
const Kind KindOf<Rectangle>::kind = SpecialKind<Rectangle, FloatsForm<Rectangle>>::make();

// Three angles in degrees, or the four parts.
struct QuaternionForm {
    static constexpr bool IS_FLOATS = true;
    static bool read(Quaternion& rotation, const Value& value)
    {
        // This gives three numbers, four or none, so at most one of the two cases below applies.
        std::vector<float> parts = numbers(value, 3, 4);
        if (parts.size() == 3) rotation = rotationFromAngles(parts[0], parts[1], parts[2]);
        // The list runs x, y, z, w, as write() puts it, while the constructor takes w first: [0,
        // 0, 0, 1] is no turn. The four parts are taken as they are, without normalizing.
        if (parts.size() == 4) rotation = Quaternion(parts[3], parts[0], parts[1], parts[2]);
        return !parts.empty();
    }
    // Writes the four parts and not the angles, so reading them back needs no conversion.
    static Value write(const Quaternion& rotation) { return listOf({rotation.x, rotation.y, rotation.z, rotation.w}); }
};
const Kind KindOf<Quaternion>::kind = SpecialKind<Quaternion, QuaternionForm>::make();

// '#ffb454', '#ffb45480', or three or four numbers from 0 to 1.
struct ColorForm {
    static constexpr bool IS_FLOATS = true;
    static bool read(Color& color, const Value& value)
    {
        if (const std::string* text = value.as<std::string>()) {
            // Text can only be a colour code. One that cannot be read fails here and leaves
            // `color` alone.
            const std::optional<Color32> bytes = readColorCode(*text);
            if (bytes) color = toFloats(*bytes);
            return bytes.has_value();
        }
        std::vector<float> parts = numbers(value, 3, 4);
        if (parts.empty()) return false;
        // Three numbers make an opaque colour. Nothing is clamped, so [2, 1, 0] keeps its glow.
        color = {parts[0], parts[1], parts[2], parts.size() == 4 ? parts[3] : 1};
        return true;
    }
    static Value write(const Color& color) { return listOf({color.r, color.g, color.b, color.a}); }
};
const Kind KindOf<Color>::kind = SpecialKind<Color, ColorForm>::make();

struct Color32Form {
    static bool read(Color32& color, const Value& value)
    {
        // Going through Color gives bytes the same spellings as floats. A byte from a code
        // survives it, as 180 / 255 * 255 rounds back to 180, while numbers are clamped: [2, 0.5,
        // 0] becomes 255, 128, 0 and 255.
        Color light;
        if (!ColorForm::read(light, value)) return false;
        color = toBytes(light);
        return true;
    }
    static Value write(const Color32& color)
    {
        // '#' and eight digits make nine characters; the tenth is the closing zero.
        char text[10];
        std::snprintf(text, sizeof(text), "#%02x%02x%02x%02x", color.r, color.g, color.b, color.a);
        return {std::string(text)};
    }
};
const Kind KindOf<Color32>::kind = SpecialKind<Color32, Color32Form>::make();

// {center: [0, 1, 0], extents: [1, 1, 1]}
struct BoxForm {
    static constexpr bool IS_FLOATS = true;
    static bool read(Box& box, const Value& value)
    {
        const Value* center = value.member("center");
        const Value* extents = value.member("extents");
        // Neither part has a default: a box with only one of them is refused before anything is
        // stored.
        if (!center || !extents) return false;
        return FloatsForm<Vector3>::read(box.center, *center) && FloatsForm<Vector3>::read(box.extents, *extents);
    }
    static Value write(const Box& box)
    {
        Value::Map parts;
        parts.emplace_back("center", FloatsForm<Vector3>::write(box.center));
        parts.emplace_back("extents", FloatsForm<Vector3>::write(box.extents));
        return {std::move(parts)};
    }
};
const Kind KindOf<Box>::kind = SpecialKind<Box, BoxForm>::make();

// [[0, 1], [0.5, 3]], each key with time and value and, where they matter, the slopes before and after it; or, for a
// curve that goes on past its ends, {keys: [...], before: 2, after: 2} with the numbers of WrapMode.
struct CurveForm {
    static bool read(Curve& curve, const Value& value)
    {
        // Without a member 'keys' the value itself has to be the list, which is the short form.
        const Value* keys = value.member("keys");
        const Value::List* list = (keys ? *keys : value).as<Value::List>();
        if (!list) return false;
        // The keys are gathered apart, so one bad key fails the read before the curve is touched.
        std::vector<CurveKey> read;
        for (const Value& key : *list) {
            std::vector<float> parts = numbers(key, 2, 5);
            if (parts.empty()) return false;
            // The tangents start out as STRAIGHT, and setKeys() works out those that the list does
            // not give.
            CurveKey made{parts[0], parts[1]};
            // A third number alone serves both sides: [0, 1, 2] has slope 2 before and after the
            // key, while [0, 1, 2, 5] has 2 before and 5 after.
            if (parts.size() > 2) made.inTangent = made.outTangent = parts[2];
            if (parts.size() > 3) made.outTangent = parts[3];
            if (parts.size() > 4) made.tangentMode = int(parts[4]);
            read.push_back(made);
        }
        curve.setKeys(std::move(read));
        // A mode that is not given stays as the curve had it.
        if (const Value* before = value.member("before")) curve.before = WrapMode(int(before->number()));
        if (const Value* after = value.member("after")) curve.after = WrapMode(int(after->number()));
        return true;
    }
    static Value write(const Curve& curve)
    {
        // Each key is written with its five numbers. setKeys() has filled in the tangents by now,
        // so a slope that was left out is written as the number worked out for it.
        Value::List keys;
        for (const CurveKey& key : curve.keys())
            keys.push_back(listOf({key.time, key.value, key.inTangent, key.outTangent, float(key.tangentMode)}));
        // Three empty pairs are made first and then filled by their place, which fixes the order
        // in the written form.
        Value::Map parts(3);
        parts[0] = {"keys", {std::move(keys)}};
        parts[1].first = "before", parts[1].second.data = int64_t(curve.before);
        parts[2].first = "after", parts[2].second.data = int64_t(curve.after);
        return {std::move(parts)};
    }
};
const Kind KindOf<Curve>::kind = SpecialKind<Curve, CurveForm>::make();

// The name of one layer, a list of names, "all", or the number itself.
struct LayerMaskForm {
    // Tries a number, a name and then a list. A list calls this again for its entries, so they may
    // be numbers, names, "all" or lists themselves.
    static bool read(LayerMask& mask, const Value& value)
    {
        if (const int64_t* number = value.as<int64_t>()) {
            // The number is the bits themselves: 9 takes layers 0 and 3, and 4294967295 wraps to
            // -1, which takes them all.
            mask.value = int32_t(*number);
            return true;
        }
        if (const std::string* name = value.as<std::string>()) {
            // "all" comes before the names of layers, so it keeps its meaning even if a layer is
            // called that. The 0 merely passes the check below; an unknown name gives -1 and
            // fails.
            int layer = *name == "all" ? 0 : layerOf(*name);
            if (layer >= 0) mask = *name == "all" ? LayerMask::all() : LayerMask::of(layer);
            return layer >= 0;
        }
        const Value::List* names = value.as<Value::List>();
        if (!names) return false;
        // Collects the bits apart, because `mask` is overwritten by each entry. It starts without
        // a layer, so an empty list chooses none.
        LayerMask all;
        for (const Value& name : *names) {
            if (!read(mask, name)) return false;
            all = all | mask;
        }
        mask = all;
        return true;
    }
    // Written as a number, the mask does not depend on what the layers are called when it is read
    // again.
    static Value write(const LayerMask& mask) { return {int64_t(mask.value)}; }
};
const Kind KindOf<LayerMask>::kind = SpecialKind<LayerMask, LayerMaskForm>::make();
