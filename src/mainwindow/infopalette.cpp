/*
 * Shows a title, up to thirteen totals and the balances of accounts, and hides the rows that find
 * no room. The labels are made once; SetSumme only changes their texts, with totals from the page
 * itself or from an event. UpdateVisibility then measures the layout, and the height it finds for
 * all rows becomes the size hint by which the area around the panel is opened.
 */
#include "mainwindow/infopalette.h"

#include "core/amounts.h"

#include <QGridLayout>

static void setBold(QWidget &text, bool bold)
{
    QFont font = text.font();
    font.setBold(bold);
    text.setFont(font);
}

cInfoPaletteControl::cInfoPaletteControl()
{
    auto *grid = new QGridLayout(this);
    grid->setContentsMargins(8, 6, 8, 6);
    grid->setVerticalSpacing(2);
    placeMember(STArt);
    setBold(STArt, true);
    grid->addWidget(&STArt, 0, 0, 1, 2);
    int place = 0;
    for (Row &row : rows) {
        // Grid row 0 is the title, so the totals take 1 to 13 and the balances 14.
        ++place;
        for (bLabel *text : {&row.label, &row.betrag}) {
            placeMember(*text);
            text->setAlignment(Qt::AlignRight | Qt::AlignTop);
        }
        row.label.setWrapping(true);
        grid->addWidget(&row.label, place, 0);
        grid->addWidget(&row.betrag, place, 1);
    }
    placeMember(Salden);
    grid->addWidget(&Salden, place + 1, 0, 1, 2);
    grid->setColumnStretch(0, 1);
    grid->setRowStretch(place + 1, 1);
}

// Amounts and percentages come in hundredths: 12345 is formatted as 123.45. Kilometres are whole,
// and a fraction is cut off.
QString cInfoPaletteControl::format(const Total &total)
{
    switch (total.kind) {
    case Total::Kilometres:
        return QString::number(qint64(total.value));
    case Total::Percent:
        return mLookupAndFormat::FormatProzentPositiv(total.value / 100, 2);
    default:
        return mLookupAndFormat::FormatBetrag(total.value / 100, 2);
    }
}

void cInfoPaletteControl::SetSumme(const Totals &totals)
{
    STArt.setText(totals.title);
    for (size_t place = 0; place < rows.size(); ++place) {
        // Places past the last total get an empty one, which wipes the texts of the totals before.
        // Totals beyond the thirteenth aren't shown.
        const Total total = place < totals.rows.size() ? totals.rows[place] : Total();
        Row &row = rows[place];
        row.label.setText(total.caption.isEmpty() ? QString() : total.caption + u':');
        row.betrag.setText(total.caption.isEmpty() ? QString() : format(total));
        setBold(row.label, total.bold);
        setBold(row.betrag, total.bold);
    }
    if (isVisible())
        UpdateVisibility();
}

// The width decides how captions wrap and the height how many rows fit, so either can change the
// choice.
void cInfoPaletteControl::resizeEvent(QResizeEvent *event)
{
    cContentControl::resizeEvent(event);
    UpdateVisibility();
}

QSize cInfoPaletteControl::sizeHint() const
{
    const QSize all = cContentControl::sizeHint(); // higher, as captions wrap early there
    return m_needed > 0 ? QSize(all.width(), m_needed) : all;
}

// A row is shown whole or not at all. Sums, which are bold, are the last to go.
void cInfoPaletteControl::UpdateVisibility()
{
    const auto show = [](Row &row, bool visible) {
        row.label.setVisible(visible);
        row.betrag.setVisible(visible);
    };
    // Rows hidden earlier have to count again, both for the full height and for their chance to
    // return.
    for (Row &row : rows)
        show(row, true);
    m_needed = layout()->totalHeightForWidth(width());
    // The first round hides plain rows from the bottom up, the second the bold ones, and it stops
    // once the rest fits. With 300 needed, 270 there and 20 for each row, two rows go.
    for (const bool bold : {false, true}) {
        for (auto row = rows.rbegin(); row != rows.rend(); ++row) {
            if (layout()->totalHeightForWidth(width()) <= height())
                return;
            if (row->label.font().bold() == bold)
                show(*row, false);
        }
    }
}

void cInfoPaletteControl::SyncPane()
{
    // Without a page the last totals stay.
    if (cContentViewContainer *page = content())
        SetSumme(page->lastTotals());
}

void cInfoPaletteControl::FireInfo(InfoTyp typ, const Dictionary &values)
{
    if (typ == InfoTyp::Summen && !values.isEmpty())
        SetSumme(values.value(u"Summen"_s).value<Totals>());
    // Passed on whatever the type, as the balances pick out their own events.
    Salden.FireInfo(typ, values);
}
