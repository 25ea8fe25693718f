// What a batch change can give journeys and trips alike. What is empty stays as it is.
#pragma once

#include "business/journeys/strecke.h"
#include "business/vehicles/fahrer.h"

struct StapelBearbeiten {
    std::shared_ptr<const cFahrer> fahrer;
    std::optional<QString> kostenstelle, grund;
    std::optional<QString> startPlz, startOrt, startStrasse;
    std::optional<QString> zielPlz, zielOrt, zielStrasse;
    std::optional<QList<cZwischenziel>> zwischenziel;
    std::optional<QString> notiz;
    bool zwischenzielAnhaengen = true, notizAnhaengen = true; // else they replace what is there

    template <class Record>
    void change(Record &record, QString &recordGrund) const
    {
        if (fahrer) {
            record.fahrer = fahrer;
            record.fahrerName = fahrer->GetFahrerName(cFahrer::NameVorname);
        }
        set(record.kostenstelle, kostenstelle);
        set(recordGrund, grund);
        set(record.strecke.start.plz, startPlz);
        set(record.strecke.start.ort, startOrt);
        set(record.strecke.start.strasse, startStrasse);
        set(record.strecke.ziel.plz, zielPlz);
        set(record.strecke.ziel.ort, zielOrt);
        set(record.strecke.ziel.strasse, zielStrasse);
        set(record.strecke.zwischenziel, zwischenziel, zwischenzielAnhaengen);
        set(record.notizen, notiz, notizAnhaengen);
    }

private:
    template <class T>
    static void set(T &value, const std::optional<T> &chosen, bool appends = false)
    {
        if (chosen)
            value = appends ? value + *chosen : *chosen;
    }
};
