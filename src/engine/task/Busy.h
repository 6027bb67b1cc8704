#pragma once

// For what must not happen twice at a time, however fast somebody taps. The flag belongs to the object whose task this
// is; it is free again when the task ends, in whatever way:
//
//     if (_isBuying)
//         co_return;
//     const Busy busy(_isBuying);
class Busy
{
public:
    explicit Busy(bool& flag) : _flag(flag) { _flag = true; }
    ~Busy() { _flag = false; }
    Busy(const Busy&) = delete;
    Busy& operator=(const Busy&) = delete;

private:
    bool& _flag;
};
