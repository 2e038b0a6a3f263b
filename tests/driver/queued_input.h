#pragma once

// While it lives, the driver's mouse and keys are only queued, as those of a quick person are: the loop that waits
// handles them, not one inside the step.
class CQueuedInput {
public:
    CQueuedInput();
    ~CQueuedInput();
    CQueuedInput(const CQueuedInput &) = delete;
    CQueuedInput &operator=(const CQueuedInput &) = delete;
};
