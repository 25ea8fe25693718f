#include "core/liveobject.h"

#include <cxxabi.h>
#include <memory>
#include <mutex>

namespace {

std::mutex livingMutex;
LiveObject *youngest = nullptr;
qint64 made = 0;
qsizetype living = 0;

} // namespace

LiveObject::LiveObject() noexcept
{
    const std::lock_guard alone(livingMutex);
    m_number = ++made;
    m_older = std::exchange(youngest, this);
    if (m_older)
        m_older->m_younger = this;
    ++living;
}

LiveObject::~LiveObject()
{
    const std::lock_guard alone(livingMutex);
    (m_younger ? m_younger->m_older : youngest) = m_older;
    if (m_older)
        m_older->m_younger = m_younger;
    --living;
}

qsizetype liveObjectCount()
{
    const std::lock_guard alone(livingMutex);
    return living;
}

QList<Living> liveObjects()
{
    const std::lock_guard alone(livingMutex);
    QList<Living> result;
    for (const LiveObject *object = youngest; object; object = object->m_older)
        result.append({object->m_number, demangled(typeid(*object).name())});
    return result;
}

QString demangled(const char *name)
{
    const std::unique_ptr<char, decltype(&std::free)> text(
        abi::__cxa_demangle(name, nullptr, nullptr, nullptr), &std::free);
    return QString::fromUtf8(text ? text.get() : name);
}
