#pragma once
#include <algorithm>
#include <numeric>
#include <vector>

// Sorts with any comparison, also with an inconsistent one. Many comparisons call two entries equal when a record is
// missing; std::sort may then read past the end. Equal entries keep their order. If the comparison throws, nothing has
// changed. `before(a, b)` says whether a comes first.
template<class Items, class Before>
void stableSort(Items& items, Before before)
{
    size_t size = items.size();
    std::vector<size_t> order(size), merged(size);
    std::iota(order.begin(), order.end(), 0);
    for (size_t width = 1; width < size; width *= 2) {
        for (size_t start = 0; start < size; start += 2 * width) {
            size_t left = start, middle = std::min(start + width, size);
            size_t right = middle, end = std::min(middle + width, size);
            for (size_t place = start; place < end; ++place) {
                bool fromRight = left == middle || (right < end && before(std::as_const(items[order[right]]),
                                                                          std::as_const(items[order[left]])));
                merged[place] = order[fromRight ? right++ : left++];
            }
        }
        order.swap(merged);
    }

    std::vector<typename Items::value_type> sorted;
    sorted.reserve(size);
    for (size_t place : order) sorted.push_back(std::move(items[place]));
    std::move(sorted.begin(), sorted.end(), items.begin());
}
