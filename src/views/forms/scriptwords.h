// Offers the words that begin like the one that is being typed. Who wants one goes there with the arrow keys
// and takes it with Return or Tab; everybody else goes on typing.
#pragma once

#include <QCompleter>
#include <QPlainTextEdit>
#include <QStringListModel>

class ScriptWords : public QCompleter {
public:
    explicit ScriptWords(QPlainTextEdit &script);

    void add(const QStringList &words);

    bool takes(const QKeyEvent &key) const; // it is meant for the chosen word, and not for the script
    void offer();                           // after a key

private:
    void insert(const QString &word);

    QPlainTextEdit &m_script;
    QStringListModel m_words;
};
