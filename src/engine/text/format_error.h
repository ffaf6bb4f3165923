#pragma once
#include <stdexcept>

// A text from outside that is not what it should be.
struct FormatError : std::runtime_error {
    using std::runtime_error::runtime_error;
};
