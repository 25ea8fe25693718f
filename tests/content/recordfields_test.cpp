#include "content/recordfields.h"
#include "print.h"

#include <gtest/gtest.h>

namespace {

struct Address {
    QString place;
};
struct Ticket {
    enum Kind { Bus = 1, Train };

    QString name, note;
    Kind kind = Bus;
    int travelClass = 2;
    bool paid = false;
    int percent = 0;   // in hundredths
    double amount = 0; // in hundredths
    double distance = 0;
    QDate day;
    Address from;
};

struct Fields : testing::Test {
    Fields()
    {
        kind.AddRow(u"Bus"_s, Ticket::Bus);
        kind.AddRow(u"Bahn"_s, Ticket::Train);
        percent.formatString = distance.formatString = u"0.00"_s;
        fields.bind(name, &Ticket::name);
        fields.bind(note, &Ticket::note);
        fields.bind(kind, &Ticket::kind);
        fields.bind(travelClass, &Ticket::travelClass);
        fields.bind(paid, &Ticket::paid);
        fields.bind(percent, &Ticket::percent, 100);
        fields.bind(amount, &Ticket::amount, 100);
        fields.bind(distance, &Ticket::distance);
        fields.bind(day, &Ticket::day);
        fields.bind(place, [](Ticket &t) -> QString & { return t.from.place; });
    }
    bTextField name, place;
    bTextArea note;
    bPopupMenu kind;
    bRadioButton first, second;
    RadioGroup travelClass{{first, 1}, {second, 2}};
    bCheckBox paid;
    cTextFieldNum percent, distance;
    cTextFieldCurrency amount;
    cTextFieldDate day;
    RecordFields<Ticket> fields;
    std::shared_ptr<Ticket> ticket = std::make_shared<Ticket>();
};

} // namespace

TEST_F(Fields, GoBackIntoTheRecord)
{
    fields.show(ticket);
    EXPECT_TRUE(second.isChecked());
    EXPECT_EQ(first.focusPolicy(), Qt::ClickFocus) << "Tab passes by it";
    first.setChecked(true);
    second.setChecked(false);
    name.setText(u"Zürich–Bern"_s);
    note.setText(u"eins\nzwei"_s);
    kind.SelectItem(1);
    paid.setChecked(true);
    percent.SetValue(2.55);
    amount.SetValue(1.15);
    distance.SetValue(124.5);
    day.SetDate({2024, 2, 29});
    place.setText(u"Zürich"_s);
    fields.take();
    EXPECT_EQ(ticket->name, u"Zürich–Bern"_s);
    EXPECT_EQ(ticket->note, u"eins\nzwei"_s);
    EXPECT_EQ(ticket->kind, Ticket::Train);
    EXPECT_EQ(ticket->travelClass, 1);
    EXPECT_TRUE(ticket->paid);
    EXPECT_EQ(ticket->percent, 255);
    EXPECT_EQ(ticket->amount, 115);
    EXPECT_EQ(ticket->distance, 124.5);
    EXPECT_EQ(ticket->day, QDate(2024, 2, 29));
    EXPECT_EQ(ticket->from.place, u"Zürich"_s);

    // To what was shown at first, after a save that failed.
    name.setText({});
    paid.setChecked(false);
    day.SetDate({});
    fields.take();
    EXPECT_EQ(ticket->name, QString());
    EXPECT_FALSE(ticket->paid);
    EXPECT_EQ(ticket->day, QDate());
}

TEST_F(Fields, LeaveAloneWhatTheyCanNotShow)
{
    ticket->name = u"zwei\nZeilen"_s;
    ticket->kind = Ticket::Kind(3);
    ticket->travelClass = 0;
    ticket->distance = 1.23456;
    fields.show(ticket);
    EXPECT_EQ(kind.ListIndex(), -1);
    fields.take();
    EXPECT_EQ(ticket->name, u"zwei\nZeilen"_s);
    EXPECT_EQ(int(ticket->kind), 3);
    EXPECT_EQ(ticket->travelClass, 0);
    EXPECT_EQ(ticket->distance, 1.23456);
}

TEST_F(Fields, WriteToTheRecordThatTheyShow)
{
    fields.show(ticket);
    name.setText(u"erster"_s);
    const auto next = std::make_shared<Ticket>();
    fields.take();
    fields.show(next);
    EXPECT_EQ(name.text(), QString());
    fields.take();
    EXPECT_EQ(ticket->name, u"erster"_s);
    EXPECT_EQ(next->name, QString());
}
