#pragma once
#include "engine/text/number.h"

#include <type_traits>

// What a format can print. Built by format() from the caller's value, which it only looks at.
class FormatArgument {
public:
    template<class T>
    FormatArgument(const T& value)
    {
        if constexpr (std::is_same_v<T, bool>)
            hold(value ? "True" : "False");
        else if constexpr (std::is_same_v<T, char>)
            hold({&value, 1});
        else if constexpr (std::unsigned_integral<T>)
            m_Kind = Kind::Natural, m_Natural = value;
        else if constexpr (std::integral<T>)
            m_Kind = Kind::Whole, m_Whole = value;
        else if constexpr (std::is_same_v<T, float>)
            m_Kind = Kind::Single, m_Fraction = value;
        else if constexpr (std::floating_point<T>)
            m_Kind = Kind::Fraction, m_Fraction = value;
        else if constexpr (std::is_enum_v<T>)
            m_Kind = Kind::Made, m_Made = nameOf(value); // needs the description of enumerations
        else if constexpr (std::is_convertible_v<const T&, std::string_view>)
            hold(value);
        else
            m_Kind = Kind::Made, m_Made = value.text(); // dates and the like
    }
    FormatArgument(const char* text)
    {
        if (text) hold(text);
    }
    FormatArgument(std::nullptr_t) {}
    template<class T>
    FormatArgument(const std::optional<T>& value)
    {
        if (value) *this = FormatArgument(*value);
    }

    // Appends the value in this form, such as "D2"; false when the form is unknown or not one for such a value.
    bool print(std::string& to, std::string_view form) const;

private:
    enum class Kind { None, Whole, Natural, Single, Fraction, Held, Made };
    void hold(std::string_view text) { m_Kind = Kind::Held, m_Held = text; }

    Kind m_Kind = Kind::None;
    union {
        int64_t m_Whole = 0;
        uint64_t m_Natural;
        double m_Fraction;
    };
    std::string_view m_Held;
    std::string m_Made;
};

std::string formatAll(std::string_view text, const FormatArgument* arguments, size_t count);

// Fills the places of a text: "{0}" prints the first argument, "{1:F2}" the second one with two decimals.
// Forms: D2 (at least two digits), F2 or 0.00 (two decimals), N2 (the same as 1,234.50), p2 (per cent with two
// decimals). "{{" prints one brace.
// Texts come from translators and servers, so nothing here fails: a place that cannot be filled stays as written.
//
// An object and not a function, so that the standard library's namesake never competes for a call.
struct Formatter {
    template<class... Arguments>
    std::string operator()(std::string_view text, const Arguments&... arguments) const
    {
        const FormatArgument all[] = {arguments..., nullptr};
        return formatAll(text, all, sizeof...(arguments));
    }
};
inline constexpr Formatter format;
