#include "views/exchange/exchangesteps.h"

#include <QFontDatabase>

Item ExchangeSteps::stepsItem(const std::vector<Choices> &choices, const QString &work, const Item &footer)
{
    EFStatus.setReadOnly(true);
    EFStatus.setAccessibleName(u"Protokoll"_s);
    EFStatus.setFrameShape(QFrame::NoFrame);
    EFStatus.setFont(QFontDatabase::systemFont(QFontDatabase::FixedFont));
    EFStatus.viewport()->setBackgroundRole(QPalette::Base);
    m_header.setLayout(row({stretch(), LABHeadText, stretch()}));
    m_footer.setLayout(row({footer, PBBackward, PBForward}));
    for (const Choices &step : choices) {
        m_titles << step.title;
        PPNav.addPage(step.content);
    }
    PPNav.addPage(column({stretch(), row({stretch(), PROGINFO, stretch()}), stretch(2)}));
    PPNav.addPage(flush(column({fill(EFStatus)})));
    if (!work.isEmpty())
        m_titles << work;
    m_titles << u"Protokoll"_s;
    const Item page = column({m_header, fill(PPNav), m_footer});
    page.layout->setSpacing(0);
    return page;
}

void ExchangeSteps::showStep(int step)
{
    PPNav.setCurrentIndex(step);
    const qsizetype title = std::min<qsizetype>(step, m_titles.size() - 1);
    LABHeadText.setText(u"%1 (Schritt %2 von %3)"_s.arg(m_titles[title]).arg(title + 1).arg(m_titles.size()));
    if (NewStep)
        NewStep();
}

Progress &ExchangeSteps::showProgress()
{
    showStep(PPNav.count() - 2);
    return PROGINFO;
}

void ExchangeSteps::showLog(const QString &text)
{
    EFStatus.setText(text);
    showStep(PPNav.count() - 1);
    PBBackward.setFocus();
}
