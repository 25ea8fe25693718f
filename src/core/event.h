// An event of a control, window or record with one handler: the owner's. A class does its own work in a
// virtual function; it asks the handler before (a question) or tells it afterwards (a notification).
#pragma once

#include <functional>
#include <type_traits>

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

    // Another one beside the owner's, which learns of it after those before; a question ends with the first
    // "true".
    template <typename Handler>
    void also(Handler handler)
    {
        static_assert(std::is_void_v<Result> || std::is_same_v<Result, bool>);
        m_handler = [before = std::move(m_handler), handler](Arguments... arguments) -> Result {
            if constexpr (std::is_void_v<Result>) {
                if (before)
                    before(arguments...);
                handler(arguments...);
            } else {
                return (before && before(arguments...)) || handler(arguments...);
            }
        };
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
