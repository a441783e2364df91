#include "cmake/headers/game.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
