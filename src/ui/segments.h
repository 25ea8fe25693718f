// A row of segments of which one is chosen.
#pragma once

#include "ui/controls.h"

class bSegmentedControl : public bCanvas {
public:
    bSegmentedControl();

    Event<void(int index)> NewAction; // a segment was clicked

    // Chooses the first one, unless they are the same as before.
    void SetSegments(const QStringList &captions, const QStringList &tags = {});
    // Each segment shows another caption while it is the chosen one.
    void SetSegments(const QStringList &selected, const QStringList &deselected, const QStringList &tags);

    int SegmentCount() const { return int(m_selected.size()); }
    int SegmentIndex() const { return m_index; } // -1: none
    void SelectSegment(int index);
    void SelectButton(int index); // as by a click
    QString SelectedSegmentCaption() const { return m_selected.value(m_index); }
    QString SelectedSegmentTag() const { return m_tags.value(m_index); }
    void setSelectedSegmentCaption(const QString &caption); // that it shows while it is chosen
    void setSelectedSegmentTag(const QString &tag);

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return sizeHint(); }

protected:
    void paint(QPainter &painter) override;
    bool mouseDown(const Mouse &mouse) override;
    bool keyDown(const Key &key) override;

private:
    int widthOf(int index) const;

    QStringList m_selected, m_deselected, m_tags;
    int m_index = -1;
};

using cSegmentButtonContainer = bSegmentedControl;
