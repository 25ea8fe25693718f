// What becomes of a form's documents. Each step shows what went wrong, and answers whether it was done.
#pragma once

#include "forms/formjob.h"

FormResult runShown(FormJob job); // if it takes long, the user sees how far it is and can stop it

bool printDocuments(std::span<const cQJPrintDokument> documents); // on the printer that the user chooses
