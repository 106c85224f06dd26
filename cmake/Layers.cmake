# add_layer(folder below...) makes one library of a folder's sources and one test program of tests/<folder>.
# New files are found by themselves. The library of engine/base is engine_base, its tests are test_engine_base.

find_package(GTest REQUIRED)
include(GoogleTest)
add_library(lib::gtest INTERFACE IMPORTED)
target_link_libraries(lib::gtest INTERFACE GTest::gmock GTest::gtest)

# The headers that nearly every file needs are compiled once for each of these sets, and every target takes one of them.
# SDL's package defines _REENTRANT; a set fits only targets that define the same, so all do.
add_compile_definitions(_REENTRANT)
function(add_headers name)
	add_library(headers_${name} OBJECT ${CMAKE_SOURCE_DIR}/cmake/Headers.cpp)
	target_precompile_headers(headers_${name} PRIVATE ${ARGN})
endfunction()
add_headers(common ${CMAKE_SOURCE_DIR}/cmake/Common.h)
add_headers(common_tests ${CMAKE_SOURCE_DIR}/cmake/Common.h <gmock/gmock.h>)
add_headers(screens ${CMAKE_SOURCE_DIR}/cmake/Screens.h)
add_headers(screens_tests ${CMAKE_SOURCE_DIR}/cmake/Screens.h <gmock/gmock.h>)
foreach(name common_tests screens_tests)
	target_link_libraries(headers_${name} PRIVATE lib::gtest)
endforeach()

# No display, no sound device, one time zone; leaks of the graphics drivers don't count.
set(test_environment
	SDL_VIDEODRIVER=offscreen SDL_AUDIODRIVER=dummy TZ=Asia/Tokyo VELMORA_DATA=${CMAKE_BINARY_DIR}/player UBSAN_OPTIONS=print_stacktrace=1
	LSAN_OPTIONS=use_tls=0:print_suppressions=0:suppressions=${CMAKE_SOURCE_DIR}/tests/leaks.supp)

function(add_layer folder)
	string(REPLACE "/" "_" name ${folder})
	set(below "")
	foreach(dependency IN LISTS ARGN)
		if(dependency MATCHES "^lib::")
			list(APPEND below ${dependency})
		else()
			string(REPLACE "/" "_" dependency ${dependency})
			list(APPEND below ${dependency})
		endif()
	endforeach()

	file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp)
	list(FILTER sources EXCLUDE REGEX "/main[A-Za-z]*\\.cpp$") # programs of their own, see add_tool
	set(headers headers_common)
	if(name MATCHES "^(Classes|tour)$")
		set(headers headers_screens)
	endif()
	list(FILTER sources EXCLUDE REGEX "/tour/walks/") # they belong to the program that plays them
	if(sources)
		add_library(${name} STATIC ${sources})
		target_link_libraries(${name} PUBLIC ${below})
		if(name STREQUAL "server") # a set of its own
			target_precompile_headers(${name} PRIVATE ${CMAKE_SOURCE_DIR}/cmake/Common.h <nlohmann/json.hpp>)
		else()
			target_precompile_headers(${name} REUSE_FROM ${headers})
		endif()
	else()
		add_library(${name} INTERFACE)
		target_link_libraries(${name} INTERFACE ${below})
	endif()

	file(GLOB_RECURSE tests CONFIGURE_DEPENDS tests/${folder}/*.cpp)
	if(tests)
		add_executable(test_${name} ${tests})
		target_link_libraries(test_${name} PRIVATE ${name} GTest::gmock GTest::gtest_main)
		target_precompile_headers(test_${name} REUSE_FROM ${headers}_tests)
		if(name STREQUAL "Classes") # far the longest, so in shares that run side by side
			foreach(share RANGE 7)
				add_layer_test(${name}_${share} test_${name} GTEST_TOTAL_SHARDS=8 GTEST_SHARD_INDEX=${share})
			endforeach()
		else()
			add_layer_test(${name} test_${name})
		endif()
	endif()
endfunction()

function(add_layer_test name program)
	add_test(NAME ${name} COMMAND ${program} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
	set_tests_properties(${name} PROPERTIES ${a_test} COST 50 # before all short walks
	                     ENVIRONMENT "${test_environment};${ARGN}")
endfunction()

# add_tool(name source below...) makes a program.
function(add_tool name source)
	add_executable(${name} ${source})
	target_link_libraries(${name} PRIVATE ${ARGN})
endfunction()
