// Whoever holds editors of a filter: a main window, for the page that it shows, and the filter palette. What
// a user changes goes from the editor to its host, from there to the page, and back to the window, which
// loads the list again as soon as he pauses.
#pragma once

class cFilterBase;

class iFilterHost {
public:
    virtual ~iFilterHost() = default;

    virtual cFilterBase *GetFilter() = 0; // none: the page has nothing to filter
    virtual void FireFilter() = 0;        // an editor has changed it

    // Whether the first period goes along to the other pages of the window.
    virtual bool IsFilterKopplung() const = 0;
    virtual void SetFilterKopplung(bool on) = 0;
};
