// An event of a control, window or record with one handler: the owner's. A class does its own work in a
// virtual function; it asks the handler before (a question) or tells it afterwards (a notification).
#pragma once

#include <functional>

template <typename Signature>
class Event;

template <typename Result, typename... Arguments>
class Event<Result(Arguments...)> {
public:
    template <typename Handler>
    Event &operator=(Handler handler)
    {
        m_handler = std::move(handler);
        return *this;
    }

    // Without a handler the answer is false, 0 or nothing. The handler may replace or destroy itself.
    Result operator()(Arguments... arguments) const
    {
        const auto handler = m_handler;
        if (handler)
            return handler(std::forward<Arguments>(arguments)...);
        return Result();
    }

    explicit operator bool() const { return bool(m_handler); }

private:
    std::function<Result(Arguments...)> m_handler;
};
