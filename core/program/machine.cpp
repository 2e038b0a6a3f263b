/*
 * Measures the physical memory in whole megabytes and grades the machine by the limits it exceeds.
 */
#include "core/program/machine.h"

#include "platform/data/system/system.h"

int GetPhysicalMemoryMB() {
    constexpr std::uint64_t kMegabyte = 1 << 20;
    return int((System().physicalMemory() + kMegabyte - 1) / kMegabyte);
}

int GetMachineClass() {
    const int megabytes = GetPhysicalMemoryMB();
    int machineClass = 0;
    // Exactly 64 MB gives 1, 65 MB gives 2.
    for (int most : {32, 64, 256, 512})
        machineClass += megabytes > most;
    return machineClass;
}
