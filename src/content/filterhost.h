// Whoever holds a filter: a page, and the panes of its window in its place. A filter's editors know only
// this; what they change goes from the editor to the host, from there to the window and to its page.
#pragma once

class cFilterBase;

class iFilterHost {
public:
    virtual ~iFilterHost() = default;

    virtual cFilterBase *GetFilter() = 0; // none: the host has nothing to filter
    bool HasFilter() { return GetFilter() != nullptr; }

    // Load the list again in a moment; later: while the user may still be typing.
    virtual void FireRefresh(bool later) = 0;
    void FireFilter(bool later)
    {
        if (HasFilter())
            FireRefresh(later);
    }

    // Whether the first period goes along to the other pages of the window.
    virtual bool IsFilterKopplung() const = 0;
    virtual void SetFilterKopplung(bool on) = 0;
};
