// Answers the questions of the program in the user's place, and keeps what it told him. It stands beside a
// database, which brings the session back at the end:
//     struct Masterdata : BusinessDatabase, Answers { ... };
#pragma once

#include "core/session.h"

struct Answers {
    Answer answer = Answer::Ok; // to all that follow
    QList<Question> questions;
    ErrorList shown;

    Answers()
    {
        Session::current().ask = [this](const Question &question) {
            questions << question;
            return answer;
        };
        Session::current().showErrors = [this](const ErrorList &errors) { shown << errors; };
    }
    Answers(const Answers &) = delete;

    QStringList asked() const
    {
        QStringList result;
        for (const Question &question : questions)
            result << question.message;
        return result;
    }
    QStringList messages() // of the errors; the next ones start anew
    {
        QStringList result;
        for (const cErrorLog &error : std::exchange(shown, {}))
            result << error.msg;
        return result;
    }
};
