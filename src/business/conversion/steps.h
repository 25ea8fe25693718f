// The steps of a conversion: each brings a database from one version to the next.
#pragma once

class OldDatabase;
class Progress;

namespace mConvertDatabase {

void RunStep(OldDatabase &database, int from, Progress &progress); // and stores the new version
int CountActions(int from);                                        // until the present version

} // namespace mConvertDatabase
