#include "core/progress.h"
#include "ui/messagedialog.h"
#include "ui/messages.h"
#include "ui/statusinfo.h"

#include <QApplication>
#include <gmock/gmock.h>

namespace {

class Messages : public testing::Test {
protected:
    Messages() { useMessageWindows(); }
    ~Messages() override
    {
        cWindowModal::whenShown = nullptr;
        Session::current() = m_before;
    }

    template <class Window>
    static void whenShown(std::function<void(Window &)> act)
    {
        cWindowModal::whenShown = [act](cWindowModal &shown) {
            auto *window = dynamic_cast<Window *>(&shown);
            ASSERT_TRUE(window);
            act(*window);
        };
    }

private:
    const Session m_before = Session::current();
};

} // namespace

TEST_F(Messages, QuestionIsAnsweredByItsButtons)
{
    whenShown<cMessageDialog>([](cMessageDialog &window) { window.PBOther.click(); });
    EXPECT_EQ(Session::current().ask(SaveConfirm()), Answer::Other);
}
