// The system gives up a program's locks on a file as soon as any part of it closes that file: a dialog that
// looked for its kind, or whoever copied it. The locks of the databases therefore belong to handles of their
// own.
#pragma once

void keepFileLocks(); // once, before the first database is opened
