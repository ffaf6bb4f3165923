/*
 * Carries data between Value trees and plain memory whose layout a Kind describes: fill() writes a
 * field, authored() reads one back. Both choose by shape and call themselves for list elements and
 * record members. Whole numbers and enumerations pass through int64_t and are cut to the field's
 * width at the last moment. A mismatch makes fill() return false, but what was filled before or
 * beside it stays. The caller must pass memory that really fits the Kind.
 */
#include "engine/reflect/fill.h"

#include <cstring>

// `use` gets a number of the field's own width. Fields are copied byte for byte: an enumeration is another type to the
// compiler than the number beneath it.
template<class Use>
static auto withWhole(const Kind& kind, Use use)
{
    // The argument is only a zero that carries its type, so `use` must return the same type for
    // all eight. Sizes other than 1, 2 and 4 count as 8 bytes.
    switch (kind.size) {
    case 1: return kind.isSigned ? use(int8_t()) : use(uint8_t());
    case 2: return kind.isSigned ? use(int16_t()) : use(uint16_t());
    case 4: return kind.isSigned ? use(int32_t()) : use(uint32_t());
    default: return kind.isSigned ? use(int64_t()) : use(uint64_t());
    }
}

void storeWhole(void* field, const Kind& kind, int64_t value)
{
    withWhole(kind, [&](auto whole) {
        // Cuts without asking: 300 in an unsigned byte becomes 44. setWhole() is the one that
        // checks first.
        whole = decltype(whole)(value);
        std::memcpy(field, &whole, sizeof(whole));
    });
}

int64_t loadWhole(const void* field, const Kind& kind)
{
    return withWhole(kind, [&](auto whole) {
        std::memcpy(&whole, field, sizeof(whole));
        // Widening follows the sign of the kind: a byte of all ones is -1 when signed and 255 when
        // not.
        return int64_t(whole);
    });
}

static bool fitsWhole(const Kind& kind, int64_t value)
{
    // Compares by value across signs, so 200 fits an unsigned byte but not a signed one, and -1
    // fits no unsigned type.
    return withWhole(kind, [&](auto whole) { return std::in_range<decltype(whole)>(value); });
}

bool setWhole(void* field, const Kind& kind, int64_t value)
{
    if (!fitsWhole(kind, value)) return false;
    storeWhole(field, kind, value);
    return true;
}

static bool fillWhole(void* field, const Kind& kind, const Value& value)
{
    const int64_t* whole = value.as<int64_t>();
    return whole && setWhole(field, kind, *whole);
}

// By number, by name, or several flags as a list.
static bool fillEnum(void* field, const Kind& kind, const Value& value)
{
    if (value.as<int64_t>()) return fillWhole(field, kind, value);
    if (const std::string* name = value.as<std::string>()) {
        std::optional<int64_t> known = kind.enumeration().valueOf(*name);
        if (known) storeWhole(field, kind, *known);
        return known.has_value();
    }
    const Value::List* flags = value.as<Value::List>();
    if (!flags) return false;
    int64_t all = 0;
    for (const Value& flag : *flags) {
        // The field itself serves as scratch space: each flag is written into it and read back, so
        // 1 and 4 add up to 5. If a flag fails, the field keeps the one before it. An empty list
        // gives 0.
        if (!fillEnum(field, kind, flag)) return false;
        all |= loadWhole(field, kind);
    }
    storeWhole(field, kind, all);
    return true;
}

static bool fillList(void* field, const Kind& kind, const Value& value)
{
    const Value::List* values = value.as<Value::List>();
    if (!values || !kind.list->resize(field, values->size())) return false;
    bool all = true;
    // &= does not stop at the first failure, so the remaining elements are still filled while the
    // result stays false.
    for (size_t i = 0; i < values->size(); ++i) all &= fill(kind.list->at(field, i), *kind.element, (*values)[i]);
    return all;
}

// Unknown names are skipped.
static bool fillFields(void* object, const Type& type, const Value& fields)
{
    // None leaves the record as it is and counts as success; likewise, fields that the map does
    // not name keep their values.
    if (fields.isNone()) return true;
    const Value::Map* map = fields.as<Value::Map>();
    if (!map || !object) return false;
    bool all = true;
    for (const auto& [name, value] : *map)
        if (const Field* field = type.field(name)) all &= fill(field->in(object), *field->kind, value);
    return all;
}

bool fill(void* field, const Kind& kind, const Value& value)
{
    switch (kind.shape) {
    case Shape::Bool:
        if (!value.as<bool>()) return false;
        *static_cast<bool*>(field) = *value.as<bool>();
        return true;
    case Shape::Int: return fillWhole(field, kind, value);
    case Shape::Enum: return fillEnum(field, kind, value);
    case Shape::Float:
        if (!value.isNumber()) return false;
        // The shape covers both widths, so the size decides which type is written.
        if (kind.size == sizeof(float))
            *static_cast<float*>(field) = float(value.number());
        else
            *static_cast<double*>(field) = value.number();
        return true;
    case Shape::Text:
        if (!value.as<std::string>()) return false;
        *static_cast<std::string*>(field) = *value.as<std::string>();
        return true;
    case Shape::OptionalText:
        if (value.isNone())
            static_cast<std::optional<std::string>*>(field)->reset();
        else if (value.as<std::string>())
            *static_cast<std::optional<std::string>*>(field) = *value.as<std::string>();
        else
            return false;
        return true;
    case Shape::Record: return fillFields(field, kind.record(), value);
    case Shape::SharedRecord:
        // Returns before make() is called, so none neither creates a record nor clears one that is
        // there.
        if (value.isNone()) return true;
        return fillFields(kind.shared->make(field), kind.record(), value);
    case Shape::List: return fillList(field, kind, value);
    case Shape::Special: return kind.special->read(field, value);
    case Shape::Reference:
    case Shape::Event:
    case Shape::Opaque: return false;
    }
    return false;
}

Value authored(const void* field, const Kind& kind)
{
    switch (kind.shape) {
    case Shape::Bool: return {*static_cast<const bool*>(field)};
    case Shape::Int: return {loadWhole(field, kind)};
    case Shape::Enum: {
        int64_t value = loadWhole(field, kind);
        std::string name = kind.enumeration().nameOf(value);
        // A name that is just the digits of the value stands for no name, so the number itself is
        // written. fillEnum() takes both forms back.
        if (name == std::to_string(value)) return {value};
        return {std::move(name)};
    }
    case Shape::Float:
        return {kind.size == sizeof(float) ? double(*static_cast<const float*>(field))
                                           : *static_cast<const double*>(field)};
    case Shape::Text: return {*static_cast<const std::string*>(field)};
    case Shape::OptionalText: {
        const auto& text = *static_cast<const std::optional<std::string>*>(field);
        return text ? Value{*text} : Value{};
    }
    case Shape::Record:
    case Shape::SharedRecord: {
        // A shared record that is not there is written as none, which fill() accepts without
        // touching the field.
        const void* record = kind.shape == Shape::Record ? field : kind.shared->get(field);
        if (!record) return {};
        Value::Map members;
        for (const Field& member : kind.record().fields())
            members.emplace_back(std::string(member.name), authored(member.in(record), *member.kind));
        return {std::move(members)};
    }
    case Shape::List: {
        Value::List values;
        // at() wants a pointer that is not const, though the element is only read here.
        for (size_t i = 0; i < kind.list->size(field); ++i)
            values.push_back(authored(kind.list->at(const_cast<void*>(field), i), *kind.element));
        return {std::move(values)};
    }
    case Shape::Special: return kind.special->write(field);
    // References, events and opaque fields end here as none; fill() refuses them too.
    default: return {};
    }
}
