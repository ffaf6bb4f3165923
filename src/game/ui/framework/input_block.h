#pragma once

// Nothing can be pressed as long as this lives: in a task, until it ends or is cut off.
//
//     InputBlock blocked;
//     co_await seconds(2);
class InputBlock {
public:
    InputBlock();
    ~InputBlock();
    InputBlock(const InputBlock&) = delete;
};
