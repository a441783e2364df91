#include "cmake/headers/engine.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
