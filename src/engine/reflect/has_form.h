#pragma once

// For light headers: HAS_FORM(Type) after a value type says that it has an authored form of its own. The form itself
// stands in a source file: `const Kind KindOf<Type>::kind = SpecialKind<Type, Form>::make();`
struct Kind;
template<class T>
struct KindOf;

#define HAS_FORM(Type)                                                                                                 \
    template<>                                                                                                         \
    struct KindOf<Type> {                                                                                              \
        static const Kind kind;                                                                                        \
    };
