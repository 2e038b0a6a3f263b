/*
 * Works on positions through the two callbacks, with both ends of a range included. QuickSort sets
 * a limit on the depth, SortRange partitions, SortFew finishes ranges of up to eight items, and
 * HeapSort takes over a range where the limit is used up.
 */
#pragma once

// Sorts whatever is reached by index, in place and not stably: compare(i, j) is below, at or above 0, swap(i, j)
// exchanges two items. No input makes it slow.
template <class Compare, class Swap> void QuickSort(int count, Compare compare, Swap swap);

namespace sorting {

// Selects the least remaining item for each place, so there is at most one swap a place. An empty
// range, with last below first, does nothing.
template <class Compare, class Swap> void SortFew(int first, int last, Compare &compare, Swap &swap) {
    for (int i = first; i < last; ++i) {
        int least = i;
        for (int j = i + 1; j <= last; ++j)
            if (compare(j, least) < 0)
                least = j;
        if (least != i)
            swap(i, least);
    }
}

template <class Compare, class Swap> void HeapSort(int first, int last, Compare &compare, Swap &swap) {
    const auto sink = [&](int parent, int end) {
        // Heap places count from first: the children of place 2 are 5 and 6.
        for (int child; (child = 2 * parent + 1) < end; parent = child) {
            if (child + 1 < end && compare(first + child, first + child + 1) < 0)
                ++child;
            if (compare(first + parent, first + child) >= 0)
                return;
            swap(first + parent, first + child);
        }
    };
    const int count = last - first + 1;
    for (int i = count / 2; i-- > 0;)
        sink(i, count);
    for (int end = count - 1; end > 0; --end) {
        swap(first, first + end);
        sink(0, end);
    }
}

template <class Compare, class Swap> void SortRange(int first, int last, int depth, Compare &compare, Swap &swap) {
    while (last - first >= 8) {
        if (depth-- == 0)
            return HeapSort(first, last, compare, swap);

        // The median of three becomes the pivot, in front.
        const int middle = first + (last - first) / 2;
        // Keys 3, 1, 2 at first, middle and last become 2, 1, 3: the median is in front.
        if (compare(middle, last) > 0)
            swap(middle, last);
        if (compare(first, middle) < 0)
            swap(first, middle);
        if (compare(first, last) > 0)
            swap(first, last);

        int low = first, high = last + 1;
        for (;;) {
            while (compare(++low, first) < 0 && low < last) {
            }
            // No bound is needed, since the pivot at first equals itself and stops the scan. Equal
            // items stop both scans, which splits a run of them evenly.
            while (compare(--high, first) > 0) {
            }
            if (low >= high)
                break;
            swap(low, high);
        }
        swap(first, high);

        // Recursing into the smaller part and looping on the larger keeps the stack shallow.
        if (high - first < last - high) {
            SortRange(first, high - 1, depth, compare, swap);
            first = high + 1;
        } else {
            SortRange(high + 1, last, depth, compare, swap);
            last = high - 1;
        }
    }
    SortFew(first, last, compare, swap);
}

} // namespace sorting

template <class Compare, class Swap> void QuickSort(int count, Compare compare, Swap swap) {
    // Two levels for each halving and two more: 1,000 items get 20.
    int depth = 2;
    for (int size = count; size > 1; size /= 2)
        depth += 2;
    sorting::SortRange(0, count - 1, depth, compare, swap);
}
