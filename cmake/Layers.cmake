# add_layer(folder below...) makes one library of a folder's sources and one test program of tests/<folder>.
# New files are found by themselves. The library of engine/base is engine_base, its tests are test_engine_base.

find_package(GTest REQUIRED)
include(GoogleTest)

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
	if(sources)
		add_library(${name} STATIC ${sources})
		target_link_libraries(${name} PUBLIC ${below})
		target_precompile_headers(${name} PRIVATE ${CMAKE_SOURCE_DIR}/cmake/Common.h)
	else()
		add_library(${name} INTERFACE)
		target_link_libraries(${name} INTERFACE ${below})
	endif()

	file(GLOB_RECURSE tests CONFIGURE_DEPENDS tests/${folder}/*.cpp)
	if(tests)
		add_executable(test_${name} ${tests})
		target_link_libraries(test_${name} PRIVATE ${name} GTest::gmock GTest::gtest_main)
		target_precompile_headers(test_${name} PRIVATE ${CMAKE_SOURCE_DIR}/cmake/Common.h <gtest/gtest.h>)
		add_test(NAME ${name} COMMAND test_${name} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
		set_tests_properties(${name} PROPERTIES TIMEOUT 900 ENVIRONMENT "${test_environment}")
	endif()
endfunction()

# add_tool(name source below...) makes a program.
function(add_tool name source)
	add_executable(${name} ${source})
	target_link_libraries(${name} PRIVATE ${ARGN})
endfunction()
