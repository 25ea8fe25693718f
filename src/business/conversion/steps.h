// The steps of a conversion: each brings a database from one version to the next.
#pragma once

class OldDatabase;

namespace mConvertDatabase {

void RunStep(OldDatabase &database, int from); // and stores the new version

}
