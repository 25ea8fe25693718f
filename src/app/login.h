// From an open database to the firm that somebody works with.
#pragma once

// Asks who it is, loads his settings and opens his windows; asks again when that fails or he doesn't quit
// after all. Call it from the event loop: at the start, and when the user changes and all main windows are
// closed.
void login();
