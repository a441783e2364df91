/*
 * Puts the log's path together under the persistent data folder.
 */
#include "engine/phone/CrashLog.h"
#include "engine/storage/DataFolder.h"

namespace kivo {

CrashLog::CrashLog()
    : file(DataFolder::Persistent() / "phone" / "crash.log") {}

}
