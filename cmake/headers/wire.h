// For what is generated from the schema, and for the development server.
#include "cmake/headers/engine.h"
#include "protocol/wire/Access.h"
#include "protocol/wire/Compact.h"
#include "protocol/wire/Field.h"
#include "protocol/wire/Map.h"
