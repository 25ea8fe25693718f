#include "ui/listsort.h"

#include "core/text.h"

#include <algorithm>

std::vector<int> sortedOrder(const ListRows &rows, int column, int direction)
{
    std::vector<int> order(rows.size());
    std::iota(order.begin(), order.end(), 0);
    std::vector<Cell> cells;
    for (const int row : order)
        cells.push_back(rows.cell(row, column));
    const auto compare = [&](int a, int b) {
        const Cell &left = cells[a], &right = cells[b];
        if (left.value.isValid() && right.value.isValid()) {
            const auto result = QVariant::compare(left.value, right.value);
            return result == QPartialOrdering::Less ? -1 : result == QPartialOrdering::Greater ? 1 : 0;
        }
        return compareText(left.text, right.text);
    };
    std::stable_sort(order.begin(), order.end(), [&](int a, int b) { return compare(a, b) * direction < 0; });
    return order;
}
