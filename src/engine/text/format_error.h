#pragma once
#include <stdexcept>

// A text from outside has the wrong form.
struct FormatError : std::runtime_error {
    using std::runtime_error::runtime_error;
};
