#pragma once
#include <string>

// An error line in the log fails the test that wrote it. This lets lines that contain the text pass, and fails the test
// when none came.
void expectError(std::string part);
