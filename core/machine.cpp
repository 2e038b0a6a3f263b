/*
 * Counts how many of four limits the physical memory exceeds, in megabytes rounded up.
 */
#include "core/machine.h"

#include "platform/data/system.h"

int GetMachineClass() {
    constexpr std::uint64_t kMegabyte = 1 << 20;
    const std::uint64_t megabytes = (System().physicalMemory() + kMegabyte - 1) / kMegabyte;
    int machineClass = 0;
    // 300 MB exceeds three limits, giving 3.
    for (int most : {32, 64, 256, 512})
        machineClass += megabytes > std::uint64_t(most);
    return machineClass;
}
