#pragma once

// Blocks all input while it exists; as a variable of a task, until the task ends or is stopped.
//
//     InputBlock blocked;
//     co_await seconds(2);
class InputBlock {
public:
    InputBlock();
    ~InputBlock();
    InputBlock(const InputBlock&) = delete;
};
