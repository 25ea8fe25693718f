// The page setups that were stored for the forms, as files of the support folder.
#pragma once

namespace mPrint {
int DeletePrinterSetups(); // how many there were
}
