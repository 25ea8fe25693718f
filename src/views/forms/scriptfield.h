// The text of a form, with its lines numbered, coloured and indented.
//
//     FTVXScriptField ftc1;
//     ftc1.colours.setKeywords(language.GetListKeyWord());
//     ftc1.setScript(form.source);  // its lines end with a carriage return
//     ftc1.showErrorLine(error.line);
#pragma once

#include "ui/controls.h"
#include "ui/textarea.h"
#include "views/forms/scriptcolours.h"
#include "views/forms/scriptwords.h"

class FTVXScriptField : public bTextArea {
public:
    FTVXScriptField();

    void setScript(const QString &script);
    QString script() const;

    ScriptColours colours;
    ScriptWords words{*this}; // that are offered while one is typed

    // One step for who undoes it. Of what is new a part is selected, which the user will type anew.
    void replaceSelection(const QString &text, qsizetype selectFrom, qsizetype selectLength);
    void replaceAll(const QString &text); // with the caret at its end

    bool selectNext(const QString &text); // behind the selection; false: there is none
    QString wordAtCaret() const;

    void showErrorLine(int line); // from 0, with the caret; -1: none any more
    void setSoftwrap(bool wraps) { setLineWrapMode(wraps ? WidgetWidth : NoWrap); }

protected:
    bool keyDown(const Key &) override { return false; } // none of them moves on
    void keyPressEvent(QKeyEvent *event) override;
    void insertText(const QString &text) override;
    void resizeEvent(QResizeEvent *event) override;

private:
    void paintNumbers(QPainter &painter);
    int numbersWidth() const;

    bCanvas m_numbers;
};

// For the fields of a record.
inline QString shownIn(const FTVXScriptField &field)
{
    return field.script();
}
inline void showIn(FTVXScriptField &field, const QString &script)
{
    field.setScript(script);
}
