#pragma once

namespace client {

// Reports the download that is about to begin: its total size, then each file with its size.
void TrackUpdateContent();

} // namespace client
